import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import type { Chart, ChartConfiguration } from 'chart.js';
import { color } from 'chart.js/helpers';
import type { RatingChartPoint } from '@sdk/arrangement/copy-trade-sections';
import { InViewportDirective } from '@ui/scroll/in-viewport.directive';
import { CHART_FACTORY } from '@ui/small-charts/chart-factory';
import { readCssVariable } from '@ui/small-charts/read-css-variable';
import { DAY, valueBounds, dayTicks, dayText } from './curve';

/** Results over time, blue above zero and red below: a bare sparkline, or with its axes. Drawn once it is seen. */
@Component({
  selector: 'kx-copy-chart',
  imports: [InViewportDirective],
  template: `<canvas
    #canvas
    aria-hidden="true"
    class="absolute size-full"
    kxInViewport
    (entered)="isSeen.set(true)"
  ></canvas>`,
  host: { class: 'relative block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CurveComponent {
  readonly data = input.required<readonly RatingChartPoint[] | null | undefined>();
  readonly hasAxes = input(false);
  readonly maxFixed = input(false);

  protected readonly isSeen = signal(false);
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  constructor() {
    const draw = inject(CHART_FACTORY);
    afterRenderEffect((onCleanup) => {
      const points = (this.data() ?? []).map(({ time, value }) => ({ x: time ?? 0, y: value ?? 0 }));
      const context = this.isSeen() && points.length > 0 && this.canvas().nativeElement.getContext('2d');
      if (!context) return;
      const chart = draw(context, configuration(points, this.hasAxes(), this.maxFixed()));
      onCleanup(() => chart.destroy());
    });
  }
}

function configuration(
  points: { x: number; y: number }[],
  hasAxes: boolean,
  maxFixed: boolean,
): ChartConfiguration {
  const values = points.map(({ y }) => y);
  const isSingle = points.length === 1;
  const data = isSingle
    ? [-DAY, 0, DAY].flatMap((shift) => points.map(({ x, y }) => ({ x: x + shift, y })))
    : points;
  const times = data.map(({ x }) => x);
  const [from, to] = [Math.min(...times), Math.max(...times)];
  const isDot = isSingle && hasAxes;
  const axis = { display: hasAxes, grid: { color: themed('--color-light', 0.1) } };
  const font = { size: 10, weight: 500 };
  return {
    type: 'line',
    data: {
      datasets: [
        {
          data: isDot ? points : data,
          borderWidth: 1.5,
          cubicInterpolationMode: 'monotone',
          tension: 0.4,
          fill: 'origin',
          pointRadius: isDot ? 5 : 0,
          pointBorderWidth: 1.5,
          borderColor: ({ chart }: { chart: Chart }) => paint(chart, values, 1, 1),
          backgroundColor: ({ chart }: { chart: Chart }) => paint(chart, values, 0.4, 0.1),
        },
      ],
    },
    options: {
      animation: false,
      maintainAspectRatio: false,
      events: [],
      plugins: { legend: { display: false }, tooltip: { enabled: false }, datalabels: { display: false } },
      scales: {
        x: {
          ...axis,
          type: 'linear',
          min: from,
          max: to,
          afterBuildTicks: (scale) => (scale.ticks = dayTicks(from, to).map((value) => ({ value }))),
          ticks: {
            font,
            maxRotation: 0,
            align: isSingle ? 'center' : 'start',
            callback: (time) => dayText(Number(time)),
          },
        },
        y: {
          ...axis,
          ...valueBounds(values, maxFixed),
          position: 'right',
          ticks: { font, includeBounds: false },
        },
      },
    },
  };
}

const themed = (name: string, opacity: number) =>
  color(readCssVariable(window, name) ?? 'gray')
    .alpha(opacity)
    .rgbString() ?? 'gray';

/** Its opacity goes from `far` at the outermost values to `near` at zero. */
function paint({ ctx, chartArea, scales }: Chart, values: readonly number[], far: number, near: number) {
  const scale = scales['y'];
  if (!chartArea || !scale) return undefined;
  const [low, high] = [Math.min(...values), Math.max(...values)];
  const crosses = low < 0 && high > 0;
  const [top, bottom] = crosses
    ? [scale.getPixelForValue(high), scale.getPixelForValue(low)]
    : [chartArea.top, chartArea.bottom];
  if (!Number.isFinite(top + bottom)) return undefined;
  const zero = crosses ? high / (high - low) : Number(low >= 0);
  const gradient = ctx.createLinearGradient(0, top, 0, bottom);
  if (zero > 0) {
    gradient.addColorStop(0, themed('--kx-theme-blue', far));
    gradient.addColorStop(zero, themed('--kx-theme-blue', near));
  }
  if (zero < 1) {
    gradient.addColorStop(zero, themed('--kx-theme-red', near));
    gradient.addColorStop(1, themed('--kx-theme-red', far));
  }
  return gradient;
}
