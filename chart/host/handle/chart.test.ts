// @vitest-environment jsdom
import type { BarBlock, IChart, IChartHistoryRequest, ShownEvent } from '../../api';
import { ChartDrawMode, ChartMode, ChartType } from '../../ground/enums';
import { BrowserDebugger, Logger } from '../../ground/log/logger';
import type { HLOCDataSource } from '../../model/data/price-store';
import { defaultSettings } from '../../model/settings/default-settings';
import type { PropertiesStore } from '../../model/settings/properties-store';
import type { DealObject, OrderObject } from '../../model/trading/trading-objects';
import type { ShownIndicator } from '../../view/finance-chart';
import type { HistoryLoader } from '../../view/scrolling/scrolling';
import { toNative } from '../binding/frame';
import { Chart } from './chart';
import { LibraryEnvironment } from './environment';
import type { ChartView } from './view';

/** A view that keeps what it is given. */
class FakeView implements ChartView {
  /**
   * Created with the fake itself, so `build` can size it and append it to the host as it would the
   * element of a real view.
   */
  element = document.createElement('div');
  store: HLOCDataSource | null = null;
  settings: PropertiesStore | null = null;
  firstVisibleBar = 0;
  visibleBarCount = 0;
  mainIndicators: ShownIndicator[] = [];
  paneIndicators: ShownIndicator[] = [];
  mainPane = null;
  loader: HistoryLoader | null = null;
  zoomHandler: ((visibleBars: number) => void) | null = null;
  eventHandler: ((event: ShownEvent) => void) | null = null;

  setSettings = (settings: PropertiesStore) => void (this.settings = settings);
  /**
   * An empty store asks for history at once. This lets a test see what a chart built without bars
   * requests, provided that a loader was set before the data arrived.
   */
  setData = (store: HLOCDataSource) => {
    this.store = store;
    if (store.dataLength === 0) this.scrolling.loadMoreData();
  };
  /**
   * The arrow function keeps `this`, so `range` can hand the mock out as a bare function and the
   * scroll still moves `firstVisibleBar`.
   */
  scrollToBar = vi.fn((bar: number) => void (this.firstVisibleBar = bar));
  /**
   * Has to stand above `trading`: field initialisers run in order, and `trading.put` takes this
   * very mock when it is made.
   */
  putTradingObject = vi.fn();

  setEnvironment = vi.fn();
  destroy = vi.fn();
  fitToElement = vi.fn();
  resize = vi.fn();
  setChartType = vi.fn();
  setChartMode = vi.fn();
  setDrawMode = vi.fn();
  onLiveData = vi.fn();
  refitPanes = vi.fn();
  onOlderDataLoaded = vi.fn();
  requestRebuild = vi.fn();
  closePreferences = vi.fn();

  scrolling = {
    setHistoryLoader: (loader: HistoryLoader) => void (this.loader = loader),
    loadMoreData: () => this.loader?.loadMore(),
  };
  trading = { put: this.putTradingObject, remove: vi.fn(), clear: vi.fn() };
  events = {
    setCorporateEvents: vi.fn(),
    setEventShowHandler: (handler: FakeView['eventHandler']) => void (this.eventHandler = handler),
  };
  cursors = { centreCursor: vi.fn() };
  input = {
    zoom: { setZoomHandler: (handler: FakeView['zoomHandler']) => void (this.zoomHandler = handler) },
  };

  /**
   * Builds a new object at each read. `firstBar` and `count` are therefore the values of that
   * moment, and a range kept across a scroll would show the old ones.
   */
  get range() {
    const { firstVisibleBar: firstBar, visibleBarCount: count, scrollToBar } = this;
    const setVisibleBarCount = (count: number) => (this.visibleBarCount = count);
    return { firstBar, count, scrollToBar, setVisibleBarCount, zoom: vi.fn() };
  }
}

/**
 * Bar times are in seconds, while the history loader is asked in milliseconds, which is why the
 * expectations below multiply by 1000.
 */
