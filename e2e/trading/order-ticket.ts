/*
 * Gives the tests two ways to reach the broker: the order screens in a page, and a separate client
 * that is logged in as the same trader. The first wraps locators and steps that wait for their
 * result, and collects the page's requests in one list that the counts and the sent orders are
 * read from. The second skips the screens and turns the first answer to each service call into a
 * promise, with ids looked up in the accounts fetched at login.
 */
import type { Page } from '@playwright/test';
import { firstValueFrom as one } from 'rxjs';
import { Decimal } from '@core/codec/decimals';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { Order } from '@sdk/trading/order';
import { TradingService } from '@sdk/trading/trading-service';
import { TestClient } from '../../broker/test-client';
import { expect } from '../support/fixtures';
import { type SentRequest, hearRequests } from '../support/requests';
import { TRADER } from '../support/session';

export const ORDER = TradingService.commands.tradingOrder.id;
export const CALCULATION = TradingService.commands.tradingGetOrderForm.id;

/**
 * Keeps the trailing zeros that a plain number would lose: a value of 12.3 with two digits becomes
 * "12.30". A missing figure becomes null.
 */
const written = (figure: Decimal | null) => figure?.value.toFixed(figure.digits) ?? null;

/** The order screens as a client handles them, and what they have sent to the broker. */
export function ticketOn(page: Page) {
  // Listening begins with this call, so a ticket has to be made before the requests that a test
  // wants to count. The list lives on through page loads.
  const requests: SentRequest[] = [];
  hearRequests(page, (request) => void requests.push(request));
  // Dialogs can lie on top of each other, and the last is the topmost. The locator is resolved
  // anew at each use, so it follows whichever dialog is open then.
  const dialog = page.locator('ion-modal').last();
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  const group = (name: string) => page.getByRole('group', { name });
  const ticket = {
    dialog,
    button,
    notice: page.locator(':is(kx-order-new, kx-order-edit) kx-notification'),
    place: page.locator('kx-order-new kx-trade-button').getByRole('button'),
    /** What the button says: the side, and what a market order moves on the account. */
    total: page.locator('kx-order-new kx-trade-button'),
    /** What is left for an order. */
    funds: page.locator('kx-detail', { hasText: /Free margin|Available/ }),
    field: (label: string) => page.getByRole('textbox', { name: label, exact: true }),
    side: (name: 'Buy' | 'Sell') => group('Direction').getByRole('button', { name }),
    toggle: (name: string) => group(name).getByRole('switch'),
    // The text field belongs to the group of the same name as the switch, and is there to fill
    // once the switch is on.
    level: (name: 'Take profit' | 'Stop loss') => group(name).getByRole('textbox'),
    countOf: (command: number) => requests.filter(({ m }) => m === command).length,

    /** Each with its prices as they were written. */
    sent: () =>
      requests
        .filter(({ m }) => m === ORDER)
        .map(({ f }) => new Order(f))
        .map((order) => ({
          orderId: order.orderId,
          accountId: order.accountId,
          instrument: order.instrument,
          feedId: order.feedId,
          type: order.type,
          direction: order.direction,
          status: order.status,
          contracts: order.contracts,
          expirationTime: order.expirationTime,
          price: written(order.price),
          takeProfit: written(order.takeProfit),
          stopLoss: written(order.stopLoss),
        })),

    // Loads the whole page by its address, unlike a search, which changes the instrument within
    // the running app.
    async open(symbol: string) {
      await page.goto(`/orders/order?symbol=${symbol}`);
      await ticket.expectInstrument(symbol);
    },

    async search(symbol: string) {
      await button('Search').click();
      await page.getByPlaceholder('Search').fill(symbol);
      await page.locator('kx-instrument-search-row').getByText(symbol, { exact: true }).first().click();
      // Waits until the dialog has left the page, as one that is still closing could cover the
      // next click.
      await expect(page.locator('ion-modal')).toHaveCount(0);
      await ticket.expectInstrument(symbol);
    },

    expectInstrument: (symbol: string) =>
      expect(page.locator('kx-order-form-header .symbol')).toHaveText(symbol),

    // Returns right after the click, without waiting for the dialog to close.
    async choose(opener: string | RegExp, choice: string | RegExp) {
      await button(opener).click();
      await dialog.getByRole('button', { name: choice, exact: true }).click();
    },

    async switchAccount(name: string) {
      await button('Switch account').click();
      await dialog.getByText(name, { exact: true }).click();
      // Choosing a name only marks the account; the first button in the footer applies it.
      await dialog.locator('footer ion-button').first().click();
      await expect(page.locator('ion-modal')).toHaveCount(0);
    },

    // Leaves the dialog with the outcome open. A test that goes on with the ticket has to dismiss
    // it first.
    async confirm(outcome: string) {
      await ticket.place.click();
      await button('Confirm').click();
      await expect(dialog.getByRole('heading', { name: outcome })).toBeVisible();
    },

    async dismiss() {
      // Escape pressed before the dialog is there would close nothing, and the wait after it could
      // then fail.
      await expect(dialog).toBeVisible();
      await page.keyboard.press('Escape');
      await expect(page.locator('ion-modal')).toHaveCount(0);
    },
  };
  return ticket;
}

/** The same client at another device. */
export async function otherDevice(appPort: number) {
  const network = await TestClient.loggedIn(appPort + 1, TRADER);
  const accounts = await one(new AccountsService(network).accountGetAllUser({}));
  const trading = new TradingService(network);
  // An unknown name throws here, so a misspelt account fails at once instead of sending a request
  // without an id.
  const idOf = (name: string) => accounts.find((account) => account.name === name)!.id!;
  const accountId = idOf('Main account');
  const buy = { accountId, feedId: 1, direction: 'buy' } as const;
  return {
    idOf,
    waiting: () => one(trading.tradingOrderGetList({ accountId })),
    past: (skip: number) => one(trading.tradingOrderGetHistory({ accountId, sortBy: 0, skip, take: 1 })),
    deals: (name = 'Main account') => one(trading.tradingDealGetList({ accountId: idOf(name) })),
    placeMarket: (instrument: string, contracts: number) =>
      one(trading.tradingOrder({ ...buy, instrument, contracts, type: 'market' })),
    /** Sends all of a limit order anew, as a change of it does. */
    change: (
      { orderId, instrument, contracts, price, stopLoss }: Order,
      values: { contracts?: number; price?: Decimal; stopLoss?: Decimal },
    ) => {
      const order = { ...buy, orderId, instrument, type: 'limit', status: 'active' } as const;
      // The given values come last and replace those of the order: with a new price alone, the old
      // contracts and stop loss are sent again.
      return one(trading.tradingOrder({ ...order, contracts, price, stopLoss, ...values }));
    },
    // The price goes out with two digits, so it suits instruments quoted that way.
    placeLimit: (instrument: string, contracts: number, price: number) =>
      one(
        trading.tradingOrder({ ...buy, instrument, contracts, type: 'limit', price: new Decimal(price, 2) }),
      ),
  };
}
