import type { MotionEvent } from '../../ground/motion-event';
import type { PriceAxis } from '../../model/axes/price-axis';
import { NO_HIT, TAMode, type HitTestResult, type TAObject } from '../../plot/drawings/ta-layer';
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
  private highlighted: HitTestResult = NO_HIT;

  constructor(
    private readonly chart: GestureChart,
    private readonly drawing: DrawingGestures,
  ) {}

  get taObject(): TAObject | null {
    return this.highlighted.object;
  }

  /** Whatever the mouse is on; the same for as long as it stays there. */
  get target(): object | null {
    return this.taObject ?? this.object;
  }

  update(event: MotionEvent): void {
    const { chart } = this;
    this.priceAxis = priceAxisAt(chart, event);
    const hit = this.priceAxis ? NO_HIT : this.drawing.hitTest(event);
    this.highlight(hit);
    if (hit.object || this.priceAxis) this.object = null;
    else this.object = paneAt(chart, event)?.hitTest(event.x, event.y) ?? null;

    if (this.object?.dragHandler?.contains(event.x, event.y)) chart.cursors.setCursor('move');
    else chart.cursors.setCursor(this.target || isOnButton(chart, event) ? 'pointer' : 'default');
  }

  clear(): void {
    this.highlight(NO_HIT);
    this.object = null;
    this.priceAxis = null;
  }

  private highlight(hit: HitTestResult): void {
    const before = this.highlighted;
    if (hit.object === before.object) return;
    this.highlighted = hit;
    this.setMode(before, TAMode.IDLE);
    this.setMode(hit, TAMode.HOVER);
    this.chart.picture.invalidate();
  }

  /** A drawing that is selected or being placed keeps its looks. */
  private setMode({ object }: HitTestResult, mode: TAMode): void {
    if (object && !FIXED.includes(object.mode)) object.setMode(mode);
  }
}
