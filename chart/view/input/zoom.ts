import { devicePixelRatio } from '../../ground/draw/constants';
import type { ChartEnvironment } from '../../model/environment';
import type { VisibleRange } from '../../model/range/visible-range';

/** A notch of a mouse's wheel; the browser divides it by the pixel ratio. */
const NOTCH = 120;
/** Touchpads report a turn in many small parts; so many milliseconds of them are one step. */
const STEP_TIME = 80;

/** Zooms step by step, and tells the page. */
export class Zoom {
  private handler: ((visibleBars: number) => void) | null = null;
  private lastStep = -Infinity;

  constructor(
    private readonly chart: { readonly environment: ChartEnvironment },
    private readonly range: VisibleRange,
  ) {}

  setZoomHandler(handler: ((visibleBars: number) => void) | null): void {
    this.handler = handler;
  }

  /** In for a factor above 1, out below. */
  step(factor: number): void {
    const visible = this.range.zoom(factor);
    this.handler?.(visible);
  }

  turnWheel(delta: number, time: number): void {
    if (Math.abs(delta) * devicePixelRatio() < NOTCH && time - this.lastStep < STEP_TIME) return;
    this.lastStep = time;
    this.step(delta);
    if (delta !== 1) {
      this.chart.environment.trackEvent('Mouse wheel zoom', delta > 1 ? 'Zoom In' : 'Zoom Out');
    }
  }
}
