// @vitest-environment jsdom
import { ChartDrawMode, ChartMode } from '../../ground/enums';
import { prependBars } from '../../model/data/bars';
import { drawingHandles } from '../../host/handle/drawings';
import type { SettingObject } from '../../model/settings/node';
import { TOOLS } from '../../plot/drawings/ta-factory';
import { TAMode } from '../../plot/drawings/ta-mode';
import { bars, errors } from '../test-chart';
import type { Point } from '../test-pointers';
import { chart, type ModeName, storedLine, ZIGZAG } from './test-drawings';

/**
 * Takes the drawing tools through their life on a test chart: placed, stored, hit by the mouse,
 * rebuilt, labelled and deleted. The list built here from the tools' own tables feeds the widest
 * check, so a new mode of a tool is covered without a change to it. The later cases pick single
 * tools by name or by stored node and check geometry, texts and the number of draws.
 */
const modes = TOOLS.flatMap(({ modes, name }) =>
  Object.keys(modes).map((mode) => [`CHART_DRAW_${mode}` as ModeName, name] as const),
);

// The set drops modes that share a number, so a doubled one makes the count fall short. The
// expected count is the number of the date range in the enum, which ties this check to the order
// of its members.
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
    // The property storage holds the node as a JSON string. Being a string, `saved` cannot change
    // with the live node, so it can serve below as the state before the older bars.
    const saved = storage.getObj(`k2.a=b.u1.${id}`)!;
    expect(JSON.parse(saved)).toEqual(stored()[id]);

    view.onOlderDataLoaded(prependBars(store, bars(30, 70)));
    drawn();
    click(points[0]);
    // The click turns a pixel back into a price, which costs a little precision, so `g3` is
    // compared to 6 places. The other values of an anchor have to match exactly.
    const [before, after] = [JSON.parse(saved).e3, stored()[id]['e3']] as { f3: number; g3: number }[][];
    // a press on an anchor sets its price anew
    expect(after).toEqual(before.map((anchor) => ({ ...anchor, g3: expect.closeTo(anchor.g3, 6) })));
    key('Delete');
    // `drawStep` catches what a drawing throws and only logs it, so a failure to draw would go
    // unnoticed without the look at `errors`.
    expect([stored(), storage.getObj(`k2.a=b.u1.${id}`), errors]).toEqual([{}, null, []]);
  });
});

// The pane of the indicator is clicked first and the line second. The first Delete may take only
// the line; the second then removes the indicator and its pane.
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

// Unless told otherwise, the first two anchors lie at [100, 200] and [160, 110]. So [130, 155] is
// the middle of a line, and [190, 65] lies on its extension: a miss for the line but a hit for the
// ray. The horizontal line at y = 200 is hit 3 pixels away and missed at 10.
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
  // The comma moves the mouse first and reads the mode afterwards. Escape came before, because a
  // drawing that is still selected would not show `HOVER` or `IDLE`.
  const modeAt = (point: Point) => (mouse('mousemove', point), drawing.mode);
  expect([modeAt(hit), modeAt(miss)]).toEqual([TAMode.HOVER, TAMode.IDLE]);
});

it.each<ModeName>(['CHART_DRAW_ELLIPSE', 'CHART_DRAW_ARC'])(
  '%s keeps its shape through zoom and rebuild',
  (mode) => {
    const { view, draw, drawn, objects } = chart();
    draw(mode, [...ZIGZAG.slice(0, 2), [183, 170]]);
    /** From the chord up to anchor 2, as a price. */
    const height = () => {
      // The chord's price at the x of anchor 2 is interpolated: with ends at 10 and 20 and a share
      // of 0.5 it is 15, and an anchor at 18 has a height of 3. This needs two ends with different
      // x.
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

// Both ends have x = 160, so a share along the chord would divide by zero. The width in pixels is
// compared instead, to within half a pixel.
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

// The line runs over ten bars of a minute, from minute 560 (09:20) to 570 (09:30). The rise of 4
// on 11 is 36.36%. The 61.80% level is 15 - 0.618 × 4 = 12.53, and with the levels turned round 11
// + 0.618 × 4 = 13.47.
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

// The pattern picks the labels of upright lines, which span 0 bars at -90°.
it('time zones measure each of their lines when their node asks for it', () => {
  const measured = (y: number) =>
    chart({ a: storedLine(560, 570, { w: 'v4', l2: { y } }) })
      .written()
      .filter((text) => /^0 \/ .* \/ -90°$/.test(text));
  expect([measured(0).length, measured(1).length]).toEqual([0, 11]);
});

// The line has one anchor of two, so the page gets no handle for it, though its node `h31` is in
// the settings. Removing the text drops its node there, while the entry in the property storage
// stays.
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

// The first call of `drawsAt` uses up the draws still due from Escape and the change of mode, and
// its count is ignored. After that the line at y = 200 is drawn once on entering and once on
// leaving, however many moves the crosshair makes.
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

// The second move goes to the same pixel, so the mode has to be worked out anew even when the
// mouse has not changed its place.
it('a drawing that Escape has deselected under the mouse shows its anchors at the next move', () => {
  const { draw, key, mouse } = chart();
  const line = draw('CHART_DRAW_LINE');
  mouse('mousemove', ZIGZAG[1]);
  key('Escape');
  expect(line.mode).toBe(TAMode.IDLE);
  mouse('mousemove', ZIGZAG[1]);
  expect(line.mode).toBe(TAMode.HOVER);
});
