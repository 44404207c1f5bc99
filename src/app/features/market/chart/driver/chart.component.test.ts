import { ErrorHandler, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import type { CorporateActions, IChart, IChartHistoryRequest } from '@chart-api';
import { Actions, provideEffects } from '@ngrx/effects';
import { type Action, provideStore, Store } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { from, of, Subject, take } from 'rxjs';
import type { Mock } from 'vitest';
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { ANALYTICS, LOGGER } from '@core/tokens';
import { Datasource, Feed, FeedRule, FeedRuleMarkup } from '@sdk/aggregator/feeds';
import { packBidAskChanges } from '@sdk/aggregator/bid-ask';
import { PriceChange, QuoteValues, QuoteValuesList } from '@sdk/aggregator/quotes';
import { ChartEvents, Dividend } from '@sdk/events/corporate-events';
import { Instrument } from '@sdk/instruments/instrument';
import * as Chart from '@store/charts/actions';
import { addChartEvents } from '@store/events/actions';
import { addFeedsAndDatasources } from '@store/feeds/actions';
import { addInstruments } from '@store/instruments/actions';
import { addActiveOrders } from '@store/orders/actions';
import { OrderModel } from '@store/orders/model';
import { addPositions } from '@store/positions/actions';
import { DealModel } from '@store/positions/deal-model';
import { addFirstQuotes, subscribeQuotes, updateLastPrice, updateQuoteDelta } from '@store/quotes/actions';
import { quoteDeltaMetaReducer } from '@store/quotes/reducer';
import { lateSlices } from '@store/late-slices';
import { slices } from '@store/root';
import { runtimeChecks } from '@store/runtime-checks';
import { ChartApiService } from '../engine/chart-api.service';
import { ChartComponent } from './chart.component';

const instrument = fill(Instrument, {
  id: 7,
  symbol: 'BRK.B',
  description: 'Berkshire',
  path: '/',
  tickSize: 0.01,
  feedIds: [1],
});
/**
 * The markup counts in units of the last digit: 5 with a tick size of 0.01 adds 0.05 to a price.
 * The id stays 1, so a test can load the same feed again with another markup.
 */
const feedWith = (markup: number) =>
  fill(Feed, {
    id: 1,
    rules: [fill(FeedRule, { dataSourceId: 3, markup: fill(FeedRuleMarkup, { bid: markup, ask: markup }) })],
  });
const feed = feedWith(0);
const datasource = fill(Datasource, { id: 3 });
/** When the newest bar opened. */
const lastBar = 1_700_000_000;
/**
 * Settings for two indicators that end up in different lists of the engine: the first test expects
 * this one under u1 and the next under v1.
 */
const sma = { w1: 'sma', x1: 'sma', y1: '1', z1: 'trend', h: [] };
const rsi = { ...sma, w1: 'rsi', x1: 'rsi', y1: 0 };

describe('the chart', () => {
  /** Every operation of the handle, made when it is first called. */
  const handle = new Proxy<Record<string, Mock>>(
    {},
    { get: (made, name: string) => (made[name] ??= vi.fn()) },
  );
  const chart = handle as unknown as IChart;
  // Asking for an operation that was never called makes its mock here, so the result is an empty
  // list and not an error.
  const calls = (name: keyof IChart): unknown[][] => handle[name]!.mock.calls;
  const destroyApi = vi.fn();
  const sent: Action[] = [];
  let store: Store;
  let close: () => void;
  let resize: (width: number) => void;

  beforeEach(() => {
    // The rests after a zoom or a resize and the delayed transfer of indicators run on timers,
    // which now stand still unless a test moves them.
    vi.useFakeTimers();
    vi.stubGlobal(
      'ResizeObserver',
      class {
        /**
         * Keeps the component's callback, so that a test can report a new width whenever it likes.
         */
        constructor(heard: (entries: object[]) => void) {
          resize = (width) => heard([{ contentRect: { width } }]);
        }
        /**
         * Reports at once, without a layout, so a chart has its room from the start unless a test
         * takes it away.
         */
        observe() {
          resize(390);
        }
        disconnect() {}
      },
    );
    // The handle and its mocks are made once for the whole suite; without this, calls of an
    // earlier test would be counted again.
    vi.clearAllMocks();
    sent.length = 0;
    const api: Partial<ChartApiService> = {
      chartPreparing$: of(false),
      hasFailed: signal(false),
      // Not of(chart): the proxy has a function for any name, schedule too, so RxJS would take the
      // handle for a scheduler and emit nothing.
      getChartApi: () => from([chart]),
      getUntilInitialized: () => from([chart]),
      fill: vi.fn(),
      destroyApi,
    };
    TestBed.configureTestingModule({
      providers: [
        provideStore({ ...slices, ...lateSlices }, { metaReducers: [quoteDeltaMetaReducer], runtimeChecks }),
        provideEffects(),
        provideRouter([]),
        provideTranslateService(),
        { provide: ANALYTICS, useValue: {} },
        { provide: LOGGER, useValue: { debug: vi.fn() } },
        { provide: ChartApiService, useValue: api },
      ],
    });
    store = TestBed.inject(Store);
    // Subscribed before the first dispatch and before the component exists, so the requests made
    // on creation are recorded too.
    TestBed.inject(Actions).subscribe((action) => sent.push(action));
    [
      addFeedsAndDatasources({ feeds: [feed], datasources: [datasource] }),
      addInstruments({ instruments: [instrument] }),
      Chart.initChartIndicators({
        indicators: [
          { key: 'sma0', settings: sma },
          { key: 'rsi0', settings: rsi },
        ],
      }),
      updateConnectionState({ status: ConnectionStatus.Ready }),
    ].forEach((action) => store.dispatch(action));
    const fixture = TestBed.createComponent(ChartComponent);
    // The input is required and has to be there before the first change detection reads it.
    fixture.componentRef.setInput('InstrumentFeed', { instrument, feed });
    fixture.detectChanges();
    close = () => fixture.destroy();
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  /** The blocks that the chart has asked for since the last time. */
  const asked = () => {
    const blocks = sent.flatMap((action) =>
      action.type === Chart.loadChartData.type
        ? (action as ReturnType<typeof Chart.loadChartData>).historyData.blockId
        : [],
    );
    // Drops every recorded action, not just the requests for bars, so look for other actions
    // before calling this.
    sent.length = 0;
    return blocks;
  };
  // A request for 0 means the newest block, which is number 20 here with 19 before it; answer(19)
  // gives block 19 with 18 before it. The values come last and replace these defaults.
  const answer = (requestedId: number, values: object = {}) =>
    store.dispatch(
      Chart.chartDataReceived({
        chartData: {
          requestedId,
          blockId: requestedId || 20,
          previousBlockId: (requestedId || 20) - 1,
          datasourceId: 3,
          instrument: 'BRK.B',
          timeframeMinutes: 1440,
          time: [lastBar],
          open: [1],
          high: [1],
          low: [1],
          close: [1],
          volume: [1],
          ...values,
        },
      }),
    );
  // The bid counts in ticks and the time in seconds: 1234 stands for a price of 12.34.
  const quote = (bid: number, bidAskTime: number) =>
    store.dispatch(
      addFirstQuotes({
        quotes: fill(QuoteValuesList, {
          quoteValues: [
            fill(QuoteValues, {
              instrumentId: 7,
              dataSourceId: 3,
              tickSize: 0.01,
              bid,
              ask: bid,
              bidAskTime,
            }),
          ],
        }),
      }),
    );
  const setMarkup = (markup: number) =>
    store.dispatch(addFeedsAndDatasources({ feeds: [feedWith(markup)], datasources: [datasource] }));
  // A change is relative to the last quote: 10 after a bid of 1300 makes 1310, and a time of 0
  // leaves the quote's time as it was. The tick count is what the tests expect as volume.
  const move = (bid: number, tickCount: number) => {
    const change = { instrumentId: 7, dataSourceId: 3, time: 0, bid, ask: bid, bidVolume: 1, askVolume: 1 };
    store.dispatch(updateQuoteDelta({ quotes: packBidAskChanges([{ ...change, tickCount }]) }));
  };

  it('is built from the newest bars as the client has set it up', () => {
    store.dispatch(Chart.changeChartZoom({ symbol: 'BRK.B', zoomValue: 80 }));
    expect(asked()).toEqual([0]);
    answer(0);
    expect(calls('setSettings')[0]?.[0]).toMatchObject({
      b: { e: 80, d: 0 },
      s1: { u1: ['sma0'], v1: ['rsi0'], sma0: sma, rsi0: rsi },
    });
    expect([calls('setSymbol'), calls('setDigits'), calls('setPeriod')]).toEqual([
      [['BRK.B']],
      [[2]],
      [[1440]],
    ]);
    expect(calls('build')).toHaveLength(1);
    expect(calls('changeChartMode')).toEqual([['POINTER']]);
  });

  it('waits for the room that a dialog still has to give it', () => {
    // The width is replayed with its latest value, and the chart looks for room once its bars are
    // there. So it finds this 0 and not the 390 of the set-up.
    resize(0);
    answer(0);
    expect(calls('build')).toHaveLength(0);
    resize(390);
    expect(calls('build')).toHaveLength(1);
  });

  // Each of the first three answers differs in one of the values that ChartHistory compares. The
  // fourth matches in those but answers request 12, while 0 is the one awaited.
  it('takes no answer that was meant for another chart', () => {
    answer(0, { instrument: 'TSLA.nq' });
    answer(0, { datasourceId: 4 });
    answer(0, { timeframeMinutes: 60 });
    // scrolled back to before the period was changed there and back
    answer(12);
    expect(calls('build')).toHaveLength(0);
    answer(0);
    expect(calls('build')).toHaveLength(1);
  });

  it('begins with the block before one in which nothing has been traded yet', () => {
    answer(0, { time: [] });
    // The empty block 20 names 19 as the one before it, so the history asks for that without
    // waiting for the engine.
    expect(asked()).toEqual([0, 19]);
    expect(calls('build')).toHaveLength(0);
    answer(19);
    expect(calls('setDataTime')).toEqual([[[lastBar]]]);
    const loader = calls('setChartHistoryLoader')[0]![0] as { loadMore(time: number, by: object): void };
    // Block 19 is now the oldest one, not the empty 20, so scrolling goes on with 18.
    loader.loadMore(0, { resolve: vi.fn(), reject: vi.fn() });
    expect(asked()).toEqual([18]);
  });

  it('hands on older bars block by block, and asks again for one that failed', () => {
    answer(0);
    asked();
    const loader = calls('setChartHistoryLoader')[0]![0] as { loadMore(time: number, by: object): void };
    const scroll = () => {
      const request: IChartHistoryRequest = { resolve: vi.fn(), reject: vi.fn() };
      loader.loadMore(0, request);
      return request;
    };
    const failed = scroll();
    // A failed answer leaves block 20 as the oldest. Were it taken over, its previous id of 0
    // would end the history and the next scroll would not ask again.
    answer(19, { previousBlockId: 0, time: [], hasFailed: true });
    expect(failed.reject).toHaveBeenCalled();
    const older = scroll();
    // An answer to another request than 19 leaves the waiting one open; it neither resolves nor
    // rejects it.
    answer(0);
    expect(older.resolve).not.toHaveBeenCalled();
    answer(19, { previousBlockId: 0 });
    expect(older.resolve).toHaveBeenCalledWith(expect.objectContaining({ blockId: 19 }));
    // Block 19 has 0 before it, which means that nothing older exists. The request is rejected
    // without a dispatch, so the list below holds two requests for three scrolls.
    expect(scroll().reject).toHaveBeenCalled();
    expect(asked()).toEqual([19, 19]);
    expect(calls('build')).toHaveLength(1);
  });

  it('moves with the price, but not with the one of an earlier visit', () => {
    expect(sent).toContainEqual(subscribeQuotes({ items: [{ symbol: 'BRK.B', feedId: 1 }] }));
    // Another markup is another source, so this begins a new chart; the same markup further down
    // doesn't.
    setMarkup(5);
    quote(900, lastBar - 1);
    answer(0);
    // each login loads the feeds again, maybe before the first prices are there
    setMarkup(5);
    quote(0, lastBar);
    quote(1234, lastBar + 60);
    // One tick is left: 1234 and a markup of 5 make 1239, or 12.39. The quote from before the
    // newest bar and the bid of 0 are not drawn.
    expect(calls('updateLiveData')).toEqual([[lastBar + 60, 12.39, 0, 0]]);
  });

  it('counts what is traded, but not the prices of a renewed list', () => {
    setMarkup(5);
    quote(1200, lastBar);
    answer(0);
    for (const time of [1, 2, 3]) quote(1200 + time, lastBar + time);
    move(10, 4);
    // each login loads the feeds again, maybe after the bars
    setMarkup(5);
    quote(1213, lastBar + 4);
    move(-3, 2);
    const volumes = calls('updateLiveData').map((given) => given[3]);
    // The four quotes from 1200 to 1203 bring no volume, the move brings its 4, the renewed quote
    // 1213 repeats the price with 0, and the last move brings 2.
    expect(volumes).toEqual([0, 0, 0, 0, 4, 0, 2]);
  });

  it('gets the prices that came before its bars, which have their volume unless they begin a new one', () => {
    quote(1500, lastBar - 1);
    quote(1300, lastBar + 1);
    move(10, 4);
    quote(1100, lastBar + 86_400);
    move(5, 3);
    answer(0);
    // The quote at lastBar - 1 is too old to be drawn. The move of 4 falls into the bar that was
    // loaded and adds 0; a day later, which is 1440 minutes, a new bar begins and the move of 3
    // counts.
    expect(calls('updateLiveData')).toEqual([
      [lastBar + 1, 13, 0, 0],
      [lastBar + 1, 13.1, 0, 0],
      [lastBar + 86_400, 11, 0, 0],
      [lastBar + 86_400, 11.05, 0, 3],
    ]);
  });

  it('counts each trade once, also when the bars or the trade come late', () => {
    const trade = (price: number, time: number) => {
      // The volume is taken from the price, 3 for 1203 and 6 for 1206, so each expected pair tells
      // which trade was counted.
      const change = { instrumentId: 7, dataSourceId: 3, price, volume: price % 100, time: lastBar + time };
      store.dispatch(updateLastPrice({ quotes: [fill(PriceChange, change)] }));
    };
    store.dispatch(
      addFeedsAndDatasources({
        feeds: [feed],
        datasources: [fill(Datasource, { id: 3, hasLastPrices: true })],
      }),
    );
    // The datasource keeps its id, so isSameSource sees no change and begins no new chart. The
    // reconnection does.
    store.dispatch(updateConnectionState({ status: ConnectionStatus.TemporaryDisconnected }));
    store.dispatch(updateConnectionState({ status: ConnectionStatus.Ready }));
    quote(1200, lastBar);
    trade(1203, 1);
    trade(1204, 2);
    // The bars close at 12.05, the price of the trade that arrives right after them, so that one
    // counts as already included and adds 0. The later 12.06 and the second 12.05 add 6 and 5.
    answer(0, { close: [12.05] });
    trade(1205, 3);
    trade(1206, 4);
    vi.advanceTimersByTime(16);
    trade(1205, 5);
    expect(calls('updateLiveData').map(([, price, , volume]) => [price, volume])).toEqual([
      [12.03, 0],
      [12.04, 0],
      [12.05, 0],
      [12.06, 6],
      [12.05, 5],
    ]);
  });

  it('gets the prices that came while its engine was loading, and goes on after one that it refuses', () => {
    vi.spyOn(TestBed.inject(ErrorHandler), 'handleError').mockReturnValue();
    const engine = new Subject<IChart>();
    // The stream has to complete after its one chart: the ticks are drawn through concatMap, which
    // would otherwise wait at the first tick for ever.
    vi.spyOn(TestBed.inject(ChartApiService), 'getChartApi').mockReturnValue(engine.pipe(take(1)));
    answer(0);
    [1300, 1100, 1200].forEach((bid, i) => quote(bid, lastBar + i));
    handle['updateLiveData']!.mockImplementationOnce(() => {
      throw new Error('No such bar');
    });
    engine.next(chart);
    quote(1250, lastBar + 3);
    expect(calls('build')).toHaveLength(1);
    // A mock records a call that throws as well, so the refused 13 is in the list, followed by the
    // prices that had to survive it.
    expect(calls('updateLiveData').map(([, price]) => price)).toEqual([13, 11, 12, 12.5]);
    expect(TestBed.inject(ErrorHandler).handleError).toHaveBeenCalledOnce();
  });

  it('has the markup of its feed in the bars too, and begins anew with another one', () => {
    setMarkup(-15);
    asked();
    answer(0, { low: [1.1] });
    // A markup of -15 takes off 0.15: the low of 1.1 becomes 0.95 and the close of 1 becomes 0.85.
    // The comparison is exact, so the floating point rest of 1.1 - 0.15 has to be rounded away.
    expect([calls('setDataLow'), calls('setDataClose')]).toEqual([[[[0.95]]], [[[0.85]]]]);
    setMarkup(-16);
    expect(asked()).toEqual([0]);
  });

  it('moves on when the engine refuses an event', () => {
    vi.spyOn(TestBed.inject(ErrorHandler), 'handleError').mockReturnValue();
    // Prices and events run in one merged stream. If this error got into it, the stream would end
    // and the quote below would not be drawn.
    handle['setCorporateActions']!.mockImplementationOnce(() => {
      throw new Error('The id of a corporate event has 12 bytes');
    });
    answer(0);
    quote(1234, lastBar);
    expect(calls('updateLiveData')).toHaveLength(1);
  });

  it('changes its type in place, and marks events on candles only', () => {
    const items = fill(ChartEvents, { dividends: [fill(Dividend, { symbol: 'BRK.B' })] });
    answer(0);
    store.dispatch(addChartEvents({ items }));
    // The marks are sent again when the type changes, so the last call is the one that belongs to
    // the type just set.
    const marked = () => (calls('setCorporateActions').at(-1)![0] as CorporateActions).corpEvents.values;
    for (const [chartType, events] of [
      [2, {}],
      [0, items.backingObject],
    ] as const) {
      store.dispatch(Chart.changeChartType({ symbol: 'BRK.B', chartType }));
      expect(calls('changeChartType').at(-1)).toEqual([chartType]);
      expect(marked().backingObject).toEqual(events);
    }
    expect(calls('build')).toHaveLength(1);
  });

  it("shows the client's deals and waiting orders, and takes off what has gone", () => {
    const deal = Object.assign(new DealModel(), {
      id: '5',
      instrument: 'BRK.B',
      direction: 'sell',
      status: 'open',
      volume: 3,
      openPrice: createFromNumber(500.5, 2),
      netProfit: createFromNumber(-0.3, 2),
      accountCurrency: 'USD',
    });
    const order = (orderId: string, values: object) =>
      Object.assign(new OrderModel(), {
        orderId,
        instrument: 'BRK.B',
        direction: 'buy',
        type: 'limit',
        status: 'active',
        price: createFromNumber(480, 2),
        volume: 2,
        ...values,
      });
    const setOrders = (...orders: OrderModel[]) =>
      store.dispatch(addActiveOrders({ accountId: 1, sortBy: 0, orders }));
    const setDeals = (...deals: DealModel[]) =>
      store.dispatch(
        addPositions({
          accountId: 1,
          sortBy: 0,
          deals: new Map(deals.map((one) => [one.id ?? '', one])),
          positions: [{ instrument: 'BRK.B', dealIds: ['5'] }],
        }),
      );

    setDeals(deal);
    const limit = order('1', {});
    // The market order and the one for another instrument are there to be left out: one call of
    // updateOrder is expected for the three.
    setOrders(limit, order('2', { type: 'market' }), order('3', { instrument: 'TSLA.nq' }));
    answer(0);
    expect(calls('updateDeal')).toEqual([['5', false, '500.5', '-0.3', '3', null, null, '', '', 'USD']]);
    expect(calls('updateOrder')).toEqual([['1', true, true, '480', 2, null, null]]);

    // Order 1 comes again unchanged and isn't drawn a second time; order 4 is new and is the one
    // further call.
    setOrders(limit, order('4', { type: 'stop', price: createFromNumber(510, 2) }));
    setDeals(deal.with({ status: 'closed' }));
    expect(calls('updateOrder').slice(1)).toEqual([['4', true, false, '510', 2, null, null]]);
    expect(calls('removeDeal')).toEqual([['5']]);
    store.dispatch(Chart.toggleChartOrders());
    expect(calls('removeOrder')).toEqual([['1'], ['4']]);
  });

  it('begins anew on each new connection and with another period', () => {
    answer(0);
    asked();
    store.dispatch(updateConnectionState({ status: ConnectionStatus.TemporaryDisconnected }));
    // A lost connection alone leaves the old chart standing. It is taken down when the next ready
    // state begins a new one.
    expect(destroyApi).not.toHaveBeenCalled();
    store.dispatch(updateConnectionState({ status: ConnectionStatus.Ready }));
    expect([destroyApi.mock.calls.length, asked()]).toEqual([1, [0]]);
    answer(0, { time: [lastBar, lastBar + 86_400] });
    store.dispatch(Chart.changeChartTimeframe({ symbol: 'BRK.B', minutes: 60 }));
    expect([destroyApi.mock.calls.length, asked()]).toEqual([2, [0]]);
    // The answer has to carry the new period, or the history would drop it as one for the chart
    // before.
    answer(0, { timeframeMinutes: 60 });
    expect(calls('setDataTime')).toEqual([[[lastBar]], [[lastBar, lastBar + 86_400]], [[lastBar]]]);
  });

  it('keeps a zoom once it rests, also when the chart closes before', () => {
    answer(0);
    const { onZoom } = calls('onZoom')[0]![0] as { onZoom(bars: number): void };
    const kept = () => sent.filter(({ type }) => type === Chart.changeChartZoom.type);
    [60, 70].forEach(onZoom);
    vi.advanceTimersByTime(399);
    expect(kept()).toEqual([]);
    // One millisecond before the rest of 400 is over, 75 replaces 70 and the wait begins again.
    // Closing completes the stream, and debounceTime then emits the value it still holds, so 75 is
    // kept and 60 and 70 never are.
    onZoom(75);
    close();
    expect(kept()).toEqual([Chart.changeChartZoom({ symbol: 'BRK.B', zoomValue: 75 })]);
  });
});
