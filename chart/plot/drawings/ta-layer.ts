import { DrawUtils, px } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { Point } from '../../ground/draw/geometry';
import { ChartMode, type ChartDrawMode } from '../../ground/enums';
import { toleranceOf, type MotionEvent, type MotionPointer } from '../../ground/motion-event';
import { storedDrawings } from '../../model/settings/drawing-nodes';
import type { TAAnchor } from './anchors';
import { Pen } from './pen';
import { TAFactory } from './ta-factory';
import { TAMode } from './ta-mode';
import type { DrawingPane, DrawingSite, HitTestResult, TAObject } from './ta-object';

export type DrawingChart = DrawingSite['chart'] & {
  readonly mode: ChartMode;
  readonly drawMode: ChartDrawMode;
  readonly range: { readonly firstBar: number; readonly lastBar: number };
  setChartMode(mode: ChartMode): void;
};

export type TouchActions = Record<'edit' | 'remove', () => void>;

/** The two buttons beside a drawing that a finger touched. */
export interface TouchControls {
  show(finger: Point, actions: TouchActions): void;
  hide(): void;
  /** After the current event, unless they are shown again before. */
  hideLater(): void;
  contains(element: Node): boolean;
}

export interface DrawingDialogs {
  open(object: TAObject): void;
  /** If the open one is this drawing's. */
  close(object: TAObject): void;
}

/** What a pointer holds: an anchor of a drawing, or without one its body. */
interface ChartTATouchInfo {
  readonly object: TAObject;
  readonly anchor: TAAnchor | null;
  readonly start: Point;
  readonly pointerId: number;
}

/** How far a label may stand out from its drawing, in CSS pixels. */
const LABEL_REACH = 40;

/** The drawings of one pane, and what pointers do to them. */
export class TALayer {
  /** In the order in which they are drawn. */
  readonly objects: TAObject[] = [];
  /** The one whose anchors are being placed, from its first press on. */
  placingObject: TAObject | null = null;
  private touches: ChartTATouchInfo[] = [];
  private readonly factory: TAFactory;

  constructor(
    private readonly pane: DrawingPane,
    private readonly chart: DrawingChart,
    private readonly controls: TouchControls,
    private readonly dialogs: DrawingDialogs,
  ) {
    this.factory = new TAFactory({ pane, chart, openSettings: (object) => this.openSettings(object) });
  }

  loadObjects(): void {
    this.debug('loadDrawings');
    for (const [id, node] of storedDrawings(this.chart.settings, this.pane.key)) {
      const object = this.factory.create(id, node);
      if (object) this.objects.push(object);
    }
  }

  /** The pane goes. What a pointer was dragging stays as it was last saved. */
  release(): void {
    for (const object of this.objects) object.retire();
    this.cancelDrawing();
    this.controls.hide();
  }

  /** A live price opened a bar, maybe after a gap: it and those after it have other times than they seemed to. */
  onBarOpened(): void {
    const { lastBarIndex } = this.pane.store;
    for (const object of this.objects) {
      const isMoved = object.anchors.some((anchor) => !anchor.isStatic && anchor.getBar() >= lastBarIndex);
      if (isMoved && object !== this.placingObject) object.save();
    }
  }

  /** The bars moved to other indexes. */
  shiftBars(change: number): void {
    if (!change) return;
    for (const { anchors } of this.objects) for (const anchor of anchors) anchor.shiftBars(change);
  }

  /** The selected drawing lies on top. */
  draw(canvas: DrawingCanvas): void {
    const { left, top, width, height } = this.pane.plotRect;
    if (!this.objects.length || width <= 0 || height <= 0) return;
    const pen = new Pen(canvas, this.pane.plotRect);
    const { selected } = this;
    const order = selected ? [...this.objects.filter((other) => other !== selected), selected] : this.objects;
    canvas.isolate(() => {
      canvas.clipRect(left, top, width, height);
      canvas.translate(DrawUtils.HALF_PIXEL_X, DrawUtils.HALF_PIXEL_Y);
      this.eachVisible(order, (object) => canvas.isolate(() => object.draw(pen)));
    });
  }