const hour = 3600;
/**
 * Makes `count` hourly bars that start at hour `from`: `block(3)` has the times 100, 101 and 102
 * hours and the prices 10, 11 and 12. All four price series are the same array, so a test can't
 * tell open from close by it.
 */
const block = (count: number, from = 100): BarBlock => {
  const prices = Array.from({ length: count }, (_, i) => 10 + i);
  return {
    time: prices.map((_, i) => (from + i) * hour),
    open: prices,
    high: prices,
    low: prices,
    close: prices,
  };
};

let view: FakeView;
let chart: IChart;
let host: HTMLElement;
/**
 * One environment serves the charts of all tests here, so a handler set on it in one test is still
 * there in the next unless it is replaced.
 */
const environment = new LibraryEnvironment();
const error = vi.fn();

/**
 * Goes through the binding, so the tests call the chart as a page does, with strings for ids and
 * plain objects for bars. `view` is assigned when the factory runs inside `build`; before that it
 * still holds the view of an earlier build, if there was one.
 */
function newChart(): IChart {
  const text = JSON.stringify(defaultSettings);
  return toNative('IChart', new Chart(host, text, environment, () => (view = new FakeView())));
}

/**
 * The period of 60 minutes matches the hourly spacing of `block`. Everything is set before
 * `build`, since the setters only store what the next build reads.
 */
function build(bars: BarBlock | null = block(300), settings: object = {}): void {
  chart.setSettings(settings);
  chart.setPeriod(60);
  chart.setData(bars);
  chart.build();
}

// `build` and `setSettings` catch their failures and log them, so this mock is where a test can
// see that one of them failed. It is cleared here because it outlives the single test.
beforeEach(() => {
  host = document.createElement('div');
  chart = newChart();
  error.mockClear();
  Logger.setLogger(Object.assign(new BrowserDebugger(), { error }));
});

describe('before it is built', () => {
  // Arguments are passed even to methods that take none or fewer. `drawTA` gets the number 1 and
  // still returns quietly, because it looks for a view before it looks at the name.
  it.each<[keyof IChart, unknown[], unknown]>([
    ['isChartCanvasReady', [], false],
    ['getSymbol', [], null],
    ['getDataLength', [], 0],
    ['getVisibleLength', [], 0],
    ['getVisibleLeftBar', [], 0],
    ['getVisibleRightBar', [], 0],
    ['getVisibleRightOffset', [], 0],
    ['getTAs', [], []],
    ['getIndicators', [], []],
    ...(
      ['destroy', 'fill', 'zoomIn', 'loadMoreData', 'scrollToBar', 'drawTA', 'updateLiveData'] as const
    ).map((name): [keyof IChart, unknown[], unknown] => [name, [1, 2, 3, 4], undefined]),
  ])('%s does no harm', (name, args, answer) => {
    expect((chart[name] as (...args: unknown[]) => unknown)(...args)).toEqual(answer);
  });

  // The order and deal rows carry readable numbers on purpose: those methods parse their numbers
  // before they ask for the view, so a bad one would raise a different error.
  it.each<[keyof IChart, unknown[]]>([
    ['onZoom', [{}]],
    ['onEventShow', [{}]],
    ['addIndicator', ['sma']],
    ['removeIndicator', ['sma0']],
    ['removeAllIndicators', []],
    ['getAllIndicators', []],
    ['getIndicatorProperties', ['sma0']],
    ['resetIndicatorToDefault', ['sma0']],
    ['updateSettings', ['b.e', {}]],
    ['redrawChart', []],
    ['clearTradingObjects', []],
    ['clearDeals', []],
    ['clearOrders', []],
    ['updateOrder', ['1', true, true, 1, 1]],
    ['updateDeal', ['1', true, 1, '', 1]],
    ['removeOrder', ['1']],
    ['removeDeal', ['1']],
  ])('%s fails', (name, args) => {
    // Taken off the chart as a bare function, so the call has to supply the chart again as its
    // receiver.
    const call = chart[name] as (...args: unknown[]) => unknown;
    expect(() => call.apply(chart, args)).toThrow('financeChart is null');
  });
});

