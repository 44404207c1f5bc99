/*
 * Checks the conversions between values and rows and between bars and columns, then the rounding
 * and writing of prices. The price axis gets a stubbed value range whose limits a test can move
 * between calls to `autoScale`. The time axis runs on a real store and a real `VisibleRange`, set
 * up once and only read by its tests. Expected numbers follow from the rectangles given to the
 * axes.
 */
import { priceFormat } from '../../ground/format/price-format';
import { fillStore } from '../data/bars';
import { HLOCDataSource } from '../data/price-store';
import { VisibleRange, type RangeView } from '../range/visible-range';
import { PriceAxis } from './price-axis';
import { niceStep, roundToTick } from './steps';
import { TimeAxis } from './time-axis';

describe('a price axis', () => {
  // `show` reassigns the parameters that `visibleValues` closes over, so new limits reach the
  // scale only at the next `autoScale`.
  const axis = (bottom: number, top: number) => {
    const range = { maxAxisSide: 0, visibleValues: () => ({ top, bottom }) };
    const made = new PriceAxis(range, () => undefined);
    made.rect.setSize(0, 10, 60, 100);
    made.autoScale(false);
    return { made, show: (low: number, high: number) => ([bottom, top] = [low, high]) };
  };

  it('spreads the values in view over its height, or over a part of it', () => {
    const { made } = axis(100, 110);
    expect([110, 105, 100].map((value) => made.valueToY(value))).toEqual([10, 60, 110]);
    // The span of 10 becomes 10 / 0.5 = 20, so a margin of 5 goes on each side and the middle
    // value keeps its row.
    made.setVerticalZoom(0.5);
    expect([made.scaleMax(), made.scaleMin(), made.valueToY(105)]).toEqual([115, 95, 60]);
    expect(made.yToValue(60)).toBe(105);
    expect(made.valueToY(NaN)).toBeNaN();
  });

  // At 10 rows a unit, 110.1 lies one row from the fitted 110, within `DrawUtils.GAP`; 110.3 lies
  // three rows away and refits.
  it('stays while a live price moves its extreme by next to nothing', () => {
    const { made, show } = axis(100, 110);
    made.autoScale(true);
    show(100, 110.1);
    made.autoScale(true);
    expect(made.scaleMax()).toBe(110);
    show(100, 110.3);
    made.autoScale(true);
    expect(made.scaleMax()).toBe(110.3);
  });

  // Each new top lies about 10 rows above the last fitted one, as the scale shrinks along with the
  // growing range.
  it('follows a price that rises by equal steps', () => {
    const { made, show } = axis(100, 200);
    for (const top of [210, 221, 233]) {
      show(100, top);
      made.autoScale(true);
      expect(made.scaleMax()).toBe(top);
    }
  });

  it('keeps a fixed range whatever is in view', () => {
    const { made, show } = axis(20, 80);
    made.setFixedRange(100);
    show(0, 500);
    made.autoScale(false);
    expect([made.scaleMin(), made.scaleMax()]).toEqual([0, 100]);
  });

  // Only the sign of the movement counts, 0.05 a step, so 20 steps down from 1 reach the lower
  // limit.
  it('zooms between a hundredth and the whole', () => {
    const { made } = axis(0, 1);
    made.stepVerticalZoom(-1);
    expect(made.verticalZoom).toBe(1);
    for (let i = 0; i < 30; i++) made.stepVerticalZoom(3);
    expect(made.verticalZoom).toBe(0.01);
  });
});

describe('a time axis', () => {
  const store = new HLOCDataSource(1, 5, 0.1, console);
  const time = Array.from({ length: 500 }, (_, i) => i * 60);
  fillStore(store, { time, open: time, high: time, low: time, close: time }, false);
  const view: RangeView = {
    store,
    canvasWidth: 640,
    // The one callback with an effect: the range can have the store make room beside the data.
    ensurePlaceholders: (count) => store.setPlaceholderCount(count),
    invalidate: () => undefined,
    onVisibleBars: () => undefined,
    onZoomed: () => undefined,
    onStartInView: () => undefined,
    onStartReached: () => undefined,
    onPositionsShifted: () => undefined,
    stopMomentum: () => undefined,
    animateScroll: () => undefined,
  };
  const range = new VisibleRange(view);
  const axis = new TimeAxis(range, { store });
  axis.rect.setEdges(0, 400, 574, 418);
  range.setVisibleBarCount(64);
  range.updateScrollRange();
  range.scrollToBar(200, false);

  // The last bar's offset is `count - 1`, so its column is the right edge, 574, less the margin
  // and the shift. One column further left already belongs to the bar before.
  it('puts the last bar at the right margin, and finds each bar again', () => {
    expect(axis.barToX(range.lastBar)).toBe(559);
    for (const bar of [range.firstBar, range.firstBar + 30, range.lastBar]) {
      expect(axis.xToBar(axis.barToX(bar))).toBe(bar);
      expect(axis.xToBar(axis.barToX(bar) - 1)).toBe(bar - 1);
      expect(axis.barUnderX(axis.barToX(bar) - 3)).toBe(bar);
    }
  });

  // Offset `count` is the slot right of the last bar, which clipping lets through.
  it('knows no column for bars out of view', () => {
    const columns = [-1, 0, range.count, range.count + 1].map((offset) =>
      axis.barToX(range.firstBar + offset, true),
    );
    expect(columns.map(Number.isNaN)).toEqual([true, false, false, true]);
  });

  it('finds bars by time', () => {
    // Looked up, not assumed to be 10, because placeholders in front move the index.
    const at = store.timeStamps.indexOf(600);
    expect([600, 601, 659].map((second) => axis.barAtOrBeforeTime(second))).toEqual([at, at, at]);
    expect([600, 601].map((second) => axis.barAtOrAfterTime(second))).toEqual([at, at + 1]);
    expect([axis.barAtOrBeforeTime(-1e9), axis.barAtOrAfterTime(1e9)]).toEqual([-1, store.length]);
  });
});

// 0.005 / 10 is 5 times 10^-4, so the factor is 5. A falling range gives a negative step, and a
// count below 1 the whole distance.
it.each([
  [1.1, 1.105, 10, 0.0005],
  [1, 0, 5, -0.2],
  [3, 5, 0, 2],
])('steps from %d to %d in some %i parts', (start, end, count, step) => {
  expect(niceStep(start, end, count)).toBeCloseTo(step, 10);
});

// 10.3 is 41.2 ticks of 0.25, rounded to 41; a half, as in 1234.5, goes up.
it.each([
  [1.123456, 0.00001, 1.12346],
  [1234.4, 1, 1234],
  [1234.5, 1, 1235],
  [10.3, 0.25, 10.25],
])('%d on a grid of %d is %d', (price, tickSize, rounded) => {
  expect(roundToTick(price, tickSize)).toBe(rounded);
});

it('writes prices in groups, and no negative zero', () => {
  expect([1234567.891, -0.004, -1.5, NaN].map(priceFormat(2))).toEqual([
    '1,234,567.89',
    '0.00',
    '-1.50',
    'NaN',
  ]);
  expect([1234.5678, -1234.5678].map(priceFormat(4))).toEqual(['1,234.5678', '-1,234.5678']);
  expect(priceFormat(0)(1234.5)).toBe('1,235');
});
