import type { MotionEvent } from '../../ground/motion-event';
import type { PriceAxis } from '../../model/axes/price-axis';
import { TAMode } from '../../plot/drawings/ta-mode';
import type { TAObject } from '../../plot/drawings/ta-object';
import type { HoveredObject } from '../../plot/hovered-object';
import type { DrawingGestures } from './drawing-gestures';
import type { GestureChart } from './gestures';
import { isOnButton, paneAt, priceAxisAt } from './places';

const FIXED = [TAMode.SELECTED, TAMode.MANIPULATING, TAMode.DRAWING];

/** What is under the mouse, which its shape tells. Fingers hover over nothing. */
export class Hover {
  /** None under a drawing. */
  object: HoveredObject | null = null;
  /** A drag from here stretches the prices. */
  priceAxis: PriceAxis | null = null;
  private highlighted: TAObject | null = null;

  constructor(
    private readonly chart: GestureChart,
    private readonly drawing: DrawingGestures,
  ) {}

  get taObject(): TAObject | null {
    return this.highlighted;
  }

  /** Whatever the mouse is on; the same for as long as it stays there. */
  get target(): object | null {
    return this.taObject ?? this.object;
  }

  update(event: MotionEvent): void {
    const { chart } = this;
    this.priceAxis = priceAxisAt(chart, event);
    const hit = this.priceAxis ? null : this.drawing.hitTest(event);
    this.highlight(hit);
    if (hit || this.priceAxis) this.object = null;
    else this.object = paneAt(chart, event)?.hitTest(event.x, event.y) ?? null;

    if (this.object?.dragHandler?.contains(event.x, event.y)) chart.cursors.setCursor('move');
    else chart.cursors.setCursor(this.target || isOnButton(chart, event) ? 'pointer' : 'default');
  }

  clear(): void {
    this.leaveDrawing();
    this.object = null;
    this.priceAxis = null;
  }

  leaveDrawing(): void {
    this.highlight(null);
  }

  private highlight(hit: TAObject | null): void {
    const before = this.highlighted;
    this.highlighted = hit;
    if (hit !== before) this.setMode(before, TAMode.IDLE);
    // also when it is the same: the Escape key may have deselected it under the mouse
    this.setMode(hit, TAMode.HOVER);
  }

  /** A drawing that is selected or being placed keeps its looks. */
  private setMode(object: TAObject | null, mode: TAMode): void {
    if (object && !FIXED.includes(object.mode)) object.setMode(mode);
  }
}