  /** The nearest drawing within so many pixels, the first of two that are equally near. None lies on the axes. */
  hitTest(point: Point, tolerance: number): HitTestResult | null {
    if (!this.pane.plotRect.contains(point.x, point.y)) return null;
    let nearest: HitTestResult | null = null;
    this.eachVisible(this.objects, (object) => {
      const hit = object.hitTest(point, tolerance);
      if (hit && (!nearest || hit.distance < nearest.distance)) nearest = hit;
    });
    return nearest;
  }

  // Pointers

  /**
   * Begins a drawing in `CHART_MODE_DRAW`, else takes hold of those under the pointers. False when there is none, or no
   * tool for it.
   */
  touchBegan(event: MotionEvent): boolean {
    if (this.placingObject) return true;
    this.debug('TAlayer: touchBegan()');
    this.deselectAll();
    this.controls.hideLater();
    this.chart.picture.invalidate();
    if (this.chart.mode !== ChartMode.CHART_MODE_DRAW) {
      return event.pointers.map((pointer) => this.takeHold(pointer, event)).includes(true);
    }
    return this.startNewObject(event.pointers[0]);
  }

  /** Moves what the pointers hold; false when that is nothing. */
  dragTo({ pointers }: MotionEvent): boolean {
    let moved = false;
    for (const pointer of pointers) {
      const touch = this.heldBy(pointer);
      if (!touch) continue;
      if (touch.anchor) this.dragAnchor(touch.object, touch.anchor, pointer);
      else touch.object.dragBody(touch.start, pointer);
      moved = true;
    }
    if (!moved) return false;
    this.controls.hideLater();
    this.chart.picture.invalidate();
    return true;
  }

  /** The anchor that comes next follows the pointer. */
  moveWhilePlacing(event: MotionEvent): boolean {
    return this.placingObject !== null && this.dragTo(event);
  }

  /** Lets go, or places an anchor; false when the pointers held nothing. */
  touchEnded(event: MotionEvent): boolean {
    this.debug('TAlayer: touchEnded()');
    const isHandled = event.pointers.some((pointer) => this.heldBy(pointer));
    try {
      // a finger does not hover: its anchor may not have heard of it yet
      if (event.isTouch) this.moveWhilePlacing(event);
      for (const pointer of event.pointers) this.letGo(pointer, event);
    } catch (failure) {
      this.report(`touchEnded: ${messageOf(failure)}`, failure);
    }
    this.chart.picture.invalidate();
    this.debug(`TAlayer: mTaTouches remaining: ${this.touches.length}`);
    return isHandled;
  }

  /** The system took the pointers: what they dragged goes back, and an anchor that they were placing waits for others. */
  touchCancelled({ pointers }: MotionEvent): void {
    if (this.placingObject) return;
    for (const pointer of pointers) {
      const touch = this.heldBy(pointer);
      if (!touch) continue;
      this.touches.splice(this.touches.indexOf(touch), 1);
      touch.object.load();
      touch.object.setMode(TAMode.SELECTED);
    }
    this.chart.picture.invalidate();
  }

  /** Forgets what the pointers hold, unless a drawing is being placed. */
  clearTouches(): void {
    if (this.placingObject) return;
    this.debug(`TAlayer: mTaTouches: ${this.touches.length}`);
    // no release will come for what they have moved so far
    for (const { object } of this.touches.splice(0)) object.save();
  }

  /** Drops a drawing whose anchors are not all placed. */
  cancelDrawing(): void {
    if (this.placingObject) this.removeObject(this.placingObject);
    this.clearTouches();
  }

  /** Unless a drawing is being placed. */
  deselectAll(): void {
    if (!this.placingObject) for (const object of this.objects) object.setMode(TAMode.IDLE);
  }

  /** The page that removes a drawing itself is not told of it. */
  removeObject(object: TAObject, tellsHost = true): void {
    if (!this.objects.includes(object)) return;
    this.dialogs.close(object);
    this.controls.hide();
    this.objects.splice(this.objects.indexOf(object), 1);
    this.touches = this.touches.filter((touch) => touch.object !== object);
    if (object === this.placingObject) this.placingObject = null;
    object.node.remove(tellsHost);
    this.chart.picture.invalidate();
  }

  /** False when none was selected. */
  removeSelected(): boolean {
    const { selected } = this;
    if (selected) this.removeObject(selected);
    return selected !== undefined;
  }

  hideTouchControlsLater(): void {
    this.controls.hideLater();
  }

