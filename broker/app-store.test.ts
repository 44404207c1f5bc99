// @vitest-environment jsdom
// first of all: it brings the compiler that the others need
import { startApp } from './test-app';
import { Actions, ofType } from '@ngrx/effects';
import { combineLatest, filter, firstValueFrom, skip } from 'rxjs';
import { WebSocket } from 'ws';
import { createFromNumber } from '@core/codec/decimals';
import { NTF_ORDER } from '@core/network/message-ids';
import { ConnectionStatus } from '@core/state/connection-status';
import { selectConnectionStatus } from '@core/state/selectors';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { DealField } from '@sdk/trading/deal';
import type { Order } from '@sdk/trading/order';
import { TradingService } from '@sdk/trading/trading-service';
import { UsersService } from '@sdk/users/users-service';
import { changeCurrentAccount } from '@store/accounts/actions';
import {
  selectAccounts,
  selectAccountStats,
  selectCurrentAccountId,
  selectCurrentAccountLiveStats,
  selectShownAccountId,
} from '@store/accounts/selectors';
import { addCorporateEvents, loadMoreCorporateEvents } from '@store/events/actions';
import { selectCorpEventsCollection } from '@store/events/selectors';
import { loadHistory, loadMoreHistory } from '@store/history/actions';
import { HistorySortKind, isComplete } from '@store/history/model';
import { selectHistoryBottomed, selectHistoryItems } from '@store/history/selectors';
import { addInstruments, loadInstruments } from '@store/instruments/actions';
import { selectInstrument } from '@store/instruments/selectors';
import { loadOrders } from '@store/orders/actions';
import { selectActiveOrders } from '@store/orders/selectors';
import { addPositions, loadPositions } from '@store/positions/actions';
import { selectLiveDeals } from '@store/positions/selectors';
import { addFirstQuotes, subscribeQuotes } from '@store/quotes/actions';
import { selectQuote } from '@store/quotes/selectors';
import { type Broker, startBroker } from './broker';

const SECOND = 1000;
/** For the app to catch up with a night of news. */
const PATIENCE = 10 * SECOND;
const price = (value: number) => createFromNumber(value, 2);
const TSLA = { instrument: 'TSLA.nq', feedId: 1 };

