import { setTimeout as pause } from 'node:timers/promises';
import type { Page } from '@playwright/test';
import { firstValueFrom as one } from 'rxjs';
import { createFromNumber, type Decimal } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { Account } from '@sdk/accounts/account';
import { WatchlistInstrument } from '@sdk/instruments/watchlist';
import type { Deal } from '@sdk/trading/deal';
import { CopyTradeStatus, oppositeOf } from '@sdk/trading/enums';
import { Order } from '@sdk/trading/order';
import { idOf, models } from '../../broker/advice/portfolios';
import type { Broker } from '../../broker/broker';
import { QUIET } from '../../broker/copy/roster';
import { pickFrom, seeded } from '../../broker/market/random';
import type { openCashier } from '../accounts/cashier';
import { cards } from '../accounts/screens';
import { show, visit } from '../support/fixtures';
import type { openBooks } from '../support/books';

export interface Scene {
  readonly page: Page;
  readonly broker: Broker;
  /** The same client on another device. */
  readonly books: Awaited<ReturnType<typeof openBooks>>;
  /** The personal area there, for a client who has one. */
  readonly cashier?: Awaited<ReturnType<typeof openCashier>> | undefined;
  /** Of the screen that the page is to end on. */
  readonly address: string;
  readonly pick: <Value>(list: readonly Value[]) => Value;
}

/** Picks at random, and the same each time for the same parts. `SEED=another` lets other things happen. */
export function picker(...parts: readonly (string | number)[]): Scene['pick'] {
  const random = seeded(process.env['SEED'] ?? 'storm', ...parts);
  return (list) => pickFrom(random, list);
}

/** The world's shortest step in which everybody is told of everything. */
export const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const symbols = ['EURUSD', 'GBPUSD', 'TSLA.nq', 'BTCUSD', 'XAUUSD'];
const screens = [
  '/home',
  '/portfolio',
  '/portfolio/orders',
  '/portfolio/history',
  '/accounts',
  '/watchlists',
];

const order = ({ broker, books }: Scene, values: Partial<Order>) => {
  const request = fill(Order, { accountId: books.account().id!, type: 'market', ...values });
  return one(books.trading.tradingOrder(request)).then(() => broker.advance(SECOND));
};

const ordersOf = ({ books }: Scene) =>
  one(books.trading.tradingOrderGetList({ accountId: books.account().id! }));

const change = ({ books, pick }: Scene, values: Partial<Account>) =>
  one(books.accounts.accountUpdate(fill(Account, { id: pick(books.all).id!, ...values })));

export type Act = (scene: Scene) => Promise<unknown>;

async function isAway({ page, broker }: Scene, milliseconds: number) {
  await show(page, false);
  broker.advance(milliseconds);
  await pause(300);
  await show(page, true);
}

