import { scaleConstants } from '../../ground/draw/constants';
import { fillStore, mergeLiveTick, prependBars } from '../data/bars';
import { HLOCDataSource } from '../data/price-store';
import { fromWidth } from './segment-width';
import { VisibleRange, type RangeView } from './visible-range';

const times = (count: number, first = 0) => Array.from({ length: count }, (_, i) => (first + i) * 60);
const bars = (time: number[]) => ({ time, open: time, high: time, low: time, close: time });

function chart({ bars: count = 1000, width = 1080, ratio = 3, visible = 60 }) {
  scaleConstants(ratio);
  // The clock stands at 0, so a store without bars gets the same placeholder times on every run.
  const store = new HLOCDataSource(1, 5, 0.1, console, () => 0);
  fillStore(store, bars(times(count, 5000)), false);
  const calls: string[] = [];
  const view: RangeView = {
    store,
    canvasWidth: width,
    ensurePlaceholders: (placeholders) => store.setPlaceholderCount(placeholders),
    invalidate: () => undefined,
    onVisibleBars: () => undefined,
    onZoomed: () => calls.push('zoomed'),
    onStartInView: () => calls.push('start in view'),
    onStartReached: () => calls.push('start reached'),
    onPositionsShifted: () => undefined,
    stopMomentum: () => calls.push('stop'),
    animateScroll: (from, to) => calls.push(`animate ${from} ${to}`),
  };
  const range = new VisibleRange(view);
  const requested = range.setVisibleBarCount(visible);
  range.updateScrollRange();
  // Read the last index only now: `setVisibleBarCount` has changed the placeholders, by default
  // from 100 to 55, and every index moved along.
  range.scrollToBar(store.lastBarIndex + 1 - requested, false);
  calls.length = 0;
  const firstTime = () => store.timeStamps[range.firstBar];
  return { range, store, calls, firstTime };
}

afterEach(() => scaleConstants(1));

it.each([
  [0, 1],
  [1.5, 1],
  [21.5, 20],
  [21.6, 23],
  [500, 32],
])('a bar %f px wide is drawn in a segment of %i px', (width, segment) => {
  expect(fromWidth(width).segment).toBe(segment);
});

describe('the visible range', () => {
  it('leaves room for the price axis and shows the newest bars', () => {
    const { range, store } = chart({});
    expect([range.step?.segment, range.requestedCount, range.hiddenCount]).toEqual([18, 60, 11]);
    expect(store.placeholderCount).toBe(55);
    expect(range.lastBar).toBe(store.lastBarIndex);
  });

  // Placeholders in front change by as many as the count, so an unchanged `firstBar` keeps the
  // newest bar last: from 60 to 54 bars, both `lastBarIndex` and `lastBar` go from 1054 to 1048.
  it('zooms around the newest bars, step by step to both ends', () => {
    const { range, store, calls } = chart({});
    for (let i = 0; i < 20; i++) {
      range.zoom(2);
      expect(range.lastBar).toBe(store.lastBarIndex);
    }
    expect(range.step?.segment).toBe(32);
    // Segment 18 is step 7 and the widest is 13; the other 14 calls change no count and report
    // nothing.
    expect(calls.filter((call) => call === 'zoomed')).toHaveLength(6);
    for (let i = 0; i < 20; i++) range.zoom(0.5);
    expect([range.step?.segment, range.count]).toEqual([1, 1080]);
  });

  // At 1171 pixels a bar isn't a whole number of pixels wide. Bar 2000 of 586 across lies at
  // 3996.59, rounded to 3997, which must still lead back to bar 2000.
  it.each([
    [1080, 1080],
    [1171, 586],
    [1171, 60],
  ])('stays on its bars when nothing changed (%i px, %i bars)', (width, visible) => {
    const { range } = chart({ bars: 5000, width, visible });
    for (const bar of [2000, 2029, 3001, 3333]) {
      range.scrollToBar(bar, false);
      for (let i = 0; i < 5; i++) range.updateScrollRange();
      expect(range.firstBar).toBe(bar);
    }
  });

  it('goes along with a new bar by exactly one', () => {
    const { range, store } = chart({});
    const { firstBar } = range;
    mergeLiveTick(store, 1e7, 1, 1);
    range.followNewBar();
    range.updateScrollRange();
    expect(range.firstBar).toBe(firstBar + 1);
    expect(range.lastBar).toBe(store.lastBarIndex);
  });

  it('ends with the last few bars at the left edge', () => {
    const { range, store } = chart({});
    range.scrollTo(1e9, false);
    // The newest bar is 1054 and 11 are hidden, so the range stops at bar 1040 and four bars stay
    // in view.
    expect(range.firstBar + range.hiddenCount).toBe(store.lastBarIndex - 3);
  });

  it('ends a glide to newer bars with the newest at the right edge', () => {
    const { range, store, calls } = chart({});
    range.scrollToBar(store.lastBarIndex - 70, false);
    range.scrollTo(range.position + 400, true);
    expect(range.lastBar).toBe(store.lastBarIndex);
    expect(calls).toEqual(['stop']);
  });

  it('asks for older bars while empty space is in view, and keeps its place when they come', () => {
    const { range, store, calls, firstTime } = chart({});
    // Bar 43 plus 11 hidden plus 1 is 55, the first real bar, so nothing is asked for yet; one bar
    // further left is.
    range.scrollToBar(store.placeholderCount - range.hiddenCount - 1, false);
    expect(calls).toEqual([]);
    range.scrollToBar(range.firstBar - 1, false);
    expect(calls).toEqual(['start in view']);

    const before = firstTime();
    // Indexes grow by the 500 bars put in front, so `firstBar` must grow too before the range is
    // updated.
    range.firstBar += prependBars(store, bars(times(500, 4500)));
    range.updateScrollRange();
    expect(firstTime()).toBe(before);
    range.scrollTo(0, true);
    expect(calls).toEqual(['start in view', 'start in view', 'start reached']);
  });

  it('survives a chart without a bar', () => {
    const { range, store } = chart({ bars: 0 });
    // The 110 placeholder slots alone are enough for the 60 requested bars.
    expect(range.count).toBe(60);
    mergeLiveTick(store, 60, 1, 1);
    range.updateScrollRange();
    expect([range.firstBar, range.position].every(Number.isFinite)).toBe(true);
  });
});
