/*
 * Draws a still little line chart on the given canvas and returns it, so that its life is in the
 * caller's hands. Whether the values rose or fell from first to last decides the colours.
 */
import type { Injector } from '@angular/core';
import type { Chart } from 'chart.js';
import { WindowRef } from '@core/window-ref';
import { CHART_FACTORY, color } from '@ui/small-charts/chart-factory';
import { fadingFill } from '@ui/small-charts/fading-fill';
import { readCssVariable } from '@ui/small-charts/read-css-variable';
import { lineOf } from './figures';

export function drawLine(injector: Injector, context: CanvasRenderingContext2D, values: number[]): Chart {
  const { direction, min, max } = lineOf(values);
  const window = injector.get(WindowRef).NativeWindow;
  // A rising line reads `--kx-theme-blue` and its two lighter shades. The canvas can't resolve CSS
  // variables, so their values are read first, with gray for a missing one.
  const [line, light, lighter] = ['', '-light', '-lighter'].map((shade) =>
    color(readCssVariable(window, `--kx-theme-${direction}${shade}`) ?? 'gray').rgbString(),
  ) as [string, string, string];

  // The labels are just the positions, one for each value. Values from 10 to 20 get an axis from 7
  // to 21.
  return injector.get(CHART_FACTORY)(context, {
    type: 'line',
    data: {
      labels: [...values.keys()],
      datasets: [
        {
          data: values,
          borderColor: line,
          borderWidth: 1.5,
          pointRadius: 0,
          fill: 'start',
          backgroundColor: fadingFill(light, lighter),
        },
      ],
    },
    options: {
      responsive: true,
      maintainAspectRatio: false,
      animation: false,
      // a tap is the card's
      events: [],
      layout: { autoPadding: false },
      scales: { x: { display: false }, y: { display: false, min, max } },
      plugins: { legend: { display: false }, tooltip: { enabled: false }, datalabels: { display: false } },
    },
  });
}
