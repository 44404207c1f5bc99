/*
 * Draws timed values as a line chart, with days along the bottom and the value axis on the right.
 * A render effect reads the inputs and the canvas width, thins the points to what that width can
 * show and gives the configuration to the chart factory. The colours are callbacks, because the
 * gradients depend on where the chart has placed its plot area and its zero line.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  inject,
  input,
  viewChild,
} from '@angular/core';
import type { Chart, ChartConfiguration } from 'chart.js';
import type { RatingChartPoint } from '@sdk/arrangement/copy-trade-sections';
import { CHART_FACTORY } from '@ui/small-charts/chart-factory';
import { type Point, dayText, dayTicks, pointsOf, spread, thinned, valueBounds } from './curve';
import { LINE_WIDTH, curvePaint, themed } from './curve-paint';

/** Results over time, with both axes. */
@Component({
  selector: 'kx-copy-chart',
  template: '<canvas #canvas aria-hidden="true" class="absolute size-full"></canvas>',
  host: { class: 'relative block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CurveComponent {
  readonly data = input.required<readonly RatingChartPoint[] | null | undefined>();
  /**
   * Values from 10 to 50 give an axis from 0 to 54, or from 0 to 50 when this is set.
   */
  readonly maxFixed = input(false);

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  constructor() {
    const draw = inject(CHART_FACTORY);
    // It has to run after rendering, since the canvas has no width to read before that. New data
    // or a change of maxFixed runs it again.
    afterRenderEffect((onCleanup) => {
      const canvas = this.canvas().nativeElement;
      const points = thinned(pointsOf(this.data()), canvas.clientWidth);
      // Without points this is false and no chart is made; the one of the previous run is gone by
      // then.
      const context = points.length > 0 && canvas.getContext('2d');
      if (!context) return;
      const chart = draw(context, configuration(points, this.maxFixed()));
      // Chart.js refuses a second chart on a canvas that is still in use, so the old one must go
      // before the next run draws.
      onCleanup(() => chart.destroy());
    });
  }
}

function configuration(points: readonly Point[], maxFixed: boolean): ChartConfiguration {
  const values = points.map(({ y }) => y);
  const isSingle = points.length === 1;
  // Only the ends of the time axis come from the spread points; the data stays as it is. A lone
  // point on day 10 gets an axis from day 9 to day 11 and shows as a dot in the middle.
  const times = spread(points).map(({ x }) => x);
  const [from, to] = [Math.min(...times), Math.max(...times)];
  const grid = { color: themed('--color-light', 0.1) };
  const font = { size: 10, weight: 500 };
  return {
    type: 'line',
    data: {
      datasets: [
        {
          data: [...points],
          borderWidth: LINE_WIDTH,
          cubicInterpolationMode: 'monotone',
          tension: 0.4,
          fill: 'origin',
          pointRadius: isSingle ? 5 : 0,
          pointBorderWidth: LINE_WIDTH,
          borderColor: ({ chart }: { chart: Chart }) => paintOf(chart, values)?.line,
          backgroundColor: ({ chart }: { chart: Chart }) => paintOf(chart, values)?.fill,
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
          grid,
          type: 'linear',
          min: from,
          max: to,
          // Replaces the library's round numbers by midnights. From day 1.5 to day 20.2 there are
          // 19 of them, so every third is taken: 2, 5, 8, 11, 14, 17 and 20.
          afterBuildTicks: (scale) => (scale.ticks = dayTicks(from, to).map((value) => ({ value }))),
          ticks: {
            font,
            maxRotation: 0,
            align: isSingle ? 'center' : 'start',
            callback: (time) => dayText(Number(time)),
          },
        },
        y: {
          grid,
          ...valueBounds(values, maxFixed),
          position: 'right',
          ticks: { font, includeBounds: false },
        },
      },
    },
  };
}

/**
 * Gives undefined until the chart has its layout, as the colour callbacks may be called earlier.
 * The plot area supplies top and bottom, the value axis supplies the row of a value.
 */
function paintOf({ ctx, chartArea, scales: { y } }: Chart, values: readonly number[]) {
  return (
    chartArea && y && curvePaint(ctx, values, { ...chartArea, rowOf: (value) => y.getPixelForValue(value) })
  );
}