describe('building', () => {
  // With 300 bars and `b.e` at 50, the newest 50 are in view, which are bars 250 to 299. The dot
  // in the symbol becomes "=" because a dot separates the parts of a settings path.
  it('lays the page’s settings over the defaults and shows the newest bars', () => {
    chart.setSymbol('TSLA.nq');
    chart.setDescription('Tesla');
    build(block(300), { b: { e: 50, d: 2 }, g: { j: { h1: { y: 1 } } } });
    expect(host.children).toHaveLength(1);
    expect(['b.q3', 'b.w8', 'g.j.h1.y'].map((path) => view.settings?.getNode(path))).toEqual([
      'TSLA=nq',
      'Tesla',
      1,
    ]);
    // The page gave no `s1` at all, so finding this record shows that the defaults lie beneath the
    // page's settings.
    expect(view.settings?.getObject('s1.sma')).not.toBeNull();
    expect(view.setChartType).toHaveBeenCalledWith(ChartType.CHART_TYPE_LINE);
    expect(chart.getDataLength()).toBe(300);
    expect([chart.getVisibleLeftBar(), chart.getVisibleRightBar()]).toEqual([250, 299]);

    // A second build replaces the first view and does not add another one next to it.
    chart.build();
    expect(host.children).toHaveLength(1);
  });

  it('logs its failure and leaves the page alone', () => {
    const broken = toNative(
      'IChart',
      new Chart(host, '{}', environment, () => {
        throw new Error('no canvas');
      }),
    );
    broken.build();
    expect(error).toHaveBeenCalledWith('Failed to build chart', expect.any(Error));
  });

  // Null fails as a missing object and the circle fails when it is written as JSON. Neither
  // replaces the store, so `setSetting` then works on the defaults: `b.e` is a plain value and is
  // replaced, `g.j.h1` is a record whose `y` is set, and an unknown path creates nothing.
  it('keeps the settings it has when others can’t be read', () => {
    const circle: { self?: object } = {};
    circle.self = circle;
    for (const settings of [null, circle]) chart.setSettings(settings as object);
    expect(error).toHaveBeenCalledTimes(2);
    chart.setSetting('b.e', 80);
    chart.setSetting('g.j.h1', 1);
    chart.setSetting('no.such', 1);
    chart.setData(block(3));
    chart.build();
    expect(view.visibleBarCount).toBe(80);
    expect(view.settings?.getSettingBoolean('g.j.h1')).toBe(true);
    expect(view.settings?.getNode('no')).toBeNull();
  });

  // The binding hands a missing array on as null, and the series setters refuse it, whereas
  // `setData` accepts null as "no bars".
  it('wants arrays', () => {
    expect(() => chart.setDataTime(null as unknown as number[])).toThrow('NullPointerException');
  });
});

it.each([
  [120, [20, 69, 0, 0]],
  [80, [0, 29, 20, 0]],
  [360, [260, 299, 0, 10]],
])('counts what is in view from bar %i on in the page’s bars', (first, counts) => {
  // The store puts 100 placeholders before the data. View bar 120 is thus page bar 20, and 50 bars
  // end at 69. View bar 80 gives -20 to 29, so 20 places on the left are empty; 360 gives 260 to
  // 309, 10 past the last bar, 299.
  build(block(300), { b: { e: 50 } });
  view.firstVisibleBar = first;
  expect([
    chart.getVisibleLeftBar(),
    chart.getVisibleRightBar(),
    chart.getVisibleLeftOffset(),
    chart.getVisibleRightOffset(),
  ]).toEqual(counts);
});

// With 100 placeholders and 300 bars the allowed view bars are 100 to 399: -5 becomes 95 and is
// raised to 100, 7 becomes 107, and 100,000 is cut to 399. The slice skips the scroll made while
// building.
it('scrolls within the data', () => {
  build();
  for (const bar of [-5, 7, 100_000]) chart.scrollToBar(bar);
  expect(view.scrollToBar.mock.calls.slice(-3).map(([bar]) => bar)).toEqual([100, 107, 399]);
});