  isInTouchControls(element: Node): boolean {
    return this.controls.contains(element);
  }

  private get selected(): TAObject | undefined {
    return this.objects.find(({ mode }) => mode === TAMode.SELECTED);
  }

  private heldBy({ id }: MotionPointer): ChartTATouchInfo | undefined {
    return this.touches.find(({ pointerId }) => pointerId === id);
  }

  /** The pointer holds all of it until the first release. On an axis nobody would see it. */
  private startNewObject(pointer: MotionPointer): boolean {
    const place = this.pane.plotRect.nearest(pointer);
    const object = this.factory.createForDrawMode(this.chart.drawMode, place);
    if (!object) return false;
    this.objects.push(object);
    this.placingObject = object;
    this.hold(object, null, pointer);
    return true;
  }

  private takeHold(pointer: MotionPointer, event: MotionEvent): boolean {
    const hit = this.hitTest(pointer, DrawUtils.HIT_TOLERANCE + toleranceOf(event));
    if (!hit) return false;
    const { object, anchor } = hit;
    object.setMode(TAMode.SELECTED);
    if (anchor) {
      anchor.mode = TAMode.MANIPULATING;
      anchor.setY(Math.max(pointer.y, this.pane.priceAxis.rect.top));
      object.onAnchorMoved(anchor);
    } else {
      object.setAnchorsMode(TAMode.MANIPULATING);
      if (event.isTouch) this.showTouchControls(event, object);
    }
    this.hold(object, anchor, pointer);
    return true;
  }

  private hold(object: TAObject, anchor: TAAnchor | null, pointer: MotionPointer): void {
    if (!anchor) for (const each of object.anchors) each.markStart();
    this.touches.push({ object, anchor, start: pointer, pointerId: pointer.id });
  }

  private dragAnchor(object: TAObject, anchor: TAAnchor, point: Point): void {
    const { firstBar, lastBar } = this.chart.range;
    anchor.moveTo(point);
    if (object.snaps) this.pane.snapAnchor(anchor);
    anchor.keepBetween(firstBar, lastBar);
    object.onAnchorMoved(anchor);
  }

  /** While there are anchors to place, the next pointer of the same number holds the next one. */
  private letGo(pointer: MotionPointer, event: MotionEvent): void {
    const touch = this.heldBy(pointer);
    if (!touch) return;
    const { object } = touch;
    this.touches.splice(this.touches.indexOf(touch), 1);
    if (event.isTouch) this.showTouchControls(event, object);
    if (object.placeNextAnchor()) {
      this.placingObject = null;
      this.chart.setChartMode(ChartMode.CHART_MODE_RESIZE);
    } else {
      this.hold(object, object.placingAnchor, pointer);
    }
  }

  private showTouchControls(finger: Point, object: TAObject): void {
    this.controls.show(finger, {
      edit: () => this.openSettings(object),
      remove: () => {
        // the mode ends with its drawing, as at the Escape key
        if (object === this.placingObject) this.chart.setChartMode(ChartMode.CHART_MODE_NORMAL);
        else this.removeObject(object);
        this.chart.environment.trackEvent('TA remove', 'Delete button');
      },
    });
  }

  /** The mouse may still rest on a drawing that is gone. */
  private openSettings(object: TAObject): void {
    if (this.objects.includes(object)) this.dialogs.open(object);
  }

  /** What is wrong with the settings of one drawing must not cost the user the others. */
  private eachVisible(objects: readonly TAObject[], visit: (object: TAObject) => void): void {
    const { plotRect, timeAxis } = this.pane;
    const firstBar = timeAxis.xToBar(plotRect.left - px(LABEL_REACH)) - 1;
    const lastBar = timeAxis.xToBar(plotRect.right + px(LABEL_REACH)) + 1;
    for (const object of objects) {
      try {
        if (object.isVisible(firstBar, lastBar)) visit(object);
      } catch (failure) {
        this.report(`TAlayer: ${object.id}: ${messageOf(failure)}`, failure);
      }
    }
  }

  private debug(text: string): void {
    this.chart.environment.getLogger().debug(text);
  }

  private report(text: string, failure: unknown): void {
    this.debug(text);
    this.chart.environment.getLogger().error(text, failure);
  }
}

const messageOf = (failure: unknown) => (failure instanceof Error ? failure.message : String(failure));
