/*
 * Shows a thumb at the bottom of the chart for as long as its timer runs. `show` starts the timer
 * and asks for a redraw, `draw` paints only while the timer is set, and `hide` ends it with a last
 * redraw that leaves the thumb out.
 */
import { DrawUtils } from '../draw/constants';
import type { DrawingCanvas } from '../draw/drawing-canvas';
import type { FinanceChart } from '../view/finance-chart';

const SHOWN_TIME = 1000;

/** Left and right end of the thumb on a track that begins at 0. */
export function thumb(track: number, content: number, position: number): [left: number, right: number] {
  // A track of 100, content of 400 and position 300 give a ratio of 4, a length of 25 and the ends
  // 75 and 100. Content shorter than the track fills it.
  const ratio = Math.max(content / track, 1);
  const length = track / ratio;
  const right = Math.min(Math.round(Math.max(position / ratio, 0) + length), track);
  return [Math.max(Math.trunc(right - length), 0), right];
}

/** Tells which part of all bars is in view, for a second after that changed. */
export class ScrollBar {
  private hiding: ReturnType<typeof setTimeout> | undefined;
  private lastShown = 0;

  constructor(private readonly chart: FinanceChart) {}

  show(): void {
    this.lastShown = performance.now();
    // A running timer is left alone; `hide` sees the later `lastShown` and waits for the rest.
    if (this.hiding) return;
    this.hiding = setTimeout(() => this.hide(), SHOWN_TIME);
    this.chart.requestRedraw();
  }

  draw(canvas: DrawingCanvas): void {
    const { range, store } = this.chart;
    if (!this.hiding || !store) return;
    const { width, height } = this.chart.canvas;
    const { GAP, SCROLL_BAR_HEIGHT } = DrawUtils;
    // The width of all bars at the present zoom: 1000 bars with 100 requested on 800 pixels make
    // 8000.
    const content = Math.round((Math.max(store.lastBarIndex + 1, 1) / range.requestedCount) * width);
    const [left, right] = thumb(width - 2 * GAP, content - 2 * GAP, range.position);
    const top = height - SCROLL_BAR_HEIGHT;
    canvas.fillRectWithColor('rgba(124, 124, 124, 0.6)', GAP + left, top, right - left, SCROLL_BAR_HEIGHT);
  }

  destroy(): void {
    clearTimeout(this.hiding);
  }

  private hide(): void {
    // Shown at 0 and again at 400, the timer fires at 1000 and is set for another 400.
    const rest = this.lastShown + SHOWN_TIME - performance.now();
    this.hiding = rest > 0 ? setTimeout(() => this.hide(), rest) : undefined;
    if (!this.hiding) this.chart.requestRedraw();
  }
}
