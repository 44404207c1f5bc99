/*
 * Draws a series of prices on a canvas, and loads the drawing code only when there is something to
 * draw. The viewport directive calls draw, which takes the values, imports the drawing module, and
 * ties the resulting chart to the life of the component. The content is positioned absolutely, so
 * whoever places the chart must give it a size.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  Injector,
  inject,
  input,
  viewChild,
} from '@angular/core';
import type { SectionChartPoint } from '@sdk/arrangement/home-sections';
import { InViewportDirective } from '@ui/scroll/in-viewport.directive';

/** A small line of prices, as large as its host. It is drawn once, when it first comes into view. */
@Component({
  selector: 'kx-line-chart',
  imports: [InViewportDirective],
  template: `
    <span kxInViewport class="absolute inset-0" (entered)="draw()">
      <canvas #canvas class="size-full" height="1" width="1"></canvas>
    </span>
  `,
  host: { 'aria-hidden': 'true', class: 'block contain-paint' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LineChartComponent {
  readonly ChartData = input<readonly SectionChartPoint[] | null>();

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly injector = inject(Injector);
  private readonly life = inject(DestroyRef);
  private isDrawn = false;

  protected async draw(): Promise<void> {
    // A missing list counts as empty, and a point without a value as 0: 5, null, 7 becomes 5, 0,
    // 7.
    const values = (this.ChartData() ?? []).map(({ value }) => value ?? 0);
    if (this.isDrawn || !values.length) return;
    // Set before the import is awaited, so a second call during loading stops at the check above.
    // An empty list leaves it unset, and a later call can still draw.
    this.isDrawn = true;
    // the figures don't wait for the charting library
    const { drawLine } = await import('./draw-line');
    // The component may have been destroyed while the module loaded; then no chart is made that
    // nobody would clean up.
    const context = !this.life.destroyed && this.canvas().nativeElement.getContext('2d');
    if (!context) return;
    const chart = drawLine(this.injector, context, values);
    this.life.onDestroy(() => chart.destroy());
  }
}
