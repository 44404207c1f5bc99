import type { Injector } from '@angular/core';
import type { Chart, ScriptableContext } from 'chart.js';
import { WindowRef } from '@core/window-ref';
import { CHART_FACTORY, color } from '@ui/small-charts/chart-factory';
import { readCssVariable } from '@ui/small-charts/read-css-variable';
import { lineOf } from './figures';

export function drawLine(injector: Injector, context: CanvasRenderingContext2D, values: number[]): Chart {
  const { direction, min, max } = lineOf(values);
  const window = injector.get(WindowRef).NativeWindow;
  const [line, light, lighter] = ['', '-light', '-lighter'].map((shade) =>
    color(readCssVariable(window, `--kx-theme-${direction}${shade}`) ?? 'gray').rgbString(),
  ) as [string, string, string];

  const gradient = ({ chart: { chartArea } }: ScriptableContext<'line'>) => {
    if (!chartArea) return undefined;
    const fill = context.createLinearGradient(0, chartArea.top, 0, chartArea.bottom);
    fill.addColorStop(0, light);
    fill.addColorStop(1, lighter);
    return fill;
  };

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
          backgroundColor: gradient,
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