/** What can happen while a client looks at a screen: on his other device, in the market, to his line, by his hand. */
export const acts: Readonly<Record<string, Act>> = {
  opens: (scene) =>
    order(scene, {
      instrument: scene.pick(symbols),
      direction: scene.pick(['buy', 'sell']),
      contracts: scene.pick([1, 2]),
    }),
  async closes(scene) {
    const deals = await scene.books.deals();
    if (!deals.length) return;
    const { id: dealId, instrument, direction, contracts } = scene.pick(deals);
    await order(scene, {
      dealId,
      instrument,
      direction: oppositeOf(direction),
      contracts: contracts! / scene.pick([1, 2]),
    });
  },
  orders: (scene) =>
    order(scene, {
      type: 'limit',
      instrument: 'EURUSD',
      direction: 'buy',
      contracts: 1000,
      price: createFromNumber(0.9, 5),
    }),
  async changes(scene) {
    const waiting = await ordersOf(scene);
    if (!waiting.length) return;
    const { orderId, contracts, price } = scene.pick(waiting);
    const { value, digits } = price!;
    const change = scene.pick([
      { contracts: 2 * contracts! },
      { price: createFromNumber(value * 0.99, digits) },
    ]);
    await order(scene, { orderId, status: 'active', ...change });
  },
  async cancels(scene) {
    // the form of an order stays when that ends, and a new start shows what became of it
    const waiting = (await ordersOf(scene)).filter(({ orderId }) => !scene.address.endsWith(`/${orderId}`));
    if (waiting.length) await order(scene, { orderId: scene.pick(waiting).orderId, status: 'canceled' });
  },
  moves: async ({ broker, pick }) => broker.movePrice(pick(symbols.slice(0, 2)), pick([1.05, 1.1, 1.2])),
  waits: async ({ broker }) => broker.advance(MINUTE),

  async cuts({ broker, books }) {
    broker.cut();
    await books.cut();
  },
  lags: async ({ broker, pick }) => broker.answerLate(pick([0, 200, 900])),

  pauses: (scene) => isAway(scene, 2 * MINUTE),
  async leaves({ page, address, pick }) {
    await visit(page, pick(screens));
    await pause(pick([0, 300]));
    await visit(page, address);
  },
  looks: ({ pick }) => pause(pick([50, 400])),

  names: (scene) => change(scene, { name: scene.pick(['Holidays', 'Rent', 'New car']) }),
  hides: (scene) => change(scene, { hidden: scene.pick([true, false]) }),
  'opens an account': ({ books }) => one(books.users.userLkCreateDemoAccount({})),
  async switches({ page, address, pick }) {
    await visit(page, '/accounts');
    await cards(page).first().waitFor();
    await pick(await cards(page).all())
      .getByRole('button')
      .first()
      .click();
    await visit(page, address);
  },
};

async function anyDeal({ books, pick }: Scene, isMeant: (deal: Deal) => boolean = () => true) {
  const deals = (await books.deals()).filter(
    (deal) => symbols.includes(deal.instrument!) && deal.status === 'open' && isMeant(deal),
  );
  return deals.length ? pick(deals) : undefined;
}

/** A price at which the deal has gained so much, as a part of its price. */
function priceAfter({ direction, closePrice, openPrice }: Deal, gain: number): Decimal {
  const { digits } = openPrice!;
  const price = closePrice!.value * (1 + (direction === 'buy' ? gain : -gain));
  return createFromNumber(Number(price.toFixed(digits)), digits);
}

/** The same for whoever has positions. */
export const tradingActs: typeof acts = {
  async 'sets levels'(scene) {
    const deal = await anyDeal(scene);
    if (!deal) return;
    deal.takeProfit = scene.pick([null, priceAfter(deal, 0.02)]);
    deal.stopLoss = scene.pick([null, priceAfter(deal, -0.02)]);
    await one(scene.books.trading.tradingDealEdit(deal));
  },
  async 'reaches a take profit'(scene) {
    const deal = await anyDeal(scene, ({ takeProfit }) => !!takeProfit?.value);
    if (!deal) return;
    scene.broker.movePrice(deal.instrument!, priceAfter(deal, 0.05).value);
    scene.broker.advance(SECOND);
  },
  async 'fills an order'(scene) {
    const [order] = await ordersOf(scene);
    if (!order) return;
    scene.broker.movePrice(order.instrument!, order.price!.value);
    scene.broker.advance(SECOND);
  },
  sleeps: async ({ broker }) => broker.advance(8 * 60 * MINUTE),
};

/** The same in the personal area, where money comes and goes. */
export const memberActs: typeof acts = {
  deposits: ({ cashier, books, pick }) => cashier!.deposit(pick(books.all).id!, pick([50, 700])),
  withdraws: ({ cashier, books, pick }) => cashier!.withdraw(pick(books.all).id!, pick([40, 90])),
  'takes back': ({ cashier, books, pick }) => cashier!.cancelNewest(pick(books.all).id!),
  books: async ({ broker }) => broker.advance(3 * MINUTE),
};

