// @vitest-environment jsdom
import { ChartType } from '../ground/enums';
import { mergeLiveTick, prependBars } from '../model/data/bars';
import { defaultSettings } from '../model/settings/default-settings';
import type { SettingObject } from '../model/settings/node';
import { shownPrices } from '../plot/axes/price-labels';
import type { FinanceChart } from './finance-chart';
import { bars, chart, errors, MINUTE } from './test-chart';

const rsi = { ...((defaultSettings['s1'] as SettingObject)['rsi'] as SettingObject) };
/**
 * Three panes of the same indicator, below the prices, with these stored heights.
 */
const withPanes = (heights: string[]): SettingObject => ({
  b: { f: heights },
  s1: { v1: ['rsi0', 'rsi1', 'rsi2'], rsi0: rsi, rsi1: rsi, rsi2: rsi },
});
/**
 * Rounded, since the shares are floating-point numbers.
 */
const shares = (view: FinanceChart) => view.allPanes.map((pane) => Number(pane.heightFraction.toFixed(3)));

afterEach(() => vi.restoreAllMocks());

describe('the panes', () => {
  // Without usable heights each indicator gets one part and the prices two: 1 / (2 + 3) = 0.2 and
  // 0.4. One bad or missing height discards the others too. In the second row the prices get the
  // rest, 1 - 0.6 = 0.4.
  it.each([
    ['no heights', [], [0.4, 0.2, 0.2, 0.2]],
    ['a height for each', ['0.1', '0.2', '0.3'], [0.4, 0.1, 0.2, 0.3]],
    ['a height too few', ['0.1', '0.3'], [0.4, 0.2, 0.2, 0.2]],
    ['a height without end', ['0.2', 'Infinity', '0.3'], [0.4, 0.2, 0.2, 0.2]],
    ['a height that is none', ['0.2', 'NaN', '0.3'], [0.4, 0.2, 0.2, 0.2]],
  ])('share the chart with %s', (_name, heights, expected) => {
    const { view } = chart(withPanes(heights));
    expect(shares(view)).toEqual(expected);
    // The same in every row, because the prices end up with 0.4 each time.
    expect(view.mainPane!.rect.bottom).toBe(152);
    const { rect } = view.panes.at(-1)!;
    expect([rect.bottom, view.timeAxis.rect.top]).toEqual([381, 382]);
  });

  // Unlike the text NaN, which reads as a number and leads to equal shares, x makes the building
  // of the indicator panes fail as a whole. The prices then take all the room.
  it('are left out when a height is no number', () => {
    const { view } = chart(withPanes(['0.2', 'x', '0.3']));
    expect(shares(view)).toEqual([1]);
    expect(errors).toEqual(['error on buildAddIndicators']);
  });

  it('stand without an indicator whose settings are damaged', () => {
    const damaged = { ...rsi, rsi: { p: 'rsi', q: [] } };
    const { view } = chart({
      s1: { u1: ['sma0'], sma0: { w1: 'sma' }, v1: ['rsi0', 'rsi1'], rsi0: damaged, rsi1: rsi },
    });
    // The pane of the damaged indicator keeps its place but has no layers, and the one after it is
    // complete.
    expect(view.panes.map((pane) => pane.layers.length)).toEqual([0, 3]);
    expect(view.mainPane!.mainSeries).not.toBeNull();
  });
});

describe('a live price', () => {
  it('draws the chart again while the last bar is in view', () => {
    const { view, store, frames, drawn } = chart();
    // The time is that of the last bar, so the tick changes this bar and opens none. The answer is
    // how many frames are waiting.
    const tick = () => {
      mergeLiveTick(store, store.timeStamps[store.lastBarIndex], 12, 1);
      view.refitPanes();
      return frames.length;
    };
    expect(tick()).toBe(1);
    drawn();
    // it stands between the last bar of the range and the price axis
    view.range.scrollToBar(view.range.firstBar - 1, false);
    // Scrolling asks for a frame as well, which has to be gone before the next tick is counted.
    drawn();
    expect(tick()).toBe(1);
    view.range.scrollToBar(200, false);
    drawn();
    expect(tick()).toBe(0);
  });

  it('has its box when it is a new high that the scale does not follow', () => {
    const { view, store } = chart();
    const pane = view.mainPane!;
    mergeLiveTick(store, store.timeStamps[store.lastBarIndex], 17.01, 1);
    view.refitPanes();
    store.setBid(17.01);
    // The scale ends at 17, so the price lies just above it and must still be among the labels.
    expect([pane.priceAxis.scaleMax(), shownPrices(pane).map(({ price }) => price)]).toEqual([17, [17.01]]);
  });

  it('takes the view along when it opens a bar, unless the user looks at older ones', () => {
    const { view, store } = chart();
    // One period after the last bar, the tick opens a new one. The view follows if its range
    // reached the bar before: at bar 200 it is far from that and stays.
    const open = () => {
      mergeLiveTick(store, store.timeStamps[store.lastBarIndex] + MINUTE, 12, 1);
      view.onLiveData();
    };
    const firstVisibleBar = view.range.firstBar;
    open();
    expect(view.range.firstBar).toBe(firstVisibleBar + 1);
    view.range.scrollToBar(200, false);
    open();
    expect(view.range.firstBar).toBe(200);
  });
});

