/*
 * Runs the chart effects in a real store with the reducers they rely on, while the chart service,
 * the database and the logger are replaced by doubles. `ask` dispatches a request and `block`
 * reads the block received last; `kept` and the calls of `chartHistory` show what was stored and
 * what was sent. The doubles answer synchronously, so a result can be checked right after the
 * dispatch, and fake timers rule both the date and the waiting.
 */
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideStore, Store } from '@ngrx/store';
import { of, throwError } from 'rxjs';
import { fill } from '@core/codec/record';
import { updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { connectionReducer } from '@core/state/reducers';
import { IndexedDbStorageService } from '@core/storage/indexed-db-storage.service';
import { LOGGER } from '@core/tokens';
import { Datasource, Feed, FeedRule } from '@sdk/aggregator/feeds';
import { ChartService } from '@sdk/charts/chart-service';
import { ChartHistory } from '@sdk/charts/history';
import { ChartTimeframe } from '@sdk/charts/timeframes';
import { ChartEvents, Split } from '@sdk/events/corporate-events';
import { Instrument } from '@sdk/instruments/instrument';
import { addChartEvents } from '../events/actions';
import { addFeedsAndDatasources } from '../feeds/actions';
import { aggregatorReducer } from '../feeds/reducer';
import { addInstruments } from '../instruments/actions';
import { instrumentsReducer } from '../instruments/reducer';
import { runtimeChecks } from '../runtime-checks';
import { loadChartData } from './actions';
import * as ChartsEffects from './effects';
import { chartReducer } from './reducer';
import { selectLastReceivedChartData } from './selectors';

describe('the history of a chart', () => {
  // Emptied in place before each test, because `database` keeps its reference to this very map.
  const kept = new Map<string, unknown>();
  // The methods do their work when called, not when the result is subscribed to.
  const database = {
    getStorage: () => ({
      getItem: (key: string) => of(kept.get(key)),
      setItem: (key: string, value: unknown) => of(kept.set(key, value)),
      removeItems: (beginning: string) =>
        of([...kept.keys()].filter((key) => key.startsWith(beginning)).forEach((key) => kept.delete(key))),
    }),
  };
  const chartHistory = vi.fn();
  let store: Store;
  const block = () => store.selectSignal(selectLastReceivedChartData)();
  const setStatus = (status: ConnectionStatus) => store.dispatch(updateConnectionState({ status }));
  const ask = (instrument: string, blockId: number) =>
    store.dispatch(
      loadChartData({
        historyData: {
          instrument,
          feedId: 1,
          blockId,
          timeframe: ChartTimeframe.Minute,
          frameCount: 60,
          frameMinutes: 60,
        },
      }),
    );

  beforeEach(() => {
    // One test sets the date and another lets five seconds pass, both without real waiting.
    vi.useFakeTimers();
    kept.clear();
    // The id 0 asks for the newest block, which is 58 here, with 57 before it; another id is
    // answered as asked. The reset also drops the calls counted in an earlier test.
    chartHistory.mockReset().mockImplementation(({ id, dataSourceId, instrument, timeframe, count }) =>
      of(
        fill(ChartHistory, {
          id: id || 58,
          dataSourceId,
          instrument,
          timeframe,
          count,
          backward: (id || 58) - 1,
          oHLC: [100_000, 5, 20, 10, 12, 7, 900],
        }),
      ),
    );
    // The keys of the store are the names under which the selectors look up their part of the
    // state.
    TestBed.configureTestingModule({
      providers: [
        provideStore(
          {
            connection: connectionReducer('guest', (host) => host),
            aggregatorData: aggregatorReducer,
            instruments: instrumentsReducer,
            chartState: chartReducer,
          },
          { runtimeChecks },
        ),
        provideEffects(ChartsEffects),
        { provide: ChartService, useValue: { chartHistory } },
        { provide: IndexedDbStorageService, useValue: database },
        { provide: LOGGER, useValue: { error: () => undefined } },
      ],
    });
    store = TestBed.inject(Store);
    setStatus(ConnectionStatus.Ready);
    // A request needs a source of prices, found through the instrument's feed: EURUSD lists feed
    // 1, whose rule names source 3. Without it the request would have to wait, as the last test
    // shows.
    store.dispatch(
      addFeedsAndDatasources({
        feeds: [fill(Feed, { id: 1, rules: [fill(FeedRule, { dataSourceId: 3 })] })],
        datasources: [fill(Datasource, { id: 3 })],
      }),
    );
    store.dispatch(
      addInstruments({
        instruments: [fill(Instrument, { symbol: 'EURUSD', path: '/', tickSize: 0.01, feedIds: [1] })],
      }),
    );
  });
  afterEach(() => vi.useRealTimers());

  it('keeps every block but the newest', () => {
    // The first 0 and the first 57 are sent, the second 57 comes from the database, and the last 0
    // is sent again because the newest block isn't kept.
    for (const id of [0, 57, 57, 0]) ask('EURUSD', id);
    expect(chartHistory.mock.calls.map(([{ id }]) => id)).toEqual([0, 57, 0]);
    expect([...kept.keys()]).toEqual(['ch_EURUSD_3_60_57']);
    ask('EURUSD', 57);
    // Read back from the database, the block must decode as it did when fetched: with a tick size
    // of 0.01, the close of 1000.22 is 100,022 ticks.
    expect(block()).toMatchObject({ blockId: 57, previousBlockId: 56, datasourceId: 3, close: [1000.22] });
  });

  it('fetches the older bars again after a split, until a day later', () => {
    // Months count from 0 here, so 5 is June.
    const split = Date.UTC(2026, 5, 10);
    const events = fill(ChartEvents, { splits: [fill(Split, { symbol: 'EURUSD', date: split })] });
    // Hours from the split, and the requests sent so far. The block stored an hour before it is
    // fetched again at hour 1, and once more at 23 and 25, as those stored within the first day
    // don't count either. What is stored at hour 25 lasts: 26 and 900 add no request.
    for (const [hours, requests] of [
      [-1, 1],
      [1, 2],
      [23, 3],
      [25, 4],
      [26, 4],
      [900, 4],
    ] as const) {
      vi.setSystemTime(split + hours * 3_600_000);
      store.dispatch(addChartEvents({ items: events }));
      ask('EURUSD', 57);
      expect(chartHistory).toHaveBeenCalledTimes(requests);
    }
  });

  it('fetches what it can no longer read', () => {
    // JSON that breaks off can't be parsed, and must lead to a request just like a block that was
    // never stored.
    kept.set('ch_EURUSD_3_60_57', '{"oHLC":');
    ask('EURUSD', 57);
    expect(block()).toMatchObject({ blockId: 57, time: [900] });
  });

  it('answers a failure without bars, and the next request as usual', () => {
    // Applies to one call; the next falls back to the answer set up before each test.
    chartHistory.mockReturnValueOnce(throwError(() => new Error('refused')));
    ask('EURUSD', 57);
    // An answer must come even so, or the chart would go on waiting. It has the ids 1 and 0
    // instead of the 57 asked for, and no bars.
    expect(block()).toMatchObject({ blockId: 1, previousBlockId: 0, datasourceId: 3, time: [] });
    ask('EURUSD', 57);
    expect(block()?.blockId).toBe(57);
  });

  it('asks as soon as the session is ready, since an earlier request would never be answered', () => {
    // Connected isn't enough: the requests are held back until Ready, then both are sent in the
    // order in which they were made.
    setStatus(ConnectionStatus.Connected);
    ask('EURUSD', 57);
    ask('EURUSD', 0);
    expect(chartHistory).not.toHaveBeenCalled();
    setStatus(ConnectionStatus.Ready);
    expect(chartHistory.mock.calls.map(([{ id }]) => id)).toEqual([57, 0]);
  });

  it('lets an instrument without a source of prices hold up the others for five seconds only', () => {
    // This instrument was never added to the store, so no source can be found for it.
    ask('UNKNOWN', 0);
    ask('EURUSD', 0);
    vi.advanceTimersByTime(4999);
    // EURUSD has its source, yet waits as well, since the request before it is still open.
    expect(block()).toBeNull();
    // Both blocks arrive within the same millisecond, and `block` would show just the later one,
    // so a subscription records each.
    const seen: unknown[] = [];
    store
      .select(selectLastReceivedChartData)
      .subscribe((one) => seen.push([one?.instrument, one?.datasourceId]));
    vi.advanceTimersByTime(1);
    // The first entry is dropped: it is the empty state that the store emits on subscribing.
    // UNKNOWN is answered with source 0, which frees the way for EURUSD.
    expect(seen.slice(1)).toEqual([
      ['UNKNOWN', 0],
      ['EURUSD', 3],
    ]);
  });
});
