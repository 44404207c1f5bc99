/*
 * Checks that the order ticket sends and shows what the client has read, whatever happened while
 * he filled it in. `begin` logs in and gives both tests the ticket, the books and a `storm` that
 * mixes the client's own changes with acts from elsewhere. The first test reads the form and its
 * confirmation, compares the costs with the broker's own answer and then the order that was sent.
 * The second changes a waiting order and compares the form with what the broker holds.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { type Page, expect } from '@playwright/test';
import { firstValueFrom as one } from 'rxjs';
import { Decimal, create } from '@core/codec/decimals';
import { decimalText } from '@core/text/number-text';
import type { Direction, OrderType } from '@sdk/trading/enums';
import type { Broker } from '../../broker/broker';
import { watchLine } from '../support/line';
import { logIn } from '../support/session';
import { ticketOn } from '../trading/order-ticket';
import { openBooks } from '../support/books';
import { acts, picker, type Scene, SECOND } from './acts';
import { test } from './still-world';

const ROUNDS = 10;
const ACTS = 8;

type Ticket = ReturnType<typeof ticketOn>;
type Hand = Readonly<Record<string, (ticket: Ticket, scene: Scene) => Promise<unknown>>>;

/** What the client does by his own hand, to either form. */
const changes: Hand = {
  volume: (ticket, { pick }) => ticket.field('Volume').fill(pick(['1', '2', '5000'])),
  amount: (ticket, { pick }) => ticket.field('Margin').fill(pick(['300', '1000'])),
  level: (ticket, { pick }) => ticket.toggle(pick(['Take profit', 'Stop loss'])).click(),
  // Leaves the order form and returns, at once or after a moment. Waiting for the volume makes
  // sure that the next change finds the form again.
  async tab(ticket, { page, pick }) {
    const open = (tab: string) => page.locator('ion-segment-button', { hasText: tab }).click();
    await open(pick(['Details', 'News']));
    await pause(pick([0, 300]));
    await open('Order');
    await ticket.field('Volume').waitFor();
  },
};
/**
 * A new order may also change its side, type and instrument; for an existing one the test uses
 * `changes` alone.
 */
const choices: Hand = {
  ...changes,
  side: (ticket, { pick }) => ticket.side(pick(['Buy', 'Sell'])).click(),
  type: (ticket, { pick }) => ticket.button(pick(['Market', 'Limit', 'Stop'])).click(),
  instrument: (ticket, { pick }) => ticket.search(pick(['EURUSD', 'TSLA.nq', 'XAUUSD', 'WTI'])),
};

/** While he has the confirmation before him; what takes the line away closes that. */
const meanwhile = ['opens', 'closes', 'changes', 'cancels', 'moves', 'waits', 'looks'];
const elsewhere = [...meanwhile, 'orders', 'lags', 'cuts', 'pauses', 'leaves'];

async function begin(page: Page, broker: Broker) {
  const line = watchLine(page);
  const ticket = ticketOn(page);
  const books = await openBooks(broker);
  await logIn(page);

  // A level that is switched off has no field and counts as '0', the same text that `written`
  // gives below for an order without one.
  const level = async (name: 'Take profit' | 'Stop loss') =>
    (await ticket.level(name).count()) ? ticket.level(name).inputValue() : '0';
  return {
    ticket,
    books,
    accountId: books.account().id!,
    levels: async () => ({ takeProfit: await level('Take profit'), stopLoss: await level('Stop loss') }),

    /** Gives what happened, in words. */
    async storm(round: number, hand: Hand, address: string) {
      const pick = picker('ticket', round);
      const scene = { page, broker, books, address, pick };
      // Picks a list first and then a name from it, so that the twelve names in `elsewhere` don't
      // crowd out the seven in `choices`.
      const happened = Array.from({ length: ACTS }, () => pick(pick([elsewhere, Object.keys(hand)])));
      // The hand's own acts come first by name; `acts` is asked for the names that the hand
      // doesn't have.
      for (const act of happened) await (hand[act]?.(ticket, scene) ?? acts[act]!(scene));
      broker.answerLate(0);
      await page.evaluate(() => (document.activeElement as HTMLElement).blur());
      // until what was typed counts
      await pause(SECOND / 2);
      await line.rests();
      // `goOn` draws one more act from the same `pick`, for the time after the form was read.
      return { story: `${round}: ${happened.join(', ')}`, goOn: () => acts[pick(meanwhile)]!(scene) };
    },
  };
}