describe('live prices', () => {
  it('change the last bar or open a new one', () => {
    build(block(3));
    const last = 102 * hour;
    // One second before the next hour still belongs to the last bar, so the panes are only
    // refitted. The tick 17 seconds into the next hour opens a fourth bar and takes the other
    // path.
    chart.updateLiveData(last + hour - 1, 20, 21, 5);
    expect(view.refitPanes).toHaveBeenCalledOnce();
    chart.updateLiveData(last + hour + 17, 20, 21, 5);
    expect(view.onLiveData).toHaveBeenCalledOnce();
    expect([chart.getDataLength(), view.store?.getBid(), view.store?.getAsk()]).toEqual([4, 20, 21]);
  });
});

describe('older bars', () => {
  let requests: [number, IChartHistoryRequest][];
  const loader = {
    loadMore: (time: number, request: IChartHistoryRequest) => void requests.push([time, request]),
  };

  beforeEach(() => void (requests = []));

  // The second call finds a request still open and adds none. Fifty bars from hour 50 go before
  // the three at hand, making 53, and the next request starts from hour 50. A rejection frees the
  // loader, so the same time is asked for again.
  it('are asked for once at a time and put in front', () => {
    chart.setChartHistoryLoader(loader);
    build(block(3));
    chart.loadMoreData();
    chart.loadMoreData();
    expect(requests.map(([time]) => time)).toEqual([100 * hour * 1000]);
    requests[0]![1].resolve(block(50, 50));
    expect(view.onOlderDataLoaded).toHaveBeenCalledWith(50);
    expect(chart.getDataLength()).toBe(53);
    chart.loadMoreData();
    requests[1]![1].reject();
    chart.loadMoreData();
    expect(requests.slice(1).map(([time]) => time)).toEqual([50 * hour * 1000, 50 * hour * 1000]);
    requests[2]![1].resolve(null);
    expect(error).toHaveBeenCalledWith("Data array 'time' is not found");
  });

  // The view asks again from inside the notice about new bars. For that to reach the page, the
  // first request must already count as finished and its bars must be in the store, or the second
  // time would not be hour 98.
  it('are asked for again when one block is too short for the view', () => {
    chart.setChartHistoryLoader(loader);
    build(block(3));
    view.onOlderDataLoaded.mockImplementationOnce(() => chart.loadMoreData());
    chart.loadMoreData();
    requests[0]![1].resolve(block(2, 98));
    expect(requests.map(([time]) => time)).toEqual([100 * hour * 1000, 98 * hour * 1000]);
  });

  // Without bars there is no first time to count back from, so the loader gets NaN. One request is
  // expected although both the empty view and the page ask.
  it('also come to a chart that was built empty by a page without first bars', () => {
    chart.setChartHistoryLoader(loader);
    build(null);
    chart.loadMoreData();
    expect(requests).toEqual([[NaN, expect.anything()]]);
  });

  // A loader with `load` is asked for the first bars through it, and `loadMore` stays silent until
  // they are there. The follow-up request goes out without a further call from the page.
  it('wait for the first ones where the page has them, whose newest then show', () => {
    const asked: [string, IChartHistoryRequest][] = [];
    chart.setChartHistoryLoader({
      load: (request) => asked.push(['load', request]),
      loadMore: (_, request) => asked.push(['loadMore', request]),
    });
    build(null, { b: { e: 50 } });
    chart.loadMoreData();
    asked[0]![1].resolve(block(300));
    expect(asked.map(([name]) => name)).toEqual(['load', 'loadMore']);
    expect([chart.getVisibleLeftBar(), chart.getVisibleRightBar()]).toEqual([250, 299]);
    asked[1]![1].resolve(block(10, 50));
    expect(view.scrollToBar).toHaveBeenCalledTimes(2);
  });
});

