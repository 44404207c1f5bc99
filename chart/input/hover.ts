/*
 * Finds what the mouse points at and shows it by the cursor and by highlighting a drawing.
 * `update` asks the price axes first, then the drawings, then the layers of the pane, and the
 * first that answers wins. The result stays in `object` and `priceAxis` until the next `update` or
 * `clear`, so a caller who wants to compare must keep the old object before updating.
 */
import type { PriceAxis } from '../axes/price-axis';
import type { HitTestResult } from '../drawings/ta-layer';
import { NO_HIT, TAMode } from '../drawings/ta-layer';
import type { HoveredObject } from '../layers/hovered-object';
import type { FinanceChart } from '../view/finance-chart';
import type { DrawingGestures } from './drawing-gestures';
import type { MotionEvent } from './motion-event';
import { isOnButton, paneAt, priceAxisAt } from './places';

/**
 * Modes that hovering must not overwrite, neither when the mouse arrives nor when it leaves.
 */
const FIXED = [TAMode.SELECTED, TAMode.MANIPULATING, TAMode.DRAWING];

/** What is under the mouse, which its shape tells. Fingers hover over nothing. */
export class Hover {
  object: HoveredObject | null = null;
  /** A drag from here stretches the prices. */
  priceAxis: PriceAxis | null = null;
  private highlighted: HitTestResult = NO_HIT;

  constructor(
    private readonly chart: FinanceChart,
    private readonly drawing: DrawingGestures,
  ) {}

  update(event: MotionEvent): void {
    const { chart } = this;
    this.priceAxis = priceAxisAt(chart, event);
    // Over a price axis no drawing counts as hit, which also takes the highlight off the last one.
    const hit = this.priceAxis ? NO_HIT : this.drawing.hitTest(event);
    this.highlight(hit);
    if (hit.object) this.object = { taObject: hit.object };
    else if (this.priceAxis) this.object = null;
    else this.object = paneAt(chart, event)?.hitTest(event.x, event.y) ?? null;

    // A drag handle wins over the pointer shape, even on an object that can be clicked.
    if (this.object?.dragHandler?.contains(event.x, event.y)) chart.setCursor('move');
    else chart.setCursor(this.object || isOnButton(chart, event) ? 'pointer' : 'default');
  }

  /** Whether the mouse is still on what it was on. */
  isOn(before: HoveredObject | null): boolean {
    // Each `update` wraps a drawing in a new object, so the wrappers differ even while the mouse
    // rests on one drawing. What they hold is compared instead. With nothing under the mouse the
    // answer is false, also if nothing was there before.
    const subject = (object: HoveredObject) => object.taObject ?? object.idea?.idea ?? object;
    return this.object !== null && before !== null && subject(this.object) === subject(before);
  }

  clear(): void {
    this.highlight(NO_HIT);
    this.object = null;
    this.priceAxis = null;
  }

  private highlight(hit: HitTestResult): void {
    const before = this.highlighted;
    // Still the same drawing, or still none: without this, each move of the mouse would ask for a
    // redraw.
    if (hit.object === before.object) return;
    this.highlighted = hit;
    this.setMode(before, TAMode.IDLE);
    this.setMode(hit, TAMode.HOVER);
    this.chart.invalidate();
  }

  /** A drawing that is selected or being placed keeps its looks. */
  private setMode({ object }: HitTestResult, mode: TAMode): void {
    if (object && !FIXED.includes(object.mode)) object.setMode(mode);
  }
}
