/*
 * Runs the quote effects on a real store and checks which lists reach the server and what its
 * answers do to the quotes. The faked aggregator writes each list it gets to `sent` and replies
 * through `answer`, which a test replaces to refuse, to stay silent or to bring other values.
 * Trades and new trading days are pushed in by hand through subjects. After a dispatch a test
 * awaits `settled` before it reads `sent`, and moves the fake clock for whatever waits longer.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideStore, Store } from '@ngrx/store';
import { defer, EMPTY, of, Subject, throwError } from 'rxjs';
import { fill } from '@core/codec/record';
import { SubscriptionService } from '@core/network/subscription.service';
import { clientReady, updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { connectionReducer } from '@core/state/reducers';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { Datasource, Feed, FeedRule } from '@sdk/aggregator/feeds';
import {
  PriceChange,
  type QuoteSubscriptionItem,
  QuoteValues,
  QuoteValuesList,
} from '@sdk/aggregator/quotes';
import { ChartService } from '@sdk/charts/chart-service';
import { LastPrice } from '@sdk/charts/prices';
import { Instrument } from '@sdk/instruments/instrument';
import { provideAnswers } from '@sdk/test-answers';
import { addFeedsAndDatasources, feedUpdate } from '../feeds/actions';
import { aggregatorReducer } from '../feeds/reducer';
import { addInstruments } from '../instruments/actions';
import { instrumentsReducer } from '../instruments/reducer';
import { runtimeChecks } from '../runtime-checks';
import { subscribeQuotes, unsubscribeQuotes } from './actions';
import * as QuotesEffects from './effects';
import { QuoteHold } from './quote-hold';
import { quotesReducer } from './reducer';
import { selectLastPrice, selectQuote, selectQuoteDatasourceError } from './selectors';

const EURUSD = { symbol: 'EURUSD', feedId: 1 };
/**
 * The same symbol on another feed. Both feeds lead to source 7, so the two are separate holds but
 * one entry of the list, `EURUSD$7`.
 */
const elsewhere = { symbol: 'EURUSD', feedId: 2 };
const TSLA = { symbol: 'TSLA', feedId: 1 };

const feed = (id: number, dataSourceId: number) =>
  fill(Feed, { id, rules: [fill(FeedRule, { path: '', dataSourceId })] });

/**
 * The usual reply sets no closing price, so finding this one in the state proves that a later
 * answer was taken over.
 */
const closedAt = (lastSessionClosingPrice: number) =>
  fill(QuoteValues, { instrumentId: 1, dataSourceId: 7, lastSessionClosingPrice });

