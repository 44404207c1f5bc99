// @vitest-environment jsdom
import { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { ChartDrawMode, ChartMode } from '../../ground/enums';
import { mergeLiveTick, prependBars } from '../../model/data/bars';
import { drawingHandles } from '../../host/handle/drawings';
import { defaultSettings } from '../../model/settings/default-settings';
import type { SettingObject } from '../../model/settings/node';
import { scriptsAtHand } from '../../page/scripts-at-hand';
import { TOOLS } from '../../plot/drawings/ta-factory';
import { readExtension } from '../../plot/drawings/tools/lines';
import { TAMode } from '../../plot/drawings/ta-mode';
import { bars, chart as makeChart, errors, MINUTE } from '../test-chart';
import { pointers, type Point } from '../test-pointers';
import * as tools from './main';

type ModeName = keyof typeof ChartDrawMode;

const momentum = (defaultSettings['s1'] as SettingObject)['mtm'] as SettingObject;
const ZIGZAG: Point[] = [
  [100, 200],
  [160, 110],
  [220, 170],
  [280, 60],
  [340, 170],
  [400, 110],
  [460, 200],
];

/** The prices above an indicator's pane, with these drawings stored for them. */
function chart(u1: SettingObject = {}, scripts = scriptsAtHand, period = 1) {
  const own = { b: { q3: 'a=b', f: ['0.3'] }, s1: { v1: ['mtm0'], mtm0: momentum }, k2: { 'a=b': { u1 } } };
  const made = makeChart(own, period, scripts);
  const { view, settings, drawn } = made;
  document.body.replaceChildren(view.element);
  const { mouse, touch, drag } = pointers(view);
  const click = (point: Point, button = 0) => {
    for (const type of ['mousemove', 'mousedown', 'mouseup']) mouse(type, point, { button });
  };
  const begin = (mode: ModeName) => {
    view.setChartMode(ChartMode.CHART_MODE_DRAW);
    view.setDrawMode(ChartDrawMode[mode]);
  };
  const objects = () => view.allPanes.flatMap(({ drawings }) => drawings?.objects ?? []);
  return {
    ...{ ...made, mouse, touch, drag, click, begin, objects },
    stored: (pane = 'u1') => settings.getObject(`k2.a=b.${pane}`) as Record<string, SettingObject>,
    key: (key: string, on: Element = document.body) =>
      on.dispatchEvent(new KeyboardEvent('keyup', { key, bubbles: true, composed: true })),
    move(from: Point, to: Point) {
      drag(from, to);
      mouse('mouseup', to);
    },
    /** With as many of the points as the tool takes. */
    draw(mode: ModeName, points: readonly Point[] = ZIGZAG) {
      begin(mode);
      for (const point of points) if (view.mode === ChartMode.CHART_MODE_DRAW) click(point);
      return objects().at(-1)!;
    },
    /** Where the visible anchors of a drawing are. */
    places: (index = 0) =>
      objects()
        [index].anchors.filter(({ hidden }) => !hidden)
        .map(({ point }): Point => [Math.round(point.x), Math.round(point.y)]),
    written() {
      const fillText = vi.spyOn(DrawingCanvas.prototype, 'fillText').mockClear();
      view.picture.invalidate();
      drawn();
      return fillText.mock.calls.map(([text]) => text);
    },
  };
}

/** Between bars that are counted as `bars` does: the newest is 599. */
const storedLine = (from: number, to: number, more: SettingObject = {}): SettingObject => ({
  w: 'h3',
  e3: [
    { f3: from * MINUTE, g3: 11 },
    { f3: to * MINUTE, g3: 15 },
  ],
  ...more,
});

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const modes = TOOLS.flatMap(({ modes, name }) =>
  Object.keys(modes).map((mode) => [`CHART_DRAW_${mode}` as ModeName, name] as const),
);

it('has a tool for every mode but the first', () => {
  expect(new Set(modes.map(([mode]) => ChartDrawMode[mode])).size).toBe(ChartDrawMode.CHART_DRAW_DATE_RANGE);
});

describe.each([
  ['rightwards', ZIGZAG],
  ['leftwards', ZIGZAG.toReversed()],
])('drawn %s', (_, points) => {
  it.each(modes)('%s outlasts older bars unchanged, and goes with the Delete key', (mode, name) => {
    const { view, store, storage, click, draw, drawn, key, objects, stored } = chart();
    const { id } = draw(mode, points);
    view.closePreferences();
    drawn();
    expect([objects()[0].name, objects()[0].mode, view.mode]).toEqual([
      name,
      TAMode.SELECTED,
      ChartMode.CHART_MODE_RESIZE,
    ]);
    const saved = storage.getObj(`k2.a=b.u1.${id}`)!;
    expect(JSON.parse(saved)).toEqual(stored()[id]);

    view.onOlderDataLoaded(prependBars(store, bars(30, 70)));
    drawn();
    click(points[0]);
    const [before, after] = [JSON.parse(saved).e3, stored()[id]['e3']] as { f3: number; g3: number }[][];
    // a press on an anchor sets its price anew
    expect(after).toEqual(before.map((anchor) => ({ ...anchor, g3: expect.closeTo(anchor.g3, 6) })));
    key('Delete');
    expect([stored(), storage.getObj(`k2.a=b.u1.${id}`), errors]).toEqual([{}, null, []]);
  });
});

it('goes alone with the Delete key, before the indicator that was clicked earlier', () => {
  const { view, draw, drawn, click, key, objects } = chart();
  draw('CHART_DRAW_LINE');
  view.closePreferences();
  drawn();
  click([300, view.panes[0].plotRect.top + 20]);
  click(ZIGZAG[0]);
  const left = () => [objects().length, view.panes.length];
  expect(left()).toEqual([1, 1]);
  key('Delete');
  expect(left()).toEqual([0, 1]);
  key('Delete');
  expect(left()).toEqual([0, 0]);
});

it.each<[ModeName, hit: Point, miss: Point]>([
  ['CHART_DRAW_LINE', [130, 155], [190, 65]],
  ['CHART_DRAW_RAY', [190, 65], [70, 245]],
  ['CHART_DRAW_HLINE', [560, 203], [560, 210]],
  ['CHART_DRAW_VLINE', [100, 20], [115, 20]],
  ['CHART_DRAW_CHANNEL', [130, 215], [130, 185]],
  ['CHART_DRAW_PITCHFORK', [310, 110], [250, 75]],
  ['CHART_DRAW_FIB_RETR', [110, 155], [180, 155]],
  ['CHART_DRAW_FIB_CIRC', [100, 92], [100, 254]],
  ['CHART_DRAW_FIB_FAN', [400, 200], [400, 240]],
  ['CHART_DRAW_FIB_TIME_ZONES', [280, 20], [340, 20]],
  ['CHART_DRAW_FIB_CHANNEL', [130, 215], [200, 50]],
  ['CHART_DRAW_ARROW_RIGHT', [116, 205], [84, 205]],
  ['CHART_DRAW_PRICE_LABEL', [101, 182], [101, 218]],
  ['CHART_DRAW_FORECAST', [142, 174], [130, 155]],
  ['CHART_DRAW_PRICE_RANGE', [115, 110], [100, 155]],
  ['CHART_DRAW_DATE_RANGE', [115, 155], [130, 110]],
  ['CHART_DRAW_TRIANGLE', [160, 185], [160, 160]],
  ['CHART_DRAW_ELLIPSE', [61, 109], [130, 155]],
  ['CHART_DRAW_ARC', [199, 201], [61, 109]],
  ['CHART_DRAW_WAVE_CORRECTION_MINOR', [250, 115], [160, 160]],
  ['CHART_DRAW_HEAD_AND_SHOULDERS', [280, 140], [220, 110]],
])('%s is hit at %o and not at %o', (mode, hit, miss) => {
  const { draw, drawn, key, mouse } = chart();
  const drawing = draw(mode);
  key('Escape');
  drawn();
  const modeAt = (point: Point) => (mouse('mousemove', point), drawing.mode);
  expect([modeAt(hit), modeAt(miss)]).toEqual([TAMode.HOVER, TAMode.IDLE]);
});

describe('stored drawings', () => {
  it('load without the damaged ones, and one that fails to draw takes no other along', () => {
    const { objects, written, click } = chart({
      a: { w: 'h3' },
      b: { ...storedLine(560, 570), w: 'i6', j6: { y: 'Sideways' } },
      c: storedLine(560, 570, { e3: [{ f3: 1 }, {}] }),
      d: storedLine(560, 570, { r7: { y: 'yes' } }),
      h34: { ...storedLine(560, 570), w: 'i3', y2: { y: '<[U8364]> <b>' } },
    });
    expect(objects().map(({ id, name }) => `${id} ${name}`)).toEqual(['d ta_line', 'h34 ta_h_line']);
    expect(written()).toContain('€ <b>');
    click([300, objects()[1].anchors[0].getY()]);
    expect(objects()[1].mode).toBe(TAMode.SELECTED);
    expect(errors[0]).toMatch(/^TAlayer: d: /);
  });

  it('come also when their tools were refused at first', async () => {
    const answers = [null, tools];
    const drawings = {
      exports: null as typeof tools | null,
      load: () => Promise.resolve((drawings.exports = answers.shift() ?? null)),
    };
    const { objects } = chart({ h30: storedLine(560, 570) }, { ...scriptsAtHand, drawings });
    await vi.advanceTimersByTimeAsync(60_000);
    expect(objects()).toHaveLength(1);
  });

  it('keep a time before the loaded bars, and their slope', () => {
    const { objects, stored } = chart({ h30: storedLine(10, 570) });
    const [line] = objects();
    expect(line.anchors[1].getBar() - line.anchors[0].getBar()).toBe(560);
    line.onPreferenceChanged('', 'i1', '#ff0000');
    expect(stored()['h30']['e3']).toEqual([
      { f3: 10 * MINUTE, m7: 0, n7: 1, g3: 11 },
      { f3: 570 * MINUTE, m7: 560, n7: 1, g3: 15 },
    ]);
  });

  it('keep their place beyond the newest bar when the market opens again after a weekend', () => {
    const { objects, store, view } = chart({ h30: storedLine(590, 605) });
    const bars = () => objects()[0].anchors.map((anchor) => anchor.getBar() - store.lastBarIndex);
    expect(bars()).toEqual([-9, 6]);
    mergeLiveTick(store, 3000 * MINUTE, 12, 1);
    view.onLiveData();
    view.requestRebuild();
    expect(bars()).toEqual([-10, 5]);
  });

  it.each([601, 603, 3000])('keep their slope when the next bar has come unseen, at minute %d', (next) => {
    const { objects, store, view } = chart({ h30: storedLine(590, 605) });
    const length = () => objects()[0].anchors[1].getBar() - objects()[0].anchors[0].getBar();
    objects()[0].save();
    for (let i = 0; i < 10; i++) mergeLiveTick(store, (next + i) * MINUTE, 12, 1);
    view.requestRebuild();
    expect(length()).toBe(15);
  });

  it('keep their slope when the chart is zoomed in, and then built anew', () => {
    const { objects, view } = chart({ h30: storedLine(590, 625) });
    const length = () => objects()[0].anchors[1].getBar() - objects()[0].anchors[0].getBar();
    for (let i = 0; i < 6; i++) view.range.zoom(2);
    view.requestRebuild();
    expect(length()).toBe(35);
  });

  it('keep the minutes at which they were drawn while they are changed on longer bars', () => {
    const day = 1440 * MINUTE;
    const drawn = [590 * day + 37 * MINUTE, 605 * day + 11 * MINUTE].map((f3) => ({ f3, g3: 12 }));
    const { objects, store, stored, view } = chart({ h30: { w: 'h3', e3: drawn } }, scriptsAtHand, 1440);
    store.timeStamps.forEach((time, i, times) => (times[i] = time * 1440));
    store.fillPlaceholderTimes();
    view.requestRebuild();
    mergeLiveTick(store, 600 * day, 12, 1);
    view.onLiveData();
    objects()[0].onPreferenceChanged('', 'i1', '#ff0000');
    expect(stored()['h30']['e3']).toMatchObject(drawn);
  });

  it.each<[SettingObject, boolean[]]>([
    [{}, [true, true]],
    [{ r7: {} }, [false, true]],
    [{ m2: { y: 0 }, s7: { y: 1 } }, [false, true]],
    [{ r7: { y: 0 }, s7: {} }, [false, false]],
  ])('go on beyond their ends as %j tells', (more, extension) => {
    const { objects, settings } = chart({ h30: storedLine(560, 570) });
    for (const key of ['m2', 'r7', 's7']) settings.putAtPath(`k2.a=b.u1.h30.${key}`, more[key] ?? null);
    settings.clearCache();
    expect(readExtension(objects()[0].node)).toEqual(extension);
  });

  it('are not overwritten by a new one, which begins with what was made the default', () => {
    const { draw, objects, storage, stored } = chart({ h31: storedLine(560, 570, { i1: { y: '#123456' } }) });
    objects()[0].onPreferenceChanged('', 'o2', true);
    expect(draw('CHART_DRAW_LINE').id).toBe('h32');
    expect(stored()['h32']['i1']).toMatchObject({ y: '#123456' });
    expect(JSON.parse(storage.getObj('k2.h3')!)).not.toHaveProperty('e3');
  });
});

describe('placing', () => {
  type Made = ReturnType<typeof chart>;
  it.each<[string, (made: Made) => void]>([
    ['Escape', ({ key }) => key('Escape')],
    ['a right click', ({ click }) => click([100, 100], 2)],
    ['a rebuild', ({ view }) => view.requestRebuild()],
  ])('leaves nothing behind after %s, in the first press or later', (_, interrupt) => {
    for (const placed of [0, 2]) {
      const made = chart();
      made.draw('CHART_DRAW_TRIANGLE', ZIGZAG.slice(0, placed));
      made.drag([100, 100]);
      interrupt(made);
      made.mouse('mouseup', [100, 100]);
      expect([made.objects(), made.stored(), made.view.mode]).toEqual([[], {}, ChartMode.CHART_MODE_NORMAL]);
    }
  });

  it.each<Point>([
    [300, 395],
    [620, 50],
  ])('begins in sight also with a press on an axis, at %j, %j', (...press) => {
    const { draw, view } = chart();
    const [{ point }] = draw('CHART_DRAW_ARROW_UP', [press]).anchors;
    expect(view.mainPane!.plotRect.contains(point.x, point.y)).toBe(true);
  });

  it('leaves no buttons where the drawing was before the phone was turned', () => {
    const { begin, touch, view } = chart();
    begin('CHART_DRAW_HLINE');
    touch('touchstart', { 7: [600, 200] });
    touch('touchend', {}, { 7: [600, 200] });
    const buttons = () => document.querySelectorAll('.ta-touch-controls').length;
    expect(buttons()).toBe(1);
    view.resize(400, 640);
    vi.advanceTimersByTime(0);
    expect(buttons()).toBe(0);
  });

  it('ends with the bin beside its first anchor', () => {
    const { begin, objects, touch, view } = chart();
    begin('CHART_DRAW_LINE');
    touch('touchstart', { 7: [100, 200] });
    touch('touchend', {}, { 7: [100, 200] });
    document.querySelector("[aria-label='Remove']")!.dispatchEvent(new MouseEvent('mousedown'));
    expect([objects(), view.mode]).toEqual([[], ChartMode.CHART_MODE_NORMAL]);
  });

  it('without a tool for it leaves the chart to be scrolled', () => {
    const { begin, move, view } = chart();
    const { position } = view.range;
    begin('CHART_DRAW_SEGMENT');
    move([100, 100], [200, 100]);
    expect([view.range.position < position, view.mode]).toEqual([true, ChartMode.CHART_MODE_NORMAL]);
  });

  it('goes on after an Escape that was for a form', () => {
    const { view, draw, key } = chart();
    draw('CHART_DRAW_LINE', [[100, 100]]);
    key('Escape', document.body.appendChild(document.createElement('input')));
    expect(view.mainPane?.drawings?.placingObject).not.toBeNull();
  });

  it('takes no notice of a second finger', () => {
    const { begin, objects, places, touch } = chart();
    begin('CHART_DRAW_LINE');
    touch('touchstart', { 7: [100, 200] });
    touch('touchstart', { 7: [100, 200], 8: [300, 50] }, { 8: [300, 50] });
    touch('touchend', { 7: [100, 200] }, { 8: [300, 50] });
    touch('touchend', {}, { 7: [100, 200] });
    touch('touchstart', { 9: [160, 110] });
    touch('touchend', {}, { 9: [160, 110] });
    expect(objects().map(({ mode }) => mode)).toEqual([TAMode.SELECTED]);
    expect(places().map(([, y]) => y)).toEqual([200, 110]);
  });

  it('goes on with the next finger when the system took the first one', () => {
    const { begin, objects, places, touch, view } = chart();
    begin('CHART_DRAW_HLINE');
    touch('touchstart', { 7: [100, 200] });
    touch('touchcancel', {}, { 7: [100, 200] });
    expect([objects()[0].mode, view.mode]).toEqual([TAMode.DRAWING, ChartMode.CHART_MODE_DRAW]);
    touch('touchstart', { 8: [300, 120] });
    touch('touchend', {}, { 8: [300, 120] });
    expect([objects().length, places()[0][1], view.mode]).toEqual([1, 120, ChartMode.CHART_MODE_RESIZE]);
  });

  it('waits for tools that are late, and ends when they are refused', async () => {
    let answer: (exports: typeof tools | null) => void = () => undefined;
    const drawings = {
      exports: null as typeof tools | null,
      load: vi.fn(async () => (drawings.exports = await new Promise((resolve) => (answer = resolve)))),
    };
    const { view, draw, objects, places } = chart({}, { ...scriptsAtHand, drawings });
    expect(drawings.load).not.toHaveBeenCalled();
    for (const exports of [null, tools]) {
      draw('CHART_DRAW_LINE');
      answer(exports);
      await vi.waitFor(() => expect(view.mode).not.toBe(ChartMode.CHART_MODE_DRAW));
    }
    expect(objects()).toHaveLength(1);
    expect(places().map(([, y]) => y)).toEqual([200, 110]);
  });
});

describe('dragging', () => {
  it('stretches the prices on their axis, whatever is drawn at that height', () => {
    const { draw, key, move, places, view } = chart();
    draw('CHART_DRAW_HLINE');
    key('Escape');
    const before = places();
    move([620, 200], [620, 220]);
    expect(view.mainPane!.priceAxis.verticalZoom).toBeLessThan(1);
    move([300, 390], [320, 390]);
    expect(places()[0][0]).not.toBe(before[0][0]);
  });

  it('moves a body by whole bars, also when it ends over another pane', () => {
    const { draw, move, objects, places, stored, view } = chart();
    draw('CHART_DRAW_LINE');
    const [before, saved] = [places(), JSON.stringify(stored())];
    const step = view.timeAxis.segmentWidth.segment;
    move([130, 155], [130 + 3 * step, 330]);
    expect(places()).toEqual(before.map(([x, y]) => [x + 3 * step, y + 175]));
    expect(JSON.stringify(stored())).not.toBe(saved);
    expect(objects()[0].anchors[0].mode).toBe(TAMode.SELECTED);
  });

  it('goes back when the system takes the finger', () => {
    const { draw, objects, places, stored, touch } = chart();
    draw('CHART_DRAW_CHANNEL');
    const before = [places(), JSON.stringify(stored())];
    for (const from of [places()[0], [130, 155] as Point]) {
      touch('touchstart', { 1: from });
      touch('touchmove', { 1: [300, 90] });
      touch('touchcancel', {}, { 1: [300, 90] });
      expect([places(), JSON.stringify(stored())]).toEqual(before);
    }
    expect(objects()[0].anchors[0].mode).toBe(TAMode.SELECTED);
  });

  it('leaves a pinch beside the drawings to the chart', () => {
    const { draw, touch, view } = chart();
    draw('CHART_DRAW_LINE');
    const { count } = view.range;
    touch('touchstart', { 1: [300, 250], 2: [320, 250] });
    touch('touchmove', { 1: [250, 250], 2: [400, 250] });
    touch('touchend', {}, { 1: [250, 250], 2: [400, 250] });
    expect(view.range.count).toBeLessThan(count);
  });

  it('moves two drawings with two fingers', () => {
    const { draw, places, touch } = chart();
    draw('CHART_DRAW_HLINE', [[100, 50]]);
    draw('CHART_DRAW_HLINE', [[100, 150]]);
    touch('touchstart', { 1: [300, 50] });
    touch('touchstart', { 1: [300, 50], 2: [300, 150] });
    touch('touchmove', { 1: [300, 70], 2: [300, 200] });
    touch('touchend', {}, { 1: [300, 70], 2: [300, 200] });
    expect([places(0)[0][1], places(1)[0][1]]).toEqual([70, 200]);
  });

  it('ends with a rebuild, and saves nothing by the old bars', () => {
    const { view, store, drag, draw, mouse, stored } = chart();
    const line = draw('CHART_DRAW_LINE');
    const saved = JSON.stringify(stored());
    drag([130, 155], [200, 155]);
    view.onOlderDataLoaded(prependBars(store, bars(30, 70)));
    mouse('mouseup', [200, 155]);
    line.onPreferenceChanged('', 'i1', '#000000');
    expect(JSON.stringify(stored())).toBe(saved);
  });

  it('snaps an anchor to a price of its bar', () => {
    const { view, store, move, objects, places } = chart({ h30: storedLine(560, 570, { n2: { y: 1 } }) });
    const [anchor] = objects()[0].anchors;
    const bar = anchor.getBar() - 5;
    move(places()[0], [
      view.timeAxis.barToX(bar),
      view.mainPane!.priceAxis.valueToY(store.highData[bar]) - 6,
    ]);
    expect([anchor.getBar(), anchor.getPrice()]).toEqual([bar, store.highData[bar]]);
  });

  it.each<ModeName>(['CHART_DRAW_CHANNEL', 'CHART_DRAW_FIB_CHANNEL'])('keeps the width of %s', (mode) => {
    const { draw, move, places } = chart();
    draw(mode);
    const middle = (): Point => [
      (places()[0][0] + places()[1][0]) / 2,
      (places()[0][1] + places()[1][1]) / 2,
    ];
    move(middle(), [middle()[0], middle()[1] + 30]);
    move(places()[1], [300, 40]);
    const [, [x, y], third] = places();
    expect([y, third]).toEqual([40, [x, 100]]);
  });

  it('stops a static text as a whole at the edges of its pane, whatever values lie there', () => {
    const { view, draw, move, places } = chart();
    draw('CHART_DRAW_STATIC_TEXT', [
      [100, 330],
      [200, 370],
    ]);
    view.closePreferences();
    move([150, 350], [5, 5]);
    const { top } = view.panes[0].plotRect;
    const box = [
      [0, top],
      [100, top + 40],
    ];
    expect(places()).toEqual(box);
    view.range.zoom(2);
    view.requestRebuild();
    expect(places()).toEqual(box);
  });
});

it.each<ModeName>(['CHART_DRAW_ELLIPSE', 'CHART_DRAW_ARC'])(
  '%s keeps its shape through zoom and rebuild',
  (mode) => {
    const { view, draw, drawn, objects } = chart();
    draw(mode, [...ZIGZAG.slice(0, 2), [183, 170]]);
    /** From the chord up to anchor 2, as a price. */
    const height = () => {
      const [a, b, c] = objects()[0].anchors;
      const share = (c.getX() - a.getX()) / (b.getX() - a.getX());
      return c.getPrice() - (a.getPrice() + share * (b.getPrice() - a.getPrice()));
    };
    const before = height();
    for (const change of [
      () => view.range.zoom(0.5),
      () => view.range.scrollToBar(300, false),
      () => view.requestRebuild(),
    ]) {
      change();
      drawn();
      expect(height()).toBeCloseTo(before, 9);
    }
  },
);

it.each<ModeName>(['CHART_DRAW_ELLIPSE', 'CHART_DRAW_ARC'])(
  '%s stays as wide over an upright line',
  (mode) => {
    const { view, draw, objects } = chart();
    draw(mode, [
      [160, 60],
      [160, 250],
      [175, 155],
    ]);
    const width = () => objects()[0].anchors[2].getX() - objects()[0].anchors[0].getX();
    const before = width();
    view.requestRebuild();
    expect(width()).toBeCloseTo(before, 0);
  },
);

it.each<[string, texts: string[], SettingObject?]>([
  ['h3', ['10 / 4.0 / 55°']],
  ['m3', ['0.00%', '15.00', '61.80%', '12.53', '100.00%', '11.00']],
  ['m3', ['13.47'], { n4: { r4: { y: 1 } } }],
  ['o3', ['23.6', '50', '100']],
  ['j3', ['01.01.1970 09:20']],
  ['b7', ['11.00', '+04.00 (+36.36%)', '15.00 / 01.01.1970 09:30']],
  ['o7', ['15.00', '+36.36%']],
  ['p7', ['10 {ta_date_range_bars}, 10 {ta_date_range_minutes}']],
])('a selected %s from 11 to 15 reads %j', (w, texts, more) => {
  const { objects, written } = chart({ a: storedLine(560, 570, { w, ...more }) });
  objects()[0].setMode(TAMode.SELECTED);
  expect(written()).toEqual(expect.arrayContaining(texts));
});

it('time zones measure each of their lines when their node asks for it', () => {
  const measured = (y: number) =>
    chart({ a: storedLine(560, 570, { w: 'v4', l2: { y } }) })
      .written()
      .filter((text) => /^0 \/ .* \/ -90°$/.test(text));
  expect([measured(0).length, measured(1).length]).toEqual([0, 11]);
});

describe('the anchor tab', () => {
  const fields = (label: string) => [
    ...document.querySelectorAll<HTMLInputElement>(`[aria-label='{${label}}']`),
  ];
  function enter(field: HTMLInputElement, value: string) {
    field.value = value;
    field.dispatchEvent(new Event('change'));
  }

  it("takes a value below 0 in an indicator's pane, and moves the corner of a text", async () => {
    const { draw, stored } = chart();
    const [start, corner] = draw('CHART_DRAW_TEXT', [
      [100, 300],
      [200, 340],
    ]).anchors;
    await Promise.resolve();
    enter(fields('anchorPrice')[0], '-2.5');
    expect(stored('mtm0')['p30']['e3']).toMatchObject([{ g3: -2.5 }, { g3: -81 }]);
    enter(fields('anchorTime')[1], '01.01.1970 09:50');
    expect([corner.getTime(), start.getPrice()]).toEqual([590 * MINUTE, -2.5]);
  });

  it.each([
    [10080, '2026-02-02', '2026-02-09', '2026-02-16'],
    [43200, '2026-02-01', '2026-03-01', '2026-04-01'],
  ])('steps by one bar of %d minutes', async (period, ...days) => {
    const { draw, store, view } = chart({}, scriptsAtHand, period);
    const last = store.lastBarIndex;
    days.forEach((day, i) => (store.timeStamps[last - 2 + i] = Date.parse(day) / 1000));
    store.fillPlaceholderTimes();
    const [anchor] = draw('CHART_DRAW_HLINE', [[view.timeAxis.barToX(last - 1), 100]]).anchors;
    view.preferences.close();
    view.mainPane!.drawings!.objects[0].openSettings();
    await Promise.resolve();
    const [time] = fields('anchorTime');
    const step = (key: string) => {
      time.dispatchEvent(new KeyboardEvent('keyup', { key }));
      return anchor.getBar() - last;
    };
    expect(['ArrowDown', 'ArrowUp', 'ArrowUp'].map(step)).toEqual([-2, -1, 0]);
  });

  it('takes any price that a chart can have', async () => {
    const { objects } = chart({ h30: storedLine(560, 570) });
    const [anchor] = objects()[0].anchors;
    anchor.setPrice(21_000_000.5);
    objects()[0].openSettings();
    await Promise.resolve();
    const [price] = fields('anchorPrice');
    expect(price.value).toBe('21000000.50');
    price.dispatchEvent(new KeyboardEvent('keyup', { key: 'ArrowUp' }));
    expect(anchor.getPrice()).toBe(21_000_000.51);
  });

  it('steps an anchor that lies before the bars, and shows its time again for one after them', async () => {
    const { objects } = chart({ h30: storedLine(10, 570) });
    objects()[0].openSettings();
    await Promise.resolve();
    const [first, second] = fields('anchorTime');
    first.dispatchEvent(new KeyboardEvent('keyup', { key: 'ArrowUp' }));
    enter(second, '01.01.1971 00:00');
    expect([first.value, second.value]).toEqual(['01.01.1970 00:11', '01.01.1970 09:30']);
  });
});

it('a drawing that the page removes takes its dialog along, and leaves the property storage alone', async () => {
  const { view, settings, storage, draw, stored } = chart();
  draw('CHART_DRAW_TEXT');
  draw('CHART_DRAW_LINE', [[100, 100]]);
  await Promise.resolve();
  const [text, ...unfinished] = drawingHandles(view, settings);
  text.remove();
  expect([unfinished, Object.keys(stored()), view.isDialogOpen]).toEqual([[], ['h31'], false]);
  expect(storage.getObj('k2.a=b.u1.p30')).not.toBeNull();
});

it('a drawing is drawn again only when the mouse comes onto it or leaves it', () => {
  const { view, draw, drawn, key, mouse } = chart();
  const drawing = vi.spyOn(draw('CHART_DRAW_HLINE'), 'draw');
  key('Escape');
  view.setChartMode(ChartMode.CHART_MODE_CROSSHAIR);
  const drawsAt = (...rows: number[]) => {
    drawing.mockClear();
    for (const y of rows) {
      mouse('mousemove', [300, y]);
      drawn();
    }
    return drawing.mock.calls.length;
  };
  drawsAt(40, 50);
  expect([drawsAt(60, 70, 80), drawsAt(199, 200, 201), drawsAt(150, 140, 130)]).toEqual([0, 1, 1]);
});

it('a drawing that Escape has deselected under the mouse shows its anchors at the next move', () => {
  const { draw, key, mouse } = chart();
  const line = draw('CHART_DRAW_LINE');
  mouse('mousemove', ZIGZAG[1]);
  key('Escape');
  expect(line.mode).toBe(TAMode.IDLE);
  mouse('mousemove', ZIGZAG[1]);
  expect(line.mode).toBe(TAMode.HOVER);
});