test('a new order is what the client has read', async ({ page, broker: { controls } }) => {
  const { ticket, books, accountId, levels, storm } = await begin(page, controls);
  await ticket.open('GBPUSD');
  for (let round = 0; round < ROUNDS; round++) {
    const { story, goOn } = await storm(round, choices, '/orders/order');
    // After a storm the form either can be sent or says why not. Waiting for one of the two keeps
    // the check below from looking too early; a form with a reason ends the round without an
    // order.
    const open = page.locator('kx-order-new kx-trade-button ion-button:not([aria-disabled])');
    const reason = page.locator('kx-order-new').locator('kx-notification, [aria-invalid=true]');
    await expect(open.or(reason).first(), story).toBeVisible();
    if (!(await open.isVisible())) continue;

    // Read from the form before the confirmation opens, and compared later with the order that was
    // sent.
    const shownLevels = await levels();
    await ticket.place.click();
    await ticket.button('Confirm').waitFor();
    const text = await ticket.dialog.innerText();
    const rows = text.split('\n').filter((row) => row.trim());
    // Takes the row after the label and keeps digits and points, so "1 250.00 USD" becomes
    // "1250.00". A label that is missing would give the first row, the instrument, hence the check
    // for 'Order price' before it is asked for.
    const figureOf = (label: string) => rows[rows.indexOf(label) + 1]!.replace(/[^\d.]/g, '');
    const [, side, type] = /(Buy|Sell)\s+(Market|Limit|Stop)/.exec(text)!;
    const price = rows.includes('Order price') && figureOf('Order price');
    const read = {
      accountId,
      instrument: rows[0]!,
      direction: side!.toLowerCase() as Direction,
      type: type!.toLowerCase() as OrderType,
      contracts: Number(figureOf('Volume')),
    };
    const asked = { ...read, feedId: 1, ...(price && { price: create(price) }) };
    const { orderMargin, commission } = await one(books.trading.tradingGetOrderForm(asked));
    // Spaces go here too, as `figureOf` has dropped them from the figures on the screen.
    const costs = [orderMargin, commission].map((figure) => decimalText(figure).replace(/\s/g, ''));
    expect.soft([figureOf('Margin'), figureOf('Commission')], story).toEqual(costs);

    // Something happens between reading and confirming, and the order sent must still be the one
    // that was read.
    await goOn();
    const before = ticket.sent().length;
    await ticket.button('Confirm').click();
    await expect.poll(() => ticket.sent().length).toBe(before + 1);
    expect.soft(ticket.sent().at(-1), story).toMatchObject({
      ...read,
      ...shownLevels,
      ...(price && { price }),
    });
    controls.advance(SECOND);
    await ticket.button('Confirm').waitFor({ state: 'hidden' });
    await ticket.dismiss();
  }
  books.close();
});

test('an order is changed to what the client has read', async ({ page, broker: { controls } }) => {
  const { ticket, books, accountId, levels, storm } = await begin(page, controls);
  const waiting = { accountId, instrument: 'WTI', type: 'limit', direction: 'buy', contracts: 2 } as const;
  for (let round = 0; round < ROUNDS; round++) {
    // Each round places an order of its own, so what an earlier round did to its order doesn't
    // matter here.
    const { orderId } = await one(books.trading.tradingOrder({ ...waiting, price: new Decimal(20, 2) }));
    await page.goto(`/orders/order/${orderId}`);
    await ticket.button('Cancel order').waitFor();
    const { story } = await storm(round, changes, `/orders/order/${orderId}`);
    const read = {
      orderId,
      contracts: Number(await ticket.field('Volume').inputValue()),
      price: await ticket.field('Order price').inputValue(),
      ...(await levels()),
    };
    const update = ticket.button('Update');
    // Without the button nothing is sent, and the form must already agree with the broker. A
    // disabled button ends the round unchecked.
    if (await update.isVisible()) {
      if (await update.isDisabled()) continue;
      await update.click();
      await expect(page, story).toHaveURL(/portfolio\/orders/);
      expect.soft(ticket.sent().at(-1), story).toMatchObject({ ...read, accountId, status: 'active' });
    }
    const orders = await one(books.trading.tradingOrderGetList({ accountId }));
    const held = orders.find((order) => order.orderId === orderId)!;
    // Brings the broker's figures into the form's wording: 20 becomes "20.00", and null or zero
    // becomes "0".
    const written = (figure: Decimal | null) => (figure?.value ? figure.value.toFixed(2) : '0');
    const { contracts } = held;
    const [price, takeProfit, stopLoss] = [held.price, held.takeProfit, held.stopLoss].map(written);
    expect.soft(read, story).toEqual({ orderId, contracts, price, takeProfit, stopLoss });
  }
  books.close();
});