// The failed calls to `drawTA` must leave the mode untouched. The first recorded mode is then the
// one for drawing, set by the good call, and the slice skips it. Chart types are cleared first
// because `build` sets one itself.
it('takes tools, modes and types by their exact names', () => {
  build();
  expect(() => chart.drawTA('LINE')).toThrow('IllegalArgumentException: Enum constant undefined: LINE');
  expect(() => chart.drawTA(null as unknown as string)).toThrow('NullPointerException: ');
  chart.drawTA('CHART_DRAW_LINE');
  expect(view.setDrawMode).toHaveBeenCalledWith(ChartDrawMode.CHART_DRAW_LINE);

  // The casts let through values that the page's types forbid: the lower-case name and type 7 are
  // ignored without an error.
  for (const mode of ['pointer', 'POINTER'] as 'POINTER'[]) chart.changeChartMode(mode);
  expect(view.setChartMode.mock.calls.slice(1)).toEqual([[ChartMode.CHART_MODE_CROSSHAIR]]);
  view.setChartType.mockClear();
  for (const type of [7, 4] as 4[]) chart.changeChartType(type);
  expect(view.setChartType.mock.calls).toEqual([[ChartType.CHART_TYPE_HEIKIN_ASHI]]);
});

describe('orders and deals', () => {
  beforeEach(() => build());

  // The largest 64-bit id would lose digits as a number, so it is compared as a bigint. Profit
  // stays text and keeps its last zero. A null take-profit level becomes 0, while an empty result
  // text stays empty and a missing one becomes null.
  it('keep ids and texts as they are', () => {
    chart.updateOrder('9223372036854775807', false, true, '1.5e3', 0.1, 'left', 'out');
    const [order] = view.putTradingObject.mock.lastCall as [OrderObject];
    expect(order).toMatchObject({ id: 2n ** 63n - 1n, side: 2, orderType: 2, price: 1500, volume: 0.1 });
    chart.updateDeal('5', true, '2.5', '-0.10', '1', null, '2', '', undefined, 'USD');
    const [deal] = view.putTradingObject.mock.lastCall as [DealObject];
    expect(deal).toMatchObject({ side: 1, price: 2.5, profit: '-0.10', takeProfit: 0, stopLoss: 2 });
    expect([deal.takeProfitResult, deal.stopLossResult]).toEqual(['', null]);
  });

  // Pins the order of the checks: the binding reads the id before the method runs, then comes the
  // volume, then the price. Nothing may reach the view when any of them fails.
  it.each([
    [['x', 'y', 'z'], 'x'],
    [['1', 'y', 'z'], 'z'],
    [['1', 'y', '1'], 'y'],
  ])('of %j name the first fault', ([id, price, volume], fault) => {
    expect(() => chart.updateOrder(id!, true, true, price!, volume!)).toThrow(`For input string: "${fault}"`);
    expect(view.putTradingObject).not.toHaveBeenCalled();
  });
});

describe('the page’s handlers', () => {
  // Edit and analytics handlers live in the shared environment, so the one set last through
  // `other` replaces the one set through `chart`. Ids reach the page as strings. Zoom and event
  // handlers belong to a view, so the second `build` leaves the new view without them.
  it('for edits serve all charts, for zoom one view', () => {
    const other = newChart();
    const heard: unknown[] = [];
    chart.setEditTradingObjectHandler({ onDealEdit: () => heard.push('old') });
    other.setEditTradingObjectHandler({ onDealEdit: (id) => heard.push(id) });
    other.setAnalyticsHandler({ onEvent: (name, args) => heard.push(name, args) });
    environment.editDeal(2n ** 63n - 1n);
    environment.editOrder(1n);
    environment.reportEvent('crosshair', []);
    expect(heard).toEqual(['9223372036854775807', 'crosshair', []]);

    build();
    chart.onZoom({ onZoom: (bars) => heard.push(bars) });
    chart.onEventShow({ onEventShow: (event) => heard.push(event) });
    view.zoomHandler!(42);
    view.eventHandler!({ id: 'ab', type: 'splits' });
    expect(heard.slice(3)).toEqual([42, { id: 'ab', type: 'splits' }]);
    chart.build();
    expect(view.zoomHandler).toBeNull();
  });
});

