// @vitest-environment jsdom
import { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { ChartMode, ChartType } from '../../ground/enums';
import { mergeLiveTick } from '../../model/data/bars';
import { defaultSettings } from '../../model/settings/default-settings';
import type { SettingObject } from '../../model/settings/node';
import { ChartPropertiesTab } from '../../plot/hovered-object';
import { LegendGroup } from '../../plot/legends/legend';
import { chart } from '../test-chart';
import type { XYChart } from './xy-chart';

const { sma } = defaultSettings['s1'] as { sma: SettingObject };

// The spies sit on the prototype that all canvases share, so one left in place would reach into
// the next test.
afterEach(() => vi.restoreAllMocks());

describe('under the pointer is', () => {
  const { Candles, Bar, Line, Area, Volume } = ChartPropertiesTab;

  it.each([
    ['a candle', ChartType.CHART_TYPE_CANDLES, Candles],
    ['a bar', ChartType.CHART_TYPE_BARS, Bar],
    ['the line', ChartType.CHART_TYPE_LINE, Line],
    ['the edge of the area', ChartType.CHART_TYPE_AREA, Area],
    ['an averaged candle', ChartType.CHART_TYPE_HEIKIN_ASHI, Candles],
  ])('%s', (_name, type, tab) => {
    const { view, store } = chart();
    view.setChartType(type);
    const pane = view.mainPane!;
    const bar = view.range.lastBar - 5;
    const x = view.timeAxis.barToX(bar);
    // Rounded because a pointer stands on whole pixels, while the axis may give a fraction.
    const rowOf = (price: number) => Math.round(pane.priceAxis.valueToY(price));
    expect(pane.hitTest(x, rowOf(store.closeData[bar]))).toEqual({ mainSeries: tab });
    // Rows count downwards, so this is 20 px above the high, where none of the five types may
    // answer any more.
    expect(pane.hitTest(x, rowOf(store.highData[bar]) - 20)).toBeNull();
  });

  it('an indicator by its key, and the volume below the prices', () => {
    // The list under "u1" names the indicators of the main pane, and each name is also the key of
    // its settings. That same key comes back from the hit test.
    const { view, store } = chart({ s1: { u1: ['sma0'], sma0: sma } });
    const pane = view.mainPane!;
    const bar = view.range.lastBar - 5;
    const x = view.timeAxis.barToX(bar);
    // The end of slice is exclusive: for bar 100 it takes the closes 91 to 100, ten in all, the
    // last one being the bar's own.
    const average = store.closeData.slice(bar - 9, bar + 1).reduce((sum, price) => sum + price) / 10;
    expect(pane.hitTest(x, pane.priceAxis.valueToY(average))).toEqual({ indicatorKey: 'sma0' });
    expect(pane.hitTest(x, pane.plotRect.bottom - 3)).toBeNull();
    // The same point gives nothing before and the volume after, with no redraw asked for in
    // between: the hit test has to go by the store's present values.
    store.volData[bar] = 100;
    expect(pane.hitTest(x, pane.plotRect.bottom - 3)).toEqual({ mainSeries: Volume });
  });
});

it('every text of the price axis is held to the width that it has there', () => {
  // Set before the chart is made, since the texts checked here are those drawn while it is set up.
  const fillText = vi.spyOn(DrawingCanvas.prototype, 'fillText');
  const { view } = chart();
  const { rect, plotRect } = view.mainPane!;
  const texts = fillText.mock.calls.filter(([, x]) => x >= plotRect.right);
  // Without this the loop below would also pass when no text was found at all.
  expect(texts.length).toBeGreaterThan(2);
  // The fourth argument is the greatest width of the text. A call without it counts as endless and
  // fails. With x at 740 and the edge at 800, the room may be 60 at most.
  for (const [, x, , room = Infinity] of texts) expect(x + room).toBeLessThanOrEqual(rect.right);
});

it('the data box tells the volume of fractional trades as it is', () => {
  const { view, store, drawn } = chart({ hp: { mm: { y: 1 } } });
  // The 1.3 expected below leaves 1 for the bar before these two trades; a format for whole
  // numbers would lose the 0.3.
  for (const volume of [0.1, 0.2]) mergeLiveTick(store, 0, 12, volume);
  view.setChartMode(ChartMode.CHART_MODE_CROSSHAIR);
  view.cursors.updateCursor({ x: view.timeAxis.barToX(store.lastBarIndex), y: 100 });
  // Spying begins only now, so that texts from earlier drawing can't satisfy the check.
  const fillText = vi.spyOn(DrawingCanvas.prototype, 'fillText');
  drawn();
  expect(fillText.mock.calls.map(([text]) => text)).toContain('1.3');
});

describe('the legend shows', () => {
  // A group that is missing or of another kind gives an empty text and no colour, so the test
  // fails at its expectation and not in here. The colour is that of the last entry.
  const shown = (pane: XYChart, name: string) => {
    const legend = pane.layers.map((layer) => layer.legend).find((group) => group?.name === name);
    const entries = legend instanceof LegendGroup ? legend.entries : [];
    return { text: entries.map(({ valueText }) => valueText).join(''), color: entries.at(-1)?.color };
  };

  it('the prices of a candle, in the colour of its direction', () => {
    const { view, store } = chart();
    const [bar, last] = [store.lastBarIndex - 3, store.lastBarIndex];
    // Above the close, which makes the candle a falling one, and large enough to show the
    // separator of thousands.
    store.openData[bar] = 1234.5;
    view.mainPane!.setLegendBar(bar);
    const { text, color } = shown(view.mainPane!, 'l');
    expect(text).toBe(
      `O:1,234.50 H:${store.highData[bar]}.00 L:${store.lowData[bar]}.00 C:${store.closeData[bar]}.00`,
    );
    expect(color).toBe('#e8494d');
    // right of the data there is nothing new to tell
    view.mainPane!.setLegendBar(last + 3);
    expect(shown(view.mainPane!, 'l').text).toBe(text);
  });

  it('where a line goes: from bar to bar under the crosshair, else from price to price', () => {
    const { view, store } = chart();
    view.setChartType(ChartType.CHART_TYPE_LINE);
    const bar = store.lastBarIndex;
    // Each call overwrites the close of the same last bar, so under price-to-price colouring the
    // outcome depends on the calls before it.
    const colorOf = (price: number) => {
      store.closeData[bar] = price;
      view.mainPane!.setLegendBar(bar);
      return shown(view.mainPane!, 'Close').color;
    };
    // 10 lies below the price that the bar had, 12 is a rise, the second 12 keeps the blue, and 11
    // is a fall.
    expect([10, 12, 12, 11].map(colorOf)).toEqual(['#e8494d', '#2974CC', '#2974CC', '#e8494d']);
    store.closeData[bar - 1] = 12;
    view.setChartMode(ChartMode.CHART_MODE_CROSSHAIR);
    // Now each price is held against the 12 of the bar before. The 11 is red though the last price
    // told was 11 too, and a level 12 counts as a rise.
    expect([11, 12, 13].map(colorOf)).toEqual(['#e8494d', '#2974CC', '#2974CC']);
  });
});
