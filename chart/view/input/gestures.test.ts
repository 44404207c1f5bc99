// @vitest-environment jsdom
import { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { ChartMode } from '../../ground/enums';
import { ChartEnvironment } from '../../model/environment';
import { IdeaType } from '../../model/ideas';
import { defaultSettings } from '../../model/settings/default-settings';
import type { SettingObject } from '../../model/settings/node';
import { OrderObject } from '../../model/trading/trading-objects';
import type { LegendGroup } from '../../plot/legends/legend';
import type { FinanceChart } from '../finance-chart';
import { chart as makeChart } from '../test-chart';
import { pointers, type Point } from '../test-pointers';

const rsi = (defaultSettings['s1'] as SettingObject)['rsi'] as SettingObject;

/** A chart with two panes for indicators, above the rest of a page. */
function chart(heights = ['0.2', '0.2'], own: SettingObject = {}) {
  // Because own is spread first, a test can add settings but cannot replace the heights or the
  // list of panes. Both indicators share one settings object and differ only by their keys, rsi0
  // and rsi1.
  const made = makeChart({ ...own, b: { f: heights }, s1: { v1: ['rsi0', 'rsi1'], rsi0: rsi, rsi1: rsi } });
  // The chart of the test before leaves the page here. Inside the document, the events of the
  // canvas also pass the handlers that InputHandler has on the page.
  document.body.replaceChildren(made.view.element);
  return { ...made, ...pointers(made.view) };
}

/**
 * Heights come out of whole pixels, so they are rounded to two decimals before they are compared
 * with fractions like 0.1.
 */
const shares = (view: FinanceChart) => view.panes.map((pane) => Number(pane.heightFraction.toFixed(2)));

// Only timeouts are faked, so that a test can step over the 500 milliseconds InputHandler waits
// after a touch; every other clock stays real.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

describe('the mouse', () => {
  it('goes on moving the chart outside of it, and clicks again afterwards', () => {
    const { view, drag, mouse } = chart();
    drag([100, 50], [120, 50]);
    const { position } = view.range;
    // Leaving in the middle of a drag only stores the exit. The move on the body then reaches the
    // page handler, which goes on with the drag: from x 120 to 200 makes the 80 that position
    // loses.
    mouse('mouseout', [120, 50]);
    mouse('mousemove', [200, -20], { on: document.body });
    expect(view.range.position).toBe(position - 80);
    mouse('mouseup', [200, -20], { on: document.body });
    // The release on the body has cleared the exit and the drag, so another 100 pixels to the
    // right must change nothing.
    mouse('mousemove', [300, -20], { on: document.body });
    expect(view.range.position).toBe(position - 80);

    const inPane: Point = [100, view.panes[0]!.plotRect.top + 20];
    // the first one only stops the glide
    for (const type of ['mousedown', 'mouseup', 'mousedown', 'mouseup']) mouse(type, inPane);
    expect(view.panes[0]!.active).toBe(true);
  });

  it('stretches the prices on their axis, until a double click', () => {
    const { view, drag, mouse } = chart();
    const { position } = view.range;
    // The pointer also goes 20 pixels sideways, yet position has to stay: a drag that starts on
    // the price axis does not scroll the chart.
    drag([600, 50], [600, 60], [620, 70]);
    mouse('mouseup', [620, 70]);
    expect(view.mainPane!.priceAxis.verticalZoom).toBeCloseTo(0.9);
    expect(view.range.position).toBe(position);
    mouse('dblclick', [600, 50]);
    expect(view.mainPane!.priceAxis.verticalZoom).toBe(1);
  });

  it('drags a boundary between panes, and is back in its mode beside it', () => {
    const { view, drag, mouse, storage } = chart();
    // Set before the boundary is touched, so that the last check can tell a return to the earlier
    // mode from a fall back to the normal one.
    view.setChartMode(ChartMode.CHART_MODE_CROSSHAIR);
    const [top] = view.panes.map(({ plotRect }) => plotRect.top);
    mouse('mousemove', [100, top!]);
    expect(view.element.style.cursor).toBe('row-resize');
    drag([100, top!], [100, top! + 38]);
    mouse('mouseup', [100, top! + 38]);
    // The top pane gives up 38 pixels, about a tenth of the height, and goes from 0.2 to 0.1. The
    // pane below keeps its 0.2.
    expect(shares(view)).toEqual([0.1, 0.2]);
    expect(JSON.parse(storage.getObj('b.f')!)).toHaveLength(2);
    mouse('mousemove', [100, 20]);
    expect([view.mode, view.element.style.cursor]).toEqual([ChartMode.CHART_MODE_CROSSHAIR, 'crosshair']);
  });

  it('closes a pane by its corner, a finger does not', () => {
    const { view, mouse, touch } = chart();
    const corner: Point = [view.mainPane!.priceAxis.rect.left - 10, view.panes[0]!.priceAxis.rect.top + 5];
    touch('touchstart', { 1: corner });
    touch('touchend', {}, { 1: corner });
    // The touch took the mouse handlers off the canvas, and they return 500 milliseconds after the
    // last finger is lifted. Without this step the mouse press below would go unheard and the pane
    // would stay.
    vi.advanceTimersByTime(500);
    expect(view.panes).toHaveLength(2);
    mouse('mousedown', corner);
    mouse('mouseup', corner);
    expect(view.panes.map(({ key }) => key)).toEqual(['rsi1']);
  });

  // A delta of 0 is a value of its own and does not fall through to deltaY, because the handler
  // uses ?? there. One unit is too little to change the count of bars, while a whole notch of 120
  // zooms in.
  it.each([
    [0, 'out'],
    [1, 'not'],
    [120, 'in'],
  ])('zooms by its wheel: %i turns %s', (wheelDelta, direction) => {
    const { view } = chart();
    const count = view.range.requestedCount;
    view.canvas.dispatchEvent(Object.assign(new Event('wheel'), { wheelDelta }));
    const now = view.range.requestedCount;
    expect(now > count ? 'out' : now < count ? 'in' : 'not').toBe(direction);
  });
});

describe('the crosshair', () => {
  // Passing undefined keeps the default heights of the two indicator panes. Each tap presses and
  // releases at one point, so it counts as a click, and then draws, so that overlays and legends
  // are up to date when a test reads them.
  const phone = () => {
    const made = chart(undefined, { hp: { mm: { y: 1 } } });
    made.view.setChartMode(ChartMode.CHART_MODE_CROSSHAIR);
    const tap = (point: Point) => {
      made.touch('touchstart', { 1: point });
      made.touch('touchend', {}, { 1: point });
      made.drawn();
    };
    return { ...made, tap, pane: made.view.mainPane! };
  };

  it('stays away with the mouse, whatever the price does', () => {
    const { view, mouse } = chart();
    view.setChartMode(ChartMode.CHART_MODE_CROSSHAIR);
    const isShown = () => view.mainPane!.cursorOverlay.shown;
    mouse('mousemove', [100, 50]);
    mouse('mouseout', [100, -1]);
    // Refitting and rebuilding both run while the mouse is away; neither may bring the crosshair
    // back. The move at the end shows that it was hidden and not broken.
    view.refitPanes();
    view.requestRebuild();
    expect(isShown()).toBe(false);
    mouse('mousemove', [100, 50]);
    expect(isShown()).toBe(true);
  });

  it.each<[string, Point]>([
    ['the pane of an indicator', [100, 350]],
    ['the price axis', [620, 100]],
  ])('stays among the prices of a phone after a tap on %s', (_name, point) => {
    const { tap, pane } = phone();
    tap(point);
    expect(pane.plotRect.contains(pane.cursorOverlay.cursorX, pane.cursorOverlay.cursorY)).toBe(true);
  });

  it('leaves no value of the scale half covered', () => {
    const { tap, pane } = phone();
    const row = pane.priceAxis.tickPositions[1];
    const fillRect = vi.spyOn(DrawingCanvas.prototype, 'fillRect');
    tap([100, row + 8]);
    // The arguments are those of fillRect, with the width left out. With a value at row 100, a box
    // right of the plot has to start at 95 or above and reach 105 or below, so that the number
    // under it is covered whole. The spy is set just before the tap, so earlier fills do not
    // count.
    const covers = ([left, top, , height]: number[]) =>
      left > pane.plotRect.right && top <= row - 5 && top + height >= row + 5;
    expect(fillRect.mock.calls.some(covers)).toBe(true);
  });

  const legendOf = (view: FinanceChart) =>
    (view.panes[0]!.layers[0]!.legend as LegendGroup).valueEntry.valueText;

  it('has the values of its own bar in the legends after a pinch', () => {
    const { view, tap, touch } = phone();
    tap([200, 50]);
    // The fingers go from 100 to 140 pixels apart, so another bar may lie under the same x
    // afterwards. A second tap there asks for the legend afresh, and it must equal what the pinch
    // left behind.
    touch('touchstart', { 5: [100, 50], 9: [200, 50] });
    touch('touchmove', { 5: [80, 50], 9: [220, 50] });
    touch('touchend', {}, { 5: [80, 50], 9: [220, 50] });
    const after = legendOf(view);
    tap([200, 50]);
    expect(legendOf(view)).toBe(after);
  });

  it('finds no value of an indicator where there is none', () => {
    const { view, tap } = phone();
    tap([200, 50]);
    // Shows that the legend is filled at first; otherwise the empty text at the end would prove
    // nothing.
    expect(legendOf(view)).not.toBe('');
    view.range.scrollToBar(view.store!.lastBarIndex - 20, false);
    tap([500, 50]);
    expect(legendOf(view)).toBe('');
  });

  it('leaves no bar behind that a turned phone lacks', () => {
    const { view, tap, pane } = phone();
    tap([550, 50]);
    view.setChartMode(ChartMode.CHART_MODE_NORMAL);
    // The crosshair was set at x 550, which a chart 300 wide no longer has. Although the mode is
    // off during the resize, the stored place must come to lie on a bar that exists, here the last
    // one.
    view.resize(300, 640);
    const bar = view.timeAxis.barUnderX(pane.cursorOverlay.cursorX);
    expect(bar).toBe(view.store!.lastBarIndex);
  });

  it('comes back when a finger leaves the boundaries between panes for the rest of the page', () => {
    const { view, tap } = phone();
    tap([100, view.panes[0]!.plotRect.top]);
    expect(view.mode).toBe(ChartMode.CHART_MODE_SPLITTER);
    // The target is the body and not the canvas, so the press goes through the page handler to
    // onPressOutside, which has to end the splitter mode.
    document.body.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
    expect(view.mode).toBe(ChartMode.CHART_MODE_CROSSHAIR);
  });

  it('leaves the prices of its last bar behind when it is switched off', () => {
    const { view, store, tap, drawn } = phone();
    const bar = view.range.lastBar - 9;
    // A volume this odd is easy to recognise among the drawn texts. Since fillText is watched only
    // after the tap, the match must come from the drawing that follows the switch to the normal
    // mode.
    store.volData[bar] = 4711;
    tap([view.timeAxis.barToX(bar), 50]);
    const fillText = vi.spyOn(DrawingCanvas.prototype, 'fillText');
    view.setChartMode(ChartMode.CHART_MODE_NORMAL);
    view.requestRebuild();
    drawn();
    expect(fillText.mock.calls.map(([text]) => text)).toContain('4711');
  });
});

describe('the host', () => {
  it('keeps the indicators of a phone, also with a mouse and keys', () => {
    const { view, mouse } = chart(undefined, { hp: { mm: { y: 1 } } });
    const { top } = view.panes[0]!.priceAxis.rect;
    const beside: Point = [view.mainPane!.priceAxis.rect.left - 10, top + 5];
    for (const type of ['mousedown', 'mouseup']) mouse(type, beside);
    // The event starts at the document, which has no matches method; isEditable copes with that
    // and lets the key through to the chart.
    document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Delete' }));
    expect(view.panes).toHaveLength(2);
  });

  /** A point on the label of an order at 12. */
  function withOrder() {
    const made = chart();
    const { view, drawn } = made;
    const order = Object.assign(new OrderObject(), { id: 1n, side: 1, price: 12 });
    view.trading.put(order);
    drawn();
    const y = Math.trunc(view.mainPane!.priceAxis.valueToY(12));
    // Walks from the left along the row of the price until the hit test meets a trading object.
    // The label point is 2 pixels further in, so that it does not sit on the very edge.
    const x = [...Array(500).keys()].find((x) => view.mainPane!.hitTest(x, y)?.isTradingObject)!;
    return { ...made, order, label: [x + 2, y] as Point };
  }

  it('is asked for no change of an order whose label was only clicked', () => {
    const { view, order, label, mouse, drag } = withOrder();
    const asked = vi.spyOn(view.environment, 'modifyOrder');
    const { position } = view.range;
    drag(label);
    mouse('mouseup', label);
    drag([100, 50], [160, 30]);
    // The pointer goes 60 pixels sideways and the chart 55, as the first 5 are not counted. The 20
    // pixels upwards would show in the price if the order were still held after its click.
    expect([order.price, view.range.position]).toEqual([12, position - 55]);
    mouse('mouseup', [160, 30]);
    expect(asked).not.toHaveBeenCalled();
  });

  it('hears nothing of a right click on an order', () => {
    const { view, label, mouse } = withOrder();
    const heard = (['trackEvent', 'showChartMenu'] as const).map((name) => vi.spyOn(view.environment, name));
    mouse('mousemove', label);
    // The press of the right button stops in InputHandler before onPress, but its release still
    // arrives at the listener as a click, which must stay without effect on the host.
    for (const type of ['mousedown', 'mouseup']) mouse(type, label, { button: 2 });
    for (const report of heard) expect(report).not.toHaveBeenCalled();
  });

  it('shows an idea once as the mouse comes to it, and opens it at a click', () => {
    // Mocked on the prototype and before the chart is made, so that it also holds while the chart
    // is being set up.
    vi.spyOn(ChartEnvironment.prototype, 'isIdeasEnabled').mockReturnValue(true);
    const { view, store, settings, mouse } = chart();
    settings.setNumber('b', 'l6', 1);
    view.requestRebuild();
    const bar = store.lowData.lastIndexOf(15);
    const idea = { type: IdeaType.Long };
    view.ideas.set(store.timeStamps[bar], [idea]);
    const [shown, changed, tracked] = (['showIdea', 'onChartChanged', 'trackEvent'] as const).map((name) =>
      vi.spyOn(view.environment, name),
    );
    // The idea belongs to the last bar with a low of 15, and the mouse aims 15 pixels below that
    // price.
    const [x, y] = [view.timeAxis.barToX(bar), view.mainPane!.priceAxis.valueToY(15) + 15];
    for (const type of ['mousemove', 'mousemove', 'mousedown', 'mouseup']) mouse(type, [x, y]);
    // Comparing the whole list of calls checks the count as well: the second move and the click
    // happen on the same idea and must not show it again.
    expect(shown.mock.calls).toEqual([[idea, x, y]]);
    expect(changed).toHaveBeenCalledOnce();
    expect(tracked).toHaveBeenCalledWith('CalculatedIdea click');
  });
});

describe('boundaries', () => {
  it('stop short of one another', () => {
    const { view, drag, mouse } = chart();
    const [first, second] = view.panes.map(({ plotRect }) => plotRect.top);
    // The lower boundary is pulled to 50 pixels above the upper one, but it halts 32 pixels below
    // it.
    drag([100, second!], [100, first! - 50]);
    mouse('mouseup', [100, first! - 50]);
    expect(view.panes[1]!.plotRect.top - view.panes[0]!.plotRect.top).toBe(32);
  });

  it('give all panes their first heights when one had none', () => {
    const { view, drag, mouse } = chart(['0', '0.3']);
    const { top } = view.panes[0]!.plotRect;
    // Press and release at the same place are enough here. The heights of 0 and 0.3 both become
    // 0.25, so the stored 0.3 is given up too.
    drag([100, top], [100, top]);
    mouse('mouseup', [100, top]);
    expect(shares(view)).toEqual([0.25, 0.25]);
  });
});

describe('fingers', () => {
  it('bring mouse events with them that mean nothing', () => {
    const { view, touch, mouse, drag } = chart();
    const { position } = view.range;
    touch('touchstart', { 5: [100, 50] });
    touch('touchend', {}, { 5: [100, 50] });
    // This drag comes right after the finger and finds no mouse handlers on the canvas. The same
    // drag is repeated after 500 milliseconds, when it has to move the chart.
    drag([100, 50], [150, 50]);
    expect(view.range.position).toBe(position);
    mouse('mouseup', [150, 50]);
    vi.advanceTimersByTime(500);
    drag([100, 50], [150, 50]);
    expect(view.range.position).toBeLessThan(position);
  });

  it('leave the crosshair where it was when they have moved a boundary', () => {
    const { view, touch } = chart();
    view.setChartMode(ChartMode.CHART_MODE_CROSSHAIR);
    // Hands back the mode after the release, so each expectation below reads as one tap and what
    // it led to.
    const tap = (point: Point) => {
      touch('touchstart', { 5: point });
      touch('touchend', {}, { 5: point });
      return view.mode;
    };
    expect(tap([100, view.panes[0]!.plotRect.top])).toBe(ChartMode.CHART_MODE_SPLITTER);
    expect(tap([100, 50])).toBe(ChartMode.CHART_MODE_CROSSHAIR);
  });

  it('zoom as two, and the one that stays takes the chart along', () => {
    const { view, touch } = chart();
    const count = view.range.requestedCount;
    touch('touchstart', { 5: [100, 50] });
    touch('touchstart', { 5: [100, 50], 9: [200, 50] }, { 9: [200, 50] });
    // The distance grows from 100 to 109 pixels, which is still too little to zoom; 111 is enough.
    // A pinch thus needs a change of about 10 pixels before it counts.
    touch('touchmove', { 5: [100, 50], 9: [209, 50] });
    expect(view.range.requestedCount).toBe(count);
    touch('touchmove', { 5: [100, 50], 9: [211, 50] });
    expect(view.range.requestedCount).toBeLessThan(count);

    touch('touchend', { 9: [211, 50] }, { 5: [100, 50] });
    const { position } = view.range;
    touch('touchmove', { 9: [221, 50] });
    touch('touchmove', { 9: [241, 50] });
    // The finger that stays goes from 211 to 241, which is 30 pixels, and the chart follows by 15.
    // The rest is the slack a finger has before its drag begins, counted anew from where the other
    // one left.
    expect(position - view.range.position).toBe(15);
  });
});
