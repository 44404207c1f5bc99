// @vitest-environment jsdom
import fc from 'fast-check';
import { BrowserDebugger, Logger } from '../../ground/log/logger';
import { LibraryEnvironment } from '../../host/handle/environment';
import { ChartIndicators } from '../../host/handle/indicators';
import { fillStore, mergeLiveTick } from '../../model/data/bars';
import { HLOCDataSource } from '../../model/data/price-store';
import { defaultSettings } from '../../model/settings/default-settings';
import type { SettingNode } from '../../model/settings/node';
import { PropertiesStore } from '../../model/settings/properties-store';
import { bars, seeded } from '../../page/market';
import { scriptsAtHand } from '../../page/scripts-at-hand';
import { FinanceChart } from '../../view/finance-chart';
import { indicatorData, marketPrices } from './test-indicator';

/**
 * The tests change only the settings that open() parses anew for each chart, so what one test
 * stores can't reach the next.
 */
const defaults = new PropertiesStore(JSON.stringify(defaultSettings));
const ids = defaults.getStringList('s1.q');
const error = vi.fn();

beforeAll(() => {
  Logger.setLogger(Object.assign(new BrowserDebugger(), { error }));
  // With a null context nothing can be painted, so the tests below ask for titles, axis values and
  // hits instead of pixels.
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(null);
});
// One mock serves the whole file, and calls left over from one test would fail the checks of
// another.
beforeEach(() => error.mockClear());

/** A chart on a page that can't draw, and what adds indicators to it. */
function open(store = marketPrices(200)) {
  const chart = new FinanceChart(scriptsAtHand);
  const settings = new PropertiesStore(JSON.stringify(defaultSettings));
  chart.setSettings(settings);
  chart.range.setVisibleBarCount(50);
  chart.setData(store);
  const indicators = new ChartIndicators(
    chart,
    settings,
    defaults,
    new LibraryEnvironment().getPropertyStorage(),
  );
  // Read anew at each call, so that a test can change settings and rebuild before it asks.
  const titles = () => indicators.shown().map((shown) => shown.getName());
  return { chart, settings, store, indicators, titles };
}

it('shows every indicator of the settings, and its parameters', () => {
  const { chart, indicators, titles } = open();
  for (const id of ids) indicators.add(id);
  chart.requestRebuild();
  // The order counts too: the indicators over the prices come first, down to PP, then those with a
  // pane of their own.
  expect(titles()).toEqual([
    ...['Alligator(8,5,3)', 'BB(20, 2)', 'ENV(14)', 'EMA(14)', 'Fractals', 'ICHI(9,26,52)', 'SAR(0.02)'],
    ...['SMA(10)', 'ZigZag(14,0.14,14)', 'VWAP', 'DC(20)', 'PP'],
    ...['A/D', 'AC', 'AO', 'ATR(14)', 'Bears(13)', 'Bulls(13)', 'CCI(13)', 'CHO', 'CHV(14)', 'DeM(13)'],
    ...['DPO(21)', 'ADX(14)', 'MACD(12, 26)', 'MFI(14)', 'MTM(14)', 'OBV', 'PVI', 'RSI(14)'],
    ...['STO %K(14, 1)', 'StdDev(14)', 'TVI', 'VOL', 'VO(9, 26)', 'VROC(14)', '%R(14)', 'FI(13)'],
  ]);
  expect(error).not.toHaveBeenCalled();
});

it('tells the moves of a cheap instrument too', () => {
  // At a price of 0.000009 the moves lie far below 0.01. With the usual 2 digits of a pane both
  // ends of its axis would read 0.00.
  const cheap = new HLOCDataSource(60, 8, 1e-8, console);
  fillStore(cheap, bars({ period: 60, digits: 8, price: 9e-6 }, 300, seeded(1)), false);
  const { chart, indicators } = open(cheap);
  for (const id of ['atr', 'stddev', 'macd']) indicators.add(id);
  chart.requestRebuild();
  for (const pane of chart.panes) {
    const { top, bottom } = pane.visibleValues(0);
    expect(pane.formatValue(top)).not.toBe(pane.formatValue(bottom));
    expect(top - bottom).toBeLessThan(1e-6);
  }
});

it('levels that nobody knows yet do not flatten the prices', () => {
  // With this few bars the pivot levels are still unknown. One that counted as 0 would pull the
  // bottom of the scale down to 0.
  const { chart, indicators } = open(marketPrices(8));
  indicators.add('pp');
  chart.requestRebuild();
  expect(chart.mainPane!.priceAxis.scaleMin()).toBeGreaterThan(1);
});

