// @vitest-environment jsdom
import { ChartMode } from '../../ground/enums';
import { prependBars } from '../../model/data/bars';
import { scriptsAtHand } from '../../page/scripts-at-hand';
import { TAMode } from '../../plot/drawings/ta-mode';
import { bars } from '../test-chart';
import type { Point } from '../test-pointers';
import * as tools from './main';
import { chart, type ModeName, storedLine, ZIGZAG } from './test-drawings';

// Plays the mouse, fingers and keys of a user against a whole test chart, first for placing a
// drawing and then for dragging one. Most checks compare the pixel places of the anchors with the
// stored nodes and the mode of the chart, since a gesture has to leave all three in agreement.
// `move` is a complete drag, while `drag` leaves the button down, so that something can happen
// before the `mouseup`.
describe('placing', () => {
  type Made = ReturnType<typeof chart>;
  it.each<[string, (made: Made) => void]>([
    ['Escape', ({ key }) => key('Escape')],
    ['a right click', ({ click }) => click([100, 100], 2)],
    ['a rebuild', ({ view }) => view.requestRebuild()],
  ])('leaves nothing behind after %s, in the first press or later', (_, interrupt) => {
    // A triangle takes three presses. With 0 placed the interruption meets the first one, with 2
    // the last, where the release would otherwise finish the drawing.
    for (const placed of [0, 2]) {
      const made = chart();
      made.draw('CHART_DRAW_TRIANGLE', ZIGZAG.slice(0, placed));
      made.drag([100, 100]);
      interrupt(made);
      // The release still arrives after the interruption and must not set an anchor or begin a new
      // drawing.
      made.mouse('mouseup', [100, 100]);
      expect([made.objects(), made.stored(), made.view.mode]).toEqual([[], {}, ChartMode.CHART_MODE_NORMAL]);
    }
  });

  // The first press lies below the plot on the time axis, the second to the right of it on the
  // price axis. An anchor left there could not be seen.
  it.each<Point>([
    [300, 395],
    [620, 50],
  ])('begins in sight also with a press on an axis, at %j, %j', (...press) => {
    const { draw, view } = chart();
    const [{ point }] = draw('CHART_DRAW_ARROW_UP', [press]).anchors;
    expect(view.mainPane!.plotRect.contains(point.x, point.y)).toBe(true);
  });

  // The finger was at x = 600, which a chart 400 wide no longer has, so buttons that stayed would
  // stand outside it.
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

  // A line needs two anchors, so after one touch it is still being placed. Removing it then has to
  // end the draw mode too, or the next touch would go on with a drawing that is gone.
  it('ends with the bin beside its first anchor', () => {
    const { begin, objects, touch, view } = chart();
    begin('CHART_DRAW_LINE');
    touch('touchstart', { 7: [100, 200] });
    touch('touchend', {}, { 7: [100, 200] });
    document.querySelector("[aria-label='Remove']")!.dispatchEvent(new MouseEvent('mousedown'));
    expect([objects(), view.mode]).toEqual([[], ChartMode.CHART_MODE_NORMAL]);
  });

  // The drag to the right must reach the scrolling, which shows as a smaller `position`. Staying
  // in draw mode would swallow it.
  it('without a tool for it leaves the chart to be scrolled', () => {
    const { begin, move, view } = chart();
    const { position } = view.range;
    begin('CHART_DRAW_SEGMENT');
    move([100, 100], [200, 100]);
    expect([view.range.position < position, view.mode]).toEqual([true, ChartMode.CHART_MODE_NORMAL]);
  });

  // The second argument of `key` is the element that gets the event. An Escape typed into an input
  // belongs to that input, so the half-placed line stays.
  it('goes on after an Escape that was for a form', () => {
    const { view, draw, key } = chart();
    draw('CHART_DRAW_LINE', [[100, 100]]);
    key('Escape', document.body.appendChild(document.createElement('input')));
    expect(view.mainPane?.drawings?.placingObject).not.toBeNull();
  });

  // The keys of the touch lists are finger ids: the second list holds the fingers still down, the
  // third those that changed. Finger 8 comes and goes while 7 is pressed, and its y of 50 must not
  // turn up. Finger 7 sets the first anchor at 200 and finger 9 the second at 110.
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

  // A cancelled touch is no release: the object stays in `DRAWING` and the chart in draw mode.
  // Finger 8 then completes that same object at y = 120, so there is one object and not two.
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
    // `answer` is replaced when `load` runs, so a drawing has to be begun before the script is
    // answered. `exports` is filled before the promise resolves, because `loadDrawings` reads it
    // from there and not from the result.
    const drawings = {
      exports: null as typeof tools | null,
      load: vi.fn(async () => (drawings.exports = await new Promise((resolve) => (answer = resolve)))),
    };
    const { view, draw, objects, places } = chart({}, { ...scriptsAtHand, drawings });
    // A chart with no stored drawings does not ask for the tools until the user begins to draw.
    expect(drawings.load).not.toHaveBeenCalled();
    // The first round is refused, which puts the chart back to normal and drops the presses. The
    // second round brings the tools, and the presses made while waiting are caught up, so one line
    // exists at the end.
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
  // The line lies at y = 200, the very height at which the price axis is pulled. The press at x =
  // 620 must go to the axis and not to the line.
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

  // The drag covers three bar widths and 330 - 155 = 175 pixels down, which ends below the main
  // pane. The line follows by the full distance instead of stopping or changing panes.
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
    // The first start takes hold of an anchor, the second of the body half way between the
    // anchors. Both kinds of drag have to restore the places and the stored node.
    for (const from of [places()[0], [130, 155] as Point]) {
      touch('touchstart', { 1: from });
      touch('touchmove', { 1: [300, 90] });
      touch('touchcancel', {}, { 1: [300, 90] });
      expect([places(), JSON.stringify(stored())]).toEqual(before);
    }
    expect(objects()[0].anchors[0].mode).toBe(TAMode.SELECTED);
  });

  // The fingers part from 20 to 150 pixels at y = 250, away from the line, so the chart zooms in
  // and shows fewer bars.
  it('leaves a pinch beside the drawings to the chart', () => {
    const { draw, touch, view } = chart();
    draw('CHART_DRAW_LINE');
    const { count } = view.range;
    touch('touchstart', { 1: [300, 250], 2: [320, 250] });
    touch('touchmove', { 1: [250, 250], 2: [400, 250] });
    touch('touchend', {}, { 1: [250, 250], 2: [400, 250] });
    expect(view.range.count).toBeLessThan(count);
  });

  // One `touchmove` carries both fingers, and each line has to follow its own: 50 goes to 70 and
  // 150 to 200.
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

  // Older bars shift the bar indexes, so a drag begun before them would store wrong times. Neither
  // the late release nor a preference change on the object from before the rebuild may write to
  // the settings.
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

  // The drop is 6 pixels above the high of the bar, yet the anchor takes exactly that high. The
  // bar is five before the one where the anchor stood.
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

  // The third anchor stays in the column of the second and 60 pixels below it. After the body has
  // moved by 30 and the second anchor has gone to y = 40, the third is therefore at 100.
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

  // The drag asks for 145 pixels left and 345 up, which would put the left edge at -45. The box
  // stops at 0 and at the top of the pane with its 100 by 40 pixels intact, where clamping the
  // corners singly would squash it.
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
    // The place belongs to the pane and not to bars or prices, so neither a zoom nor a rebuild
    // moves it.
    view.range.zoom(2);
    view.requestRebuild();
    expect(places()).toEqual(box);
  });
});