/** The same for who follows a trader or holds an advised plan. */
export const investorActs: typeof acts = {
  async copies({ broker, pick }) {
    broker.openDeal(QUIET, 'XAUUSD', pick(['buy', 'sell']), 4);
    if (pick([true, false])) broker.closeDeal(QUIET, 'XAUUSD');
  },
  follows: ({ books, pick }) =>
    one(
      books.trading.tradingSetCopyTradeSubscription({
        investor: books.account().id!,
        trader: pick([QUIET, 90_001]),
        status: pick([CopyTradeStatus.Active, CopyTradeStatus.Paused, CopyTradeStatus.Unset]),
      }),
    ),
  /** On a trader's page. Whatever has gone meanwhile takes no tap. */
  async decides({ page }) {
    const decision = page.locator('kx-trader-actions ion-button').last();
    if (!(await decision.isVisible())) return;
    const confirm = page.locator('ion-modal footer ion-button').first();
    for (const button of [decision, confirm]) await button.click({ timeout: SECOND }).catch(() => {});
    await page.keyboard.press('Escape');
  },
  /** Another one on the account that has a plan: whoever has none stays where he is, also once he has one. */
  plans({ books, pick }) {
    const { name } = pick(models);
    const plan = { accountId: books.account('Euro').id!, portfolioId: idOf(name), watchlistName: name };
    return one(books.accounts.accountVexoadvisingSelect(plan));
  },
};

async function changeList(
  scene: Scene,
  change: (rows: WatchlistInstrument[], scene: Scene) => WatchlistInstrument[],
) {
  const service = scene.books.instruments;
  const { id, name, instruments } = scene.pick(await one(service.instrumentGetUserWatchlists()));
  const changed = change([...(instruments ?? [])], scene);
  await one(service.instrumentUserWatchlistUpdate({ id: id!, name, instruments: changed }));
}

/** By the client's hand. What it reaches for may be gone, or covered by something that has just come. */
const tap = (page: Page, name: string | RegExp) =>
  page
    .getByRole('button', { name })
    .last()
    .click({ timeout: 2 * SECOND })
    .catch(() => {});

async function closeDialogs(page: Page) {
  for (let open = await page.locator('ion-modal').count(); open > 0; open--) {
    await page.keyboard.press('Escape');
    await pause(SECOND / 2);
  }
}

/** The same for who looks at the market. */
export const marketActs: typeof acts = {
  'adds a row': (scene) =>
    changeList(scene, (rows, { pick }) => {
      const instrument = pick(['ETHUSD', 'AAPL.nq', 'GBPUSD', 'US30', 'NVDA.nq']);
      const others = rows.filter((row) => row.instrument !== instrument);
      return [...others, fill(WatchlistInstrument, { instrument, feedId: 1 })];
    }),
  'removes a row': (scene) =>
    changeList(scene, (rows, { pick }) => {
      const gone = pick(rows);
      return rows.filter((row) => row !== gone);
    }),
  reorders: (scene) => changeList(scene, (rows) => rows.reverse()),
  'makes a list': ({ books, pick }) =>
    one(books.instruments.instrumentUserWatchlistCreate({ name: pick(['Oil', 'Tech']), instruments: [] })),
  'marks up': async ({ broker, pick }) =>
    broker.setMarkup(1, pick(['/', '/Forex/']), -pick([0, 50, 900]), pick([0, 50, 900])),
  /** Whoever looks on hears of a new trading day only within a minute. */
  sleeps: (scene) => isAway(scene, scene.pick([3, 9, 60]) * HOUR),

  async searches({ page, pick }) {
    await tap(page, /^Search/);
    const field = page.locator('ion-modal input').first();
    await field.fill(pick(['eur', 'tesla', 'zzz']), { timeout: 2 * SECOND }).catch(() => {});
    await pause(pick([100, 700]));
    await closeDialogs(page);
  },
  async edits({ page }) {
    await tap(page, 'Options');
    await tap(page, 'Edit list');
    await tap(page, /^Remove/);
    await closeDialogs(page);
  },
};