describe('the list of quotes that the server sends', () => {
  let store: Store;
  let sent: string[];
  let trades: Subject<PriceChange>;
  let days: Subject<LastPrice>;
  let answer: (list: QuoteValuesList) => ReturnType<AggregatorService['subscribeQuotes']>;
  const errors: unknown[] = [];

  // `heldLists` gathers the changes of one turn and lets the list out in a microtask, so a test
  // has to let microtasks run first.
  const settled = () => Promise.resolve().then(() => Promise.resolve());
  const status = (value: ConnectionStatus) => store.dispatch(updateConnectionState({ status: value }));
  const login = () => {
    status(ConnectionStatus.Ready);
    store.dispatch(clientReady({ isGuest: true, login: 'guest', hostname: '' }));
  };
  const loadFeeds = () =>
    store.dispatch(
      addFeedsAndDatasources({
        feeds: [feed(1, 7), feed(2, 7)],
        datasources: [fill(Datasource, { id: 7 }), fill(Datasource, { id: 8 })],
      }),
    );

  beforeEach(() => {
    // Promises stay real, which `settled` needs. `setInterval` has to be among the faked, since
    // the timers of rxjs run on it.
    vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval', 'clearInterval', 'Date'] });
    sent = [];
    errors.length = 0;
    // Hands the prepared list back at once, as a single answer.
    answer = of;
    trades = new Subject();
    days = new Subject();
    const reply = (items: readonly QuoteSubscriptionItem[]) => {
      // Two entries read like `EURUSD$7 TSLA$7`, an empty list like ''.
      sent.push(items.map((item) => `${item.instrumentName}$${item.dataSourceId}`).join(' '));
      // The ids match those of the instruments added below: 1 for EURUSD, 2 for TSLA.
      const quoteValues = items.map(({ instrumentName, dataSourceId }) =>
        fill(QuoteValues, {
          instrumentId: instrumentName === 'TSLA' ? 2 : 1,
          dataSourceId,
          bid: 100,
          dailyVolume: 1000,
        }),
      );
      return answer(fill(QuoteValuesList, { quoteValues }));
    };
    TestBed.configureTestingModule({
      providers: [
        provideStore(
          {
            connection: connectionReducer('', String),
            aggregatorData: aggregatorReducer,
            instruments: instrumentsReducer,
            quotes: quotesReducer,
          },
          { runtimeChecks },
        ),
        provideEffects(QuotesEffects),
        provideAnswers(AggregatorService, {
          // Deferred, so that a list sent again is written down again; otherwise a repeat wouldn't
          // show in `sent`.
          subscribeQuotes: (items: readonly QuoteSubscriptionItem[]) => defer(() => reply(items)),
          onPriceChanged: () => trades,
        }),
        provideAnswers(ChartService, { onPreviousSessionInfoUpdated: () => days }),
        { provide: SubscriptionService, useValue: { keepSubscribed: () => {} } },
        { provide: ErrorHandler, useValue: { handleError: (error: unknown) => errors.push(error) } },
      ],
    });
    store = TestBed.inject(Store);
    store.dispatch(
      addInstruments({
        instruments: ['EURUSD', 'TSLA'].map((symbol, i) =>
          fill(Instrument, { symbol, id: i + 1, path: '/', feedIds: [1, 2] }),
        ),
      }),
    );
    // Connected empties the holds and Ready lets lists out, so this has to come before a test
    // subscribes to anything.
    status(ConnectionStatus.Connected);
    login();
  });
  afterEach(() => vi.useRealTimers());

  it('goes out whole when an instrument comes in or leaves, and not otherwise', async () => {
    loadFeeds();
    // Two dispatches in one turn go out as one list.
    store.dispatch(subscribeQuotes({ items: [EURUSD] }));
    store.dispatch(subscribeQuotes({ items: [TSLA] }));
    await settled();
    // Neither adds an entry: `elsewhere` has the same source, and EURUSD is held already.
    for (const item of [elsewhere, EURUSD]) {
      store.dispatch(subscribeQuotes({ items: [item] }));
      await settled();
    }
    // EURUSD was taken twice and `elsewhere` once, so the first two releases leave a holder of
    // `EURUSD$7`. The third removes the entry, the fourth empties the list.
    for (const item of [EURUSD, elsewhere, EURUSD, TSLA]) {
      store.dispatch(unsubscribeQuotes({ items: [item] }));
      await settled();
    }
    expect(sent).toEqual(['EURUSD$7 TSLA$7', 'TSLA$7', '']);
  });

  it('waits for feeds, and tells after five seconds of a login what has no prices', async () => {
    // Only Ready follows in `login`, not Connected, so what is subscribed now is still held then.
    status(ConnectionStatus.TemporaryDisconnected);
    store.dispatch(subscribeQuotes({ items: [EURUSD, { symbol: 'GONE', feedId: 1 }] }));
    await settled();
    expect(sent).toEqual([]);
    const failed = store.selectSignal(selectQuoteDatasourceError(EURUSD));
    // A minute without a connection doesn't count; the five seconds begin with Ready.
    vi.advanceTimersByTime(60_000);
    login();
    vi.advanceTimersByTime(4999);
    expect(failed()).toBe(false);
    vi.advanceTimersByTime(1);
    expect(failed()).toBe(true);
    // Now EURUSD finds its source. GONE is no known instrument and stays out of the list.
    loadFeeds();
    await settled();
    expect(sent).toEqual(['EURUSD$7']);
    expect(failed()).toBe(false);
    expect(store.selectSignal(selectQuote(EURUSD))()?.bid).toBe(100);
  });

  it('moves to another source with the feed', async () => {
    loadFeeds();
    store.dispatch(subscribeQuotes({ items: [EURUSD, TSLA] }));
    await settled();
    // The holds stay the same, but the keys of the list contain the source, so the move from 7 to
    // 8 makes it a new list.
    store.dispatch(feedUpdate({ feed: feed(1, 8) }));
    await settled();
    expect(sent).toEqual(['EURUSD$7 TSLA$7', 'EURUSD$8 TSLA$8']);
  });

  it('shows every trade of a frame, but none that a new list has counted', async () => {
    loadFeeds();
    const shown: unknown[] = [];
    store
      .select(selectLastPrice(EURUSD))
      .subscribe((last) => last && shown.push([last.price, last.dailyVolume]));
    const trade = (price: number) =>
      trades.next(fill(PriceChange, { instrumentId: 1, dataSourceId: 7, price, volume: 5 }));
    store.dispatch(subscribeQuotes({ items: [EURUSD] }));
    await settled();
    // Still waiting in the buffer when the list with TSLA is answered. The new first quotes start
    // a new buffer, and this trade is dropped with the old one.
    trade(101);
    store.dispatch(subscribeQuotes({ items: [TSLA] }));
    await settled();
    trade(103);
    // Within the same frame as 103. Trades of one instrument go into separate updates, so both
    // prices are seen.
    trade(102);
    vi.advanceTimersByTime(20);
    // The reply sets no price, hence the 0 with its volume of 1000. Each later trade adds 5; had
    // 101 been counted too, the last volume would be 1015.
    expect(shown.slice(-3)).toEqual([
      [0, 1000],
      [103, 1005],
      [102, 1010],
    ]);
  });

  it('sends a refused list again, less and less often, until a newer one takes its place', async () => {
    loadFeeds();
    answer = () => throwError(() => new Error('refused'));
    store.dispatch(subscribeQuotes({ items: [EURUSD] }));
    await settled();
    // Long enough for the first try and two repeats, each of which reports its failure.
    vi.advanceTimersByTime(20_000);
    expect(sent).toEqual(['EURUSD$7', 'EURUSD$7', 'EURUSD$7']);
    expect(errors).toHaveLength(3);
    // The newer list ends the repeats of the old one. Its own first try is still refused.
    store.dispatch(subscribeQuotes({ items: [TSLA] }));
    await settled();
    answer = of;
    // One repeat succeeds, and the rest of the hour brings no further request.
    vi.advanceTimersByTime(3_600_000);
    expect(sent.slice(3)).toEqual(['EURUSD$7 TSLA$7', 'EURUSD$7 TSLA$7']);
    expect(store.selectSignal(selectQuote(EURUSD))()?.bid).toBe(100);
  });

  it('asks once more for all after a trading day has begun, and not again for ten minutes', async () => {
    loadFeeds();
    store.dispatch(subscribeQuotes({ items: [EURUSD, TSLA] }));
    await settled();
    const begin = (instrumentSymbol: string) =>
      days.next(fill(LastPrice, { instrumentSymbol, dataSourceId: 7 }));
    // Not in the list, so its new day asks for nothing.
    begin('GBPUSD');
    vi.advanceTimersByTime(60_000);
    expect(sent).toHaveLength(1);

    // The list has no new entry this time. Its quotes are taken over all the same, because a new
    // day makes the effect forget what was answered.
    answer = () => of(fill(QuoteValuesList, { quoteValues: [closedAt(97)] }));
    begin('EURUSD');
    begin('TSLA');
    // The random wait is shorter than a minute, and both notices fall into it, so they lead to one
    // request.
    vi.advanceTimersByTime(60_000);
    expect(sent).toEqual(['EURUSD$7 TSLA$7', 'EURUSD$7 TSLA$7']);
    expect(store.selectSignal(selectQuote(EURUSD))()?.lastSessionClosingPrice).toBe(97);
    begin('TSLA');
    // The last request went out somewhere in the first minute, so its ten minutes end between the
    // tenth and the eleventh. Nine have passed here, and the notice for TSLA is still held back;
    // two more bring it out.
    vi.advanceTimersByTime(8 * 60_000);
    expect(sent).toHaveLength(2);
    vi.advanceTimersByTime(2 * 60_000);
    expect(sent).toHaveLength(3);
  });

  it('holds after a reconnection what the screens still show', async () => {
    loadFeeds();
    const hold = TestBed.runInInjectionContext(() => new QuoteHold());
    hold.replace([EURUSD, TSLA]);
    // Nobody asks for this one again after the login. If the new connection didn't empty the
    // holds, `EURUSD$7` would still be in the second list.
    store.dispatch(subscribeQuotes({ items: [elsewhere] }));
    await settled();
    status(ConnectionStatus.TemporaryDisconnected);
    // Changed while offline: nothing is sent now, and after the login the hold asks only for TSLA.
    hold.replace([TSLA]);
    await settled();
    status(ConnectionStatus.Connected);
    await settled();
    login();
    await settled();
    hold.release();
    await settled();
    expect(sent).toEqual(['EURUSD$7 TSLA$7', 'TSLA$7', '']);
  });

  it('brings first prices over a new line, also if the last one died with the empty list', async () => {
    loadFeeds();
    store.dispatch(subscribeQuotes({ items: [EURUSD] }));
    await settled();
    // The empty list gets no answer, so the effect still takes the list with EURUSD for the last
    // one answered.
    answer = () => EMPTY;
    store.dispatch(unsubscribeQuotes({ items: [EURUSD] }));
    await settled();
    // With nothing held, losing the connection doesn't change the list, so `heldLists` stays
    // silent. Only the new connection makes the effect forget the old answer; without that, EURUSD
    // wouldn't count as new and its 97 would be left out.
    status(ConnectionStatus.TemporaryDisconnected);
    await settled();
    status(ConnectionStatus.Connected);
    login();
    answer = () => of(fill(QuoteValuesList, { quoteValues: [closedAt(97)] }));
    store.dispatch(subscribeQuotes({ items: [EURUSD] }));
    await settled();
    expect(sent).toEqual(['EURUSD$7', '', 'EURUSD$7']);
    expect(store.selectSignal(selectQuote(EURUSD))()?.lastSessionClosingPrice).toBe(97);
  });
});
