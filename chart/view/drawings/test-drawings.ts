/*
 * Builds a chart with stored drawings for tests and gives them the means to act on it as a user
 * would. Settings go in before the chart is made, pointer and key events then pass through its
 * real input, and results are read from the drawings, the settings or the text on the canvas. The
 * clock is faked for each test, so timers run only when a test moves it.
 */
import { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { ChartDrawMode, ChartMode } from '../../ground/enums';
import { defaultSettings } from '../../model/settings/default-settings';
import type { SettingObject } from '../../model/settings/node';
import { scriptsAtHand } from '../../page/scripts-at-hand';
import { chart as makeChart, MINUTE } from '../test-chart';
import { pointers, type Point } from '../test-pointers';

export type ModeName = keyof typeof ChartDrawMode;

const momentum = (defaultSettings['s1'] as SettingObject)['mtm'] as SettingObject;
export const ZIGZAG: Point[] = [
  [100, 200],
  [160, 110],
  [220, 170],
  [280, 60],
  [340, 170],
  [400, 110],
  [460, 200],
];

/** The prices above an indicator's pane, with these drawings stored for them. */
export function chart(u1: SettingObject = {}, scripts = scriptsAtHand, period = 1) {
  // The key under k2 has to equal q3, or the chart would not find the drawings. The one indicator
  // gives the chart a second pane.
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
  // Read anew at each call, because a rebuild replaces the panes and their drawings. A pane has
  // none while the tools are not loaded.
  const objects = () => view.allPanes.flatMap(({ drawings }) => drawings?.objects ?? []);
  return {
    ...{ ...made, mouse, touch, drag, click, begin, objects },
    stored: (pane = 'u1') => settings.getObject(`k2.a=b.${pane}`) as Record<string, SettingObject>,
    // Composed lets the event leave a shadow tree, so that a listener further out still hears it.
    key: (key: string, on: Element = document.body) =>
      on.dispatchEvent(new KeyboardEvent('keyup', { key, bubbles: true, composed: true })),
    move(from: Point, to: Point) {
      drag(from, to);
      mouse('mouseup', to);
    },
    /** With as many of the points as the tool takes. */
    draw(mode: ModeName, points: readonly Point[] = ZIGZAG) {
      begin(mode);
      // The chart leaves the drawing mode once the tool has its last anchor, and the points left
      // over are not clicked.
      for (const point of points) if (view.mode === ChartMode.CHART_MODE_DRAW) click(point);
      return objects().at(-1)!;
    },
    /** Where the visible anchors of a drawing are. */
    places: (index = 0) =>
      objects()
        [index].anchors.filter(({ hidden }) => !hidden)
        .map(({ point }): Point => [Math.round(point.x), Math.round(point.y)]),
    written() {
      // A second spy on the same method is the first one again, with its old calls, so these are
      // cleared.
      const fillText = vi.spyOn(DrawingCanvas.prototype, 'fillText').mockClear();
      view.picture.invalidate();
      drawn();
      return fillText.mock.calls.map(([text]) => text);
    },
  };
}

/** Between bars that are counted as `bars` does: the newest is 599. */
export const storedLine = (from: number, to: number, more: SettingObject = {}): SettingObject => ({
  w: 'h3',
  e3: [
    { f3: from * MINUTE, g3: 11 },
    { f3: to * MINUTE, g3: 15 },
  ],
  ...more,
});

// for every file that imports this
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
// The spy on the canvas sits on the prototype and would otherwise last into the next test.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});
