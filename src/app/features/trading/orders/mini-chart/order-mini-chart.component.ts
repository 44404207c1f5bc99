/*
 * Draws a list of prices as a filled line on a canvas with Chart.js. The chart is made on the
 * first draw, once the canvas exists, and from then on each change of the points only replaces its
 * data. The two usual axes are hidden; a plugin of its own adds the price axis. The component owns
 * the chart and destroys it when it goes.
 */
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Chart, ChartConfiguration } from 'chart.js';
import { WindowRef } from '@core/window-ref';
import { CHART_FACTORY, color } from '@ui/small-charts/chart-factory';
import { fadingFill } from '@ui/small-charts/fading-fill';
import { readCssVariable } from '@ui/small-charts/read-css-variable';
import { customYAxis } from './custom-y-axis';

/** A line of prices, oldest first. */
@Component({
  selector: 'kx-order-mini-chart',
  imports: [TranslatePipe],
  template: `<canvas #canvas role="img" [attr.aria-label]="'orders.chart.label' | translate"></canvas>`,
  host: { class: 'relative block w-full overflow-hidden' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderMiniChartComponent {
  readonly points = input.required<readonly number[]>();
  readonly precision = input(2);
  readonly theme = input('blue');

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly window = inject(WindowRef).NativeWindow;
  private readonly createChart = inject(CHART_FACTORY);
  /**
   * Unset until the first draw that gets a canvas context, hence the `?.` on destruction.
   */
  private chart?: Chart;

  constructor() {
    afterRenderEffect(() => this.draw(this.points()));
    // Chart.js keeps its own record of each chart and listens for resizing, so dropping the
    // reference alone wouldn't free it.
    inject(DestroyRef).onDestroy(() => this.chart?.destroy());
  }

  private draw(points: readonly number[]): void {
    const context = this.canvas().nativeElement.getContext('2d');
    if (!context) return;
    const chart = (this.chart ??= this.createChart(context, this.configuration()));
    // The labels are just positions, 0, 1 and 2 for three points. They are made anew only when the
    // count changes, not when a price does.
    if (chart.data.labels?.length !== points.length) chart.data.labels = [...points.keys()];
    // A copy, because Chart.js hooks into the array it is given, while the input belongs to the
    // parent and is readonly.
    for (const line of chart.data.datasets) line.data = [...points];
    chart.update('none');
  }

  private configuration(): ChartConfiguration {
    const variable = (name: string) => readCssVariable(this.window, name) ?? '';
    const shade = (name: string) => variable(`--kx-theme-${this.theme()}${name}`);
    // For the theme 'blue' these read `--kx-theme-blue`, `--kx-theme-blue-light` and
    // `--kx-theme-blue-lighter`. A variable that can't be read becomes an empty string.
    const [line, top, bottom] = [shade(''), shade('-light'), shade('-lighter')];
    return {
      type: 'line',
      data: { datasets: [{ data: [], borderColor: line, borderWidth: 1.5, tension: 0.2, fill: 'origin' }] },
      options: {
        animation: false,
        events: [],
        maintainAspectRatio: false,
        // one wash for the line: set on the data, it would be made again for each of its points
        elements: { line: { backgroundColor: fadingFill(top, bottom) }, point: { radius: 0 } },
        // switched off whole: hidden labels are still laid out for each point, at every price
        plugins: Object.fromEntries(['legend', 'tooltip', 'datalabels'].map((plugin) => [plugin, false])),
        scales: { x: { display: false }, y: { display: false, ticks: { autoSkip: true, maxTicksLimit: 5 } } },
      },
      plugins: [
        customYAxis({
          fontFamily: variable('--font-sans'),
          fontColor: color(variable('--color-black')).alpha(0.5).rgbString() ?? 'black',
          precision: this.precision,
        }),
      ],
    };
  }
}