it.each(['vroc', 'pvi'])('%s fills its pane beside a bar in which nothing was traded', (id) => {
  const { chart, store, indicators } = open();
  // The bar without volume has to be in view, or it could not spoil the scale. A ratio with this
  // volume as its divisor has no finite value, and the changed close after it makes sure that the
  // price moves there.
  const bar = store.lastBarIndex - 20;
  store.volData[bar] = 0;
  store.closeData[bar + 1] = store.closeData[bar] + 0.001;
  indicators.add(id);
  chart.resize(400, 600);
  chart.requestRebuild();
  // With a count of 50 this is lastBarIndex - 49, which keeps both the altered bar and the last
  // one in view.
  chart.range.scrollToBar(store.lastBarIndex + 1 - chart.range.count, false);
  const { priceAxis, plotRect } = chart.panes[0];
  const row = priceAxis.valueToY(indicatorData(id, store).getSeries('indData')![store.lastBarIndex]);
  expect(plotRect.contains(0, row)).toBe(true);
});

it('a period is held to the bounds of today, not to those that were stored with it', () => {
  const { chart, settings, indicators, titles } = open();
  const { key } = indicators.add('sma')!;
  // The stored record claims an upper bound of 100, yet the title must say 200: IndicatorSettings
  // looks the bounds up under s1 by the indicator's id and ignores those in the record.
  settings.update(`${key}.sma.a2`, { y: 200, c2: 100 });
  chart.requestRebuild();
  expect(titles()).toEqual(['SMA(200)']);
});

it('says why an oscillator stays out of the prices', () => {
  const { chart, settings, indicators } = open();
  indicators.add('rsi');
  // Puts rsi0 among the indicators of the main pane by hand, where addIndicator has to refuse it
  // and log the path.
  settings.update('s1', { u1: ['rsi0'], v1: [] });
  chart.requestRebuild();
  expect(error).toHaveBeenCalledWith(expect.stringContaining('s1.rsi0 needs a pane of its own'));
});

// `below` shifts the probe down from the value's own row, so the -6 of the fractals looks above
// it. `miss` is a distance to the left, and 2 pixels beyond it nothing may be hit.
it.each([
  ['bb', 'indData2', 0, 5],
  ['ichi', 'kijunData', 0, 2],
  ['psar', 'sarData', 1, 3],
  ['fract', 'upData', -6, 3],
])('%s is under the pointer where it is drawn', (id, series, below, miss) => {
  const { chart, store, indicators } = open();
  indicators.add(id);
  chart.resize(400, 600);
  chart.requestRebuild();
  chart.range.scrollToBar(store.placeholderCount + 100, false);
  const pane = chart.mainPane!;
  const [layer] = pane.layers;
  const values = indicatorData(id, store).getSeries(series)!;
  // Some series have a value only at certain bars, so the first bar with one is searched for, well
  // inside the view.
  const bar = values.findIndex((value, i) => i > pane.firstBar + 20 && !Number.isNaN(value));
  const [x, y] = [pane.timeAxis.barToX(bar), pane.priceAxis.valueToY(values[bar])];
  const at = (dx: number, dy: number) => layer.hitTest(bar, bar, bar + 1, x + dx, y + dy);
  expect(at(0, below)).toEqual({ indicatorKey: `${id}0` });
  expect(at(-miss - 2, below)).toBeNull();
});

it('a damaged setting costs no more than its own indicator', () => {
  const damages = fc.record({
    id: fc.constantFrom(...ids),
    item: fc.nat(),
    part: fc.constantFrom('', '.y'),
    value: fc.constantFrom<SettingNode>(null, 'x', '', 0, -3, 0.5, 1e9, {}, []),
  });
  fc.assert(
    fc.property(damages, ({ id, item, part, value }) => {
      const { chart, settings, store, indicators, titles } = open();
      indicators.add('sma');
      const { key } = indicators.add(id)!;
      indicators.add('atr');
      const paths = settings.collectSettingPaths(key);
      // The modulo makes any natural number pick an existing path: item 7 of 5 paths gives path 2.
      // An empty part replaces the whole item, ".y" only the value in it.
      settings.putAtPath(paths[item % paths.length] + part, value);

      chart.requestRebuild();
      chart.resize(400, 600);
      // With hourly bars, 10 seconds stay within the last bar and 4000 pass its end at 3600. The
      // time is read again in each round, as the first tick may have changed the store.
      for (const seconds of [10, 4000]) {
        const time = store.timeStamps[store.lastBarIndex] + seconds;
        if (mergeLiveTick(store, time, 1.1, 1)) chart.onLiveData();
        else chart.refitPanes();
      }
      chart.range.zoom(2);
      expect(chart.mainPane?.mainSeries).toBeTruthy();
      expect(titles()).toEqual(expect.arrayContaining(['SMA(10)', 'ATR(14)']));
      expect(chart.mainPane!.priceAxis.scaleMin()).toBeGreaterThan(0.5);
      // The mock isn't cleared between the runs of the property, so this looks at the calls of all
      // runs so far. Only the report of an indicator that could not be built is allowed.
      expect(error.mock.calls.filter(([text]) => text !== 'error on buildAddIndicators')).toEqual([]);
    }),
    { numRuns: 60 },
  );
});