// One broker serves all these tests and is reset before each, while the app is started anew. What
// the app has in its store is compared with what the broker answers when asked directly.
describe('the store of the app and the books of the broker', { timeout: 30_000 }, () => {
  let broker: Broker;
  let app: Awaited<ReturnType<typeof startApp>>;
  let trading: TradingService;

  beforeAll(async () => {
    vi.spyOn(console, 'log').mockReturnValue();
    broker = await startBroker({ time: Date.UTC(2026, 11, 22, 16), pace: SECOND });
  });
  afterAll(() => broker.close());

  beforeEach(async () => {
    broker.reset();
    // The app would otherwise start with what the test before had saved.
    localStorage.clear();
    app = await startApp(broker.port);
    trading = app.commands(TradingService);
    await app.login('trader@orvexa.test');
    // what a portfolio asks for, of each account and after each new connection
    combineLatest([
      app.store.select(selectCurrentAccountId),
      app.store.select(selectConnectionStatus),
    ]).subscribe(([accountId, status]) => {
      // Runs on a change of either value, so a new account and a restored connection both load
      // again. Nothing is asked while there is no account or the connection is not ready.
      if (!accountId || status !== ConnectionStatus.Ready) return;
      app.store.dispatch(loadPositions({ accountId }));
      app.store.dispatch(loadOrders(accountId));
    });
    // An account is chosen some time after the login; until then `current` gives 0, and no test
    // could place an order.
    await vi.waitFor(async () => expect(await current()).not.toBe(0));
  });

  const current = async () => (await app.now(selectCurrentAccountId)) ?? 0;

  // The Tesla values are only defaults that `values` may replace; the current account comes last
  // and can't be replaced.
  const order = async (values: Partial<Order>) => {
    const accountId = await current();
    const answer = await firstValueFrom(trading.tradingOrder({ ...TSLA, ...values, accountId }));
    // An answer has an error part even when all went well; only a null code means that the order
    // was accepted.
    expect(answer.error.errorCode).toBeNull();
    return answer;
  };

  /** Lets prices stream, and then both have to name the same equity, the same deals and the same orders. */
  async function agree() {
    broker.advance(3 * SECOND);
    // The two sides are read one after another while news may still be on its way, so the whole
    // comparison is repeated until it holds, each time with the account that is current by then.
    await vi.waitFor(async () => {
      const accountId = await current();
      const [figures] = await firstValueFrom(trading.tradingGetAccountsStats([accountId]));
      const deals = await firstValueFrom(trading.tradingDealGetList({ accountId }));
      const orders = await firstValueFrom(trading.tradingOrderGetList({ accountId }));
      const live = await app.now(selectCurrentAccountLiveStats);
      // Ids are sorted on both sides because only their set matters, and equity is compared to the
      // cent as the broker's balance plus profit.
      expect({
        equity: live?.equity?.value.toFixed(2),
        deals: (await app.now(selectLiveDeals)).map(({ id }) => id).sort(),
        orders: [...((await app.now(selectActiveOrders))?.keys() ?? [])].sort(),
      }).toEqual({
        equity: (figures!.balance!.value + figures!.profit!.value).toFixed(2),
        deals: deals.map(({ id }) => id).sort(),
        orders: orders.map(({ orderId }) => orderId).sort(),
      });
    }, PATIENCE);
  }
  // The store gives its present status at once on subscribing, and right after a cut that may
  // still be the old Ready. `skip(1)` drops it, so only a later Ready counts.
  const readiness = () =>
    app.store.select(selectConnectionStatus).pipe(
      skip(1),
      filter((status) => status === ConnectionStatus.Ready),
    );
  const reconnection = () => firstValueFrom(readiness());
  // Gives the first live deal in the instrument. Without one, the caller fails when it reads a
  // field of it.
  const dealIn = async (symbol: string) =>
    (await app.now(selectLiveDeals)).find(({ instrument }) => instrument === symbol)!;

  it("agree after a move to an account that is not the client's", async () => {
    await agree();
    const before = await current();
    app.store.dispatch(changeCurrentAccount({ accountId: 7 }));
    // an account that has just been opened may have no figures yet either
    await vi.waitFor(async () => expect(await app.now(selectShownAccountId)).toBe(before), 2 * PATIENCE);
    await agree();
  });

  it('know the figures of an account that was opened elsewhere', async () => {
    // The command goes past the store's own actions, so the store has to learn of the new account
    // from the broker.
    const opened = await firstValueFrom(app.commands(UsersService).userLkCreateDemoAccount({}));
    const number = Number(opened.accountNumber);
    await vi.waitFor(async () => {
      expect((await app.now(selectAccounts)).has(number)).toBe(true);
      expect((await app.now(selectAccountStats)).get(number)?.balance?.value).toBeGreaterThan(0);
    }, PATIENCE);
  });

  it('agree after each step of a trading day', async () => {
    await agree();
    await order({ type: 'market', direction: 'buy', contracts: 10 });
    await agree();
    const bought = await dealIn('TSLA.nq');
    const now = bought.closePrice!.value;

    // A buy limit below the price has to wait, which leaves an order that can be changed.
    const limit = await order({ type: 'limit', direction: 'buy', contracts: 5, price: price(now - 20) });
    await agree();
    const { orderId } = limit;
    // A change names the order by its id and repeats its terms; only the price is new.
    const working = { orderId, type: 'limit', direction: 'buy', contracts: 5 } as const;
    await order({ ...working, status: 'active', price: price(now - 30) });
    await agree();
    expect((await app.now(selectActiveOrders))!.get(orderId!)!.price!.value).toBe(now - 30);
    // One below the changed limit of `now - 30`, so the order is carried out and leaves the active
    // ones.
    broker.movePrice('TSLA.nq', now - 31);
    await agree();
    expect((await app.now(selectActiveOrders))!.has(orderId!)).toBe(false);

    // A buy stop waits above the price. With the price near `now - 31` it is about 121 away, so it
    // is still there to be canceled.
    const stop = await order({ type: 'stop', direction: 'buy', contracts: 1, price: price(now + 90) });
    await agree();
    await order({ orderId: stop.orderId, status: 'canceled' });
    await agree();

    const { id: dealId } = bought;
    // The `dealId` ties the sale to this deal. Selling 4 leaves a part of it open, whose profit
    // must follow the next price; the 6 after that close it.
    await order({ dealId, type: 'market', direction: 'sell', contracts: 4 });
    await agree();
    broker.movePrice('TSLA.nq', now + 12);
    await agree();
    await order({ dealId, type: 'market', direction: 'sell', contracts: 6 });
    await agree();
    expect((await app.now(selectLiveDeals)).some(({ id }) => id === dealId)).toBe(false);
  });

  it('agree on each account in turn while prices stream', async () => {
    const accounts = [...(await app.now(selectAccounts)).keys()];
    // Makes sure that there are enough accounts for the switching to mean something.
    expect(accounts.length).toBeGreaterThan(4);
    const search = app.commands(InstrumentService).instrumentSearch({ skip: 0, pageSize: 200 });
    const { instruments } = await firstValueFrom(search);
    app.store.dispatch(addInstruments({ instruments }));
    // Quotes of all the instruments found keep the app busy during the switches.
    app.store.dispatch(subscribeQuotes({ items: instruments! }));
    // The first two accounts come round again, so moving back to one that is already loaded is
    // covered too. Five accounts make seven rounds.
    for (const accountId of [...accounts, ...accounts.slice(0, 2)]) {
      // A second of the broker's time every 5 milliseconds, so that prices arrive in the middle of
      // the switch.
      const stream = setInterval(() => broker.advance(SECOND), 5);
      app.store.dispatch(changeCurrentAccount({ accountId }));
      await vi.waitFor(async () => expect(await current()).toBe(accountId), PATIENCE);
      await vi.waitFor(
        async () => expect(await app.now(selectCurrentAccountLiveStats)).not.toBeNull(),
        PATIENCE,
      );
      // The stream stops before the comparison, which would otherwise chase figures that keep
      // changing.
      clearInterval(stream);
      await agree();
    }
  });

  it('agree after a night, which costs something', async () => {
    await agree();
    // The deal may carry swap from earlier nights, so the later value is compared with this one
    // and not with 0.
    const before = (await dealIn('XAUUSD')).swap!.value;
    broker.advance(6 * 3600 * SECOND);
    await agree();
    expect((await dealIn('XAUUSD')).swap!.value).toBeLessThan(before);
  });

  it('name the same trades of the past, though more were asked for before the first had come', async () => {
    const accountId = await current();
    const request = { req: { fromCloseTime: 0, toCloseTime: null }, sortBy: HistorySortKind.TIME };
    app.store.dispatch(loadHistory(request));
    await vi.waitFor(async () => {
      // The first request for more goes out right after `loadHistory`, before its answer can have
      // come. Each repetition asks for a further part until the history is complete.
      app.store.dispatch(loadMoreHistory(request));
      expect(isComplete(await app.now(selectHistoryBottomed))).toBe(true);
    }, PATIENCE);
    const trades = await firstValueFrom(
      trading.tradingTradesGet({ accountId, status: 'trade', sortBy: DealField.closeTime, take: 1000 }),
    );
    // The history also lists items that are not trades. What remains is compared unsorted, so the
    // order has to match as well.
    const listed = (await app.now(selectHistoryItems))!.filter((item) => item.isTrade());
    expect(listed.map(({ id }) => id)).toEqual(trades.map(({ id }) => id));
  });

  it('agree after the line broke', async () => {
    await agree();
    const gold = (await dealIn('XAUUSD')).closePrice!.value;
    broker.cut();
    // The price moves while the line is cut, so the app can learn of it only through the new
    // connection.
    broker.movePrice('XAUUSD', gold * 1.01);
    await reconnection();
    await agree();
    // The old price would be just 1.000 of `gold` and fail; the half percent below 1.01 leaves
    // room for prices that stream on meanwhile.
    expect((await dealIn('XAUUSD')).closePrice!.value).toBeGreaterThan(gold * 1.005);
  });

  it('agree on a price that came before the positions did', async () => {
    await agree();
    const items = (await app.now(selectLiveDeals)).map(({ instrument, feedId }) => ({
      symbol: instrument!,
      feedId,
    }));
    // Set before the cut, so that it already holds for the list of deals that the new connection
    // asks for.
    broker.answerLate(1500, TradingService.commands.tradingDealGetList.id);
    broker.cut();
    await reconnection();
    const actions = app.inject(Actions);
    // Listens before the dispatch below, or the quotes could pass unseen. Only a batch with at
    // least as many quotes as there are deals will do.
    const first = firstValueFrom(
      actions.pipe(
        ofType(addFirstQuotes),
        filter(({ quotes }) => quotes.quoteValues!.length >= items.length),
      ),
    );
    // another screen shows the same instruments
    app.store.dispatch(subscribeQuotes({ items }));
    await first;
    // Has to listen before the price moves, since the late positions may arrive at any moment
    // after that.
    const added = firstValueFrom(actions.pipe(ofType(addPositions)));
    const moved = (await app.now(selectQuote({ symbol: 'TSLA.nq', feedId: 1 })))!.decimalBid * 1.01;
    broker.movePrice('TSLA.nq', moved);
    await added;
    // The price before the move is 1 / 1.01, about 0.990 of `moved`, and would fail. The deal must
    // show the quote that the store already had when the positions came.
    expect((await dealIn('TSLA.nq')).closePrice!.value).toBeGreaterThan(moved * 0.995);
  });

  it('load what was asked for during the login of a new connection', async () => {
    await agree();
    // An empty collection that is not at its end, so that asking for more has something to load.
    app.store.dispatch(addCorporateEvents({ items: [], collectionBottomed: false }));
    broker.cut();
    const status = app.store.select(selectConnectionStatus);
    // Connected comes before Ready, so the two requests below are made while the login is still
    // going on.
    await firstValueFrom(status.pipe(filter((now) => now === ConnectionStatus.Connected)));
    app.store.dispatch(loadInstruments({ symbols: ['A&B'] }));
    app.store.dispatch(loadMoreCorporateEvents());
    await vi.waitFor(async () => {
      expect(await app.now(selectInstrument({ symbol: 'A&B' }))).toBeTruthy();
      expect(await app.now(selectCorpEventsCollection)).not.toEqual([]);
    }, PATIENCE);
  });

  it('subscribe on a new connection, once to each notification that they listen to, before they ask for anything', async () => {
    await agree();
    const accountId = await current();
    // a screen that asks by itself
    readiness().subscribe(() => trading.tradingDealGetList({ accountId }).subscribe());
    // Placed on the prototype before the cut, so that it also sees the socket that the new
    // connection opens.
    const send = vi.spyOn(WebSocket.prototype, 'send');
    broker.cut();
    await reconnection();
    await agree();
    // Only text that begins as a JSON object counts, and the first such message, the login, is set
    // aside.
    const [_login, ...sent] = send.mock.calls
      .filter(([text]) => typeof text === 'string' && text.startsWith('{'))
      .map(([text]) => JSON.parse(String(text)) as { m: string; p: { f: number[] } });
    // Restored before the checks, so that a failing one does not leave the spy in place for other
    // tests.
    send.mockRestore();
    const firstRequest = sent.findIndex(({ m }) => m === 'Request');
    expect(sent.slice(firstRequest).filter(({ m }) => m === 'Subscribe')).toEqual([]);
    const subscribed = sent.slice(0, firstRequest).flatMap(({ p }) => p.f);
    const listenedTo = app.listenedTo();
    // Shows that the app does listen to something; an empty list would let the next check pass for
    // nothing.
    expect(listenedTo).toContain(NTF_ORDER);
    expect(subscribed, 'SUBSCRIBED_AFTER_LOGIN').toEqual(expect.arrayContaining(listenedTo));
    // A set drops repetitions, so a number subscribed to twice makes the two lists differ.
    expect(subscribed).toEqual([...new Set(subscribed)]);
  });
});