describe('an indicator gets the older bars that its newest value needs, and no more:', () => {
  /** The bars in the end, of a page that gives half a day of them at a time. */
  const loaded = (id: string, group: SettingObject = {}) => {
    const template = (defaultSettings['s1'] as SettingObject)[id] as SettingObject;
    const { view, store } = chart({ s1: { u1: ['x0'], x0: { ...template, ...group } } });
    view.scrolling.setHistoryLoader({
      loadMore() {
        // The placeholders before the first real bar have times too, so they are skipped. The new
        // page ends right before that bar.
        const first = store.timeStamps[store.placeholderCount] / MINUTE;
        view.onOlderDataLoaded(prependBars(store, bars(720, first - 720)));
      },
    });
    return store.timeStamps.slice(store.placeholderCount, store.lastBarIndex + 1);
  };

  it('today, the whole of yesterday and some of the day before for pivot points', () => {
    // The store counts in seconds, Date in milliseconds.
    const days = loaded('pp').map((time) => new Date(time * 1000).toDateString());
    expect(new Set(days).size).toBe(3);
  });

  // The chart begins with 500 bars and a page adds 720. A period of 100 needs no page, 200 needs
  // one (500 + 720 = 1220) and 2000 needs four (500 + 2880 = 3380).
  it.each([
    [100, 500],
    [200, 1220],
    [2000, 3380],
  ])('an average of %i bars has %i', (period, count) => {
    const line = { i1: { y: '#000000' }, j1: { y: 1 }, k1: { y: 0 }, p1: { y: 0 } };
    expect(loaded('ema', { ema: { ...line, a2: { y: period } } })).toHaveLength(count);
  });
});

// The index of the first visible bar moves by what was put before it, so its time is compared and
// not its index.
it('older bars leave the view where it is', () => {
  const { view, store } = chart();
  view.range.scrollToBar(200, false);
  const time = store.timeStamps[view.range.firstBar];
  view.onOlderDataLoaded(prependBars(store, bars(50, 50)));
  expect(store.timeStamps[view.range.firstBar]).toBe(time);
});

// The storage holds text and the settings hold numbers, and both must know of each change. The
// first key was written when the chart got its data.
it('the host finds what the user changed', () => {
  const { view, settings, storage } = chart();
  view.setChartType(ChartType.CHART_TYPE_AREA);
  view.range.zoom(2);
  view.mainPane!.priceAxis.setVerticalZoom(0.5);
  expect(['b.c', 'b.d', 'b.e', 'g.j.u4'].map((key) => storage.getObj(key))).toEqual(['1', '3', '53', '0.5']);
  expect([settings.getNode('b.d'), settings.getNode('b.e'), settings.getNode('g.j.u4')]).toEqual([
    3, 53, 0.5,
  ]);
  view.requestRebuild();
  // The rebuild makes a new price axis, which can have the zoom only from the settings.
  expect(view.mainPane!.priceAxis.verticalZoom).toBe(0.5);
});

it('a chart of single prices shows its lines instead of bars', () => {
  const { view } = chart({ g: { t6: { s9: { y: 1 } } } }, -1);
  expect(view.mainPane!.mainSeries).toBeNull();
  expect(view.mainPane!.layers.map((layer) => layer.legend?.name)).toEqual(['Bid', 'Ask']);
});

it('an additional instrument gets settings and a scale of its own', () => {
  const { view, settings, storage, drawn } = chart({ b: { d7: ['BRK=B'] } });
  expect(settings.getNode('c7.g7.BRK=B.h7.j7')).toBe('BRK=B');
  expect(JSON.parse(storage.getObj('c7.g7.BRK=B')!)).toEqual(settings.getNode('c7.g7.BRK=B'));
  // The added instrument is on axis 1, while the layers of the main one share axis 0.
  expect(view.mainPane!.layers.map((layer) => [layer.legend?.name, layer.getAxisIndex()])).toEqual([
    ['VOL', 0],
    ['BRK=B(1)', 1],
    ['l', 0],
  ]);
  view.picture.invalidate();
  drawn();
  expect(errors).toEqual([]);
});

// The first fit waits for a timer, so a size that the element gets in the meantime still counts.
it('takes the size that its element gets right after it was made', async () => {
  const { view } = chart();
  vi.spyOn(view.element, 'clientWidth', 'get').mockReturnValue(390);
  vi.spyOn(view.element, 'clientHeight', 'get').mockReturnValue(600);
  await vi.waitFor(() => expect([view.canvas.width, view.canvas.height]).toEqual([390, 600]));
});

it('no size is no reason to fail', () => {
  const { view } = chart();
  // 20 is the fixed answer for a missing width or height. The canvas is not touched and keeps its
  // 640 pixels.
  expect([view.resize(0, 400), view.resize(640, 0)]).toEqual([20, 20]);
  expect(view.canvas.width).toBe(640);
});

it('the crosshair stays in sight when the phone is turned', () => {
  const { view } = chart();
  // This point lies outside the chart of 300 by 200 that follows, so the resize has to bring it
  // back.
  view.cursors.updateCursor({ x: 500, y: 300 });
  view.resize(300, 200);
  const { x, y } = view.cursors.point;
  expect(view.mainPane!.plotRect.contains(x, y)).toBe(true);
});

it('what fails to draw costs no more than itself', () => {
  const { view, drawn } = chart();
  const [first, ...others] = view.mainPane!.layers;
  vi.spyOn(first, 'draw').mockImplementation(() => {
    throw new Error('damaged');
  });
  const draws = others.map((layer) => vi.spyOn(layer, 'draw'));
  view.picture.invalidate();
  drawn();
  expect(errors).toEqual(['onDraw']);
  // Without other layers the loop below would check nothing.
  expect(draws.length).toBeGreaterThan(0);
  for (const draw of draws) expect(draw).toHaveBeenCalledOnce();
  view.picture.invalidate();
  // The first layer still throws, and the next frame has to survive that too.
  expect(drawn).not.toThrow();
});