describe('indicators', () => {
  beforeEach(() => build());
  // Reads the names of the indicators that are switched on: `u1` for those over the prices and
  // `v1` for those in panes of their own.
  const list = (name: string) => view.settings!.getStringList(`s1.${name}`);

  // The returned key has the prefix `s1.`, while the methods that take a key expect the bare name,
  // such as `sma0`.
  it('get the first free name', () => {
    expect(chart.addIndicator('sma', true)?.key).toBe('s1.sma0');
    expect(view.requestRebuild).toHaveBeenCalledOnce();
    expect(chart.addIndicator('sma')?.key).toBe('s1.sma1');
    expect(chart.addIndicator('rsi')?.settings).toBe(chart.getIndicatorProperties('rsi0'));
    expect([list('u1'), list('v1')]).toEqual([['sma0', 'sma1'], ['rsi0']]);
    expect(chart.addIndicator('nothing')).toBeNull();

    // over the prices a name is never given twice
    for (const key of ['sma0', 'sma1', 'rsi0']) chart.removeIndicator(key);
    expect([list('u1'), list('v1')]).toEqual([[], []]);
    expect(['sma', 'rsi'].map((id) => chart.addIndicator(id)?.key)).toEqual(['s1.sma2', 's1.rsi0']);
    expect(() => chart.removeIndicator('macd7')).toThrow('Cannot find the indicator code: macd7');
  });

  // The template is cloned before the edit. Compared by reference, an edit that leaked into the
  // template would change both sides and go unnoticed.
  it('go back to their template, which never changes', () => {
    const { settings } = chart.addIndicator('sma')!;
    const template = structuredClone(chart.getIndicatorSettingsDefault('sma0'));
    settings.x1 = 'mine';
    expect(chart.getIndicatorProperties('sma0').x1).toBe('mine');
    expect(chart.resetIndicatorToDefault('sma0')).toEqual(template);
    chart.removeAllIndicators();
    expect(list('u1')).toEqual([]);
  });

  // The names are sorted because their order is not part of what is tested.
  it('come in four categories', () => {
    const categories = chart.getAllIndicators();
    expect(categories.map(({ name }) => name).sort()).toEqual([
      'oscillators',
      'trend',
      'volatility',
      'volumes',
    ]);
    expect(categories.flatMap(({ indicators }) => indicators)).toHaveLength(38);
  });

  // Handles come from what the view reports as shown, not from the settings, so the test fills in
  // both. Removing one through its handle still changes the settings.
  it('are handed out as they are shown', () => {
    chart.addIndicator('sma');
    view.mainIndicators = [{ key: 'sma0', title: 'SMA 14' }];
    view.paneIndicators = [{ key: 'rsi0', title: null }];
    const shown = chart.getIndicators();
    expect(shown.map((one) => [one.getName(), one.isMainChart()])).toEqual([
      ['SMA 14', true],
      [null, false],
    ]);
    shown[0]!.remove();
    expect(list('u1')).toEqual([]);
  });
});

// Drawings are stored per symbol, under the key that `build` wrote to `b.q3`. Two records go in
// and one handle comes out: `h31` is left out of the list.
it('hands out the stored drawings while the tools are not there, and takes them off', () => {
  build();
  const pane = `k2.${view.settings?.getString('b.q3')}.u1`;
  chart.updateSettings(pane, { h30: { w: 'l3', e3: [] }, h31: { w: 'h3' } });
  const [handle, ...others] = chart.getTAs();
  expect([handle!.getName(), others]).toEqual(['{ta_channel}', []]);
  handle!.remove();
  expect(chart.getTAs()).toEqual([]);
});

// The input is frozen, so any attempt to write to it would throw. The last check makes sure that
// the store holds an equal array of its own.
it('changes settings on screen by copies of what the page holds', () => {
  build();
  const heights = Object.freeze(['0.2']);
  chart.updateSettings('b', Object.freeze({ f: heights }));
  expect(view.requestRebuild).toHaveBeenCalledOnce();
  expect(view.settings?.getArray('b.f')).toEqual(['0.2']);
  expect(view.settings?.getArray('b.f')).not.toBe(heights);
});
