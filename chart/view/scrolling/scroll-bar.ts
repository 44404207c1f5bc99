/*
 * Shows a thumb while the bars in view change, and takes it away a second after the last change.
 * One timer does for a whole run of changes: later calls of `show` only renew `lastShown`, and
 * `hide` waits on for what is left. The pending timer also tells `draw` that the thumb is to be
 * seen.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { VisibleRange } from '../../model/range/visible-range';
import { drawThumb } from '../../plot/overlays/scroll-thumb';

const SHOWN_TIME = 1000;

/** Tells which part of all bars is in view, for a second after that changed. */
export class ScrollBar {
  private hiding: ReturnType<typeof setTimeout> | undefined;
  private lastShown = 0;

  constructor(
    private readonly range: VisibleRange,
    private readonly requestRedraw: () => void,
  ) {}

  show(): void {
    this.lastShown = performance.now();
    if (this.hiding) return;
    this.hiding = setTimeout(() => this.hide(), SHOWN_TIME);
    this.requestRedraw();
  }

  draw(canvas: DrawingCanvas, barCount: number): void {
    if (!this.hiding) return;
    const { position, requestedCount } = this.range;
    drawThumb(canvas, Math.round((Math.max(barCount, 1) / requestedCount) * canvas.width), position);
  }

  destroy(): void {
    clearTimeout(this.hiding);
  }

  private hide(): void {
    // Shown at 0 and again at 700 ms, the timer fires at 1000, finds 700 ms left and waits once
    // more.
    const rest = this.lastShown + SHOWN_TIME - performance.now();
    this.hiding = rest > 0 ? setTimeout(() => this.hide(), rest) : undefined;
    if (!this.hiding) this.requestRedraw();
  }
}
