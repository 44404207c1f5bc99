/*
 * Sets up Chart.js when this module is first loaded, and offers chart creation and a palette as
 * injection tokens. The registrations and defaults apply to the charting library as a whole and
 * must have run before the first chart is made, which importing from here ensures.
 */
import { InjectionToken } from '@angular/core';
import {
  ArcElement,
  BarController,
  BarElement,
  CategoryScale,
  Chart,
  type ChartConfiguration,
  DoughnutController,
  Filler,
  Legend,
  LineController,
  LineElement,
  LinearScale,
  PointElement,
  Tooltip,
} from 'chart.js';
import dataLabels from 'chartjs-plugin-datalabels';
import { readCssVariable } from './read-css-variable';

export { color } from 'chart.js/helpers';

// whoever imports this file loads the charting library: only screens that draw small charts do
Chart.register(LineController, LineElement, PointElement, BarController, BarElement, DoughnutController);
Chart.register(ArcElement, CategoryScale, LinearScale, Filler, Legend, Tooltip);

// Read once at load: a style variable that changes later doesn't reach these defaults.
Chart.defaults.font.family = readCssVariable(window, '--font-sans') ?? 'sans-serif';
Chart.defaults.color = readCssVariable(window, '--color-medium') ?? 'gray';
Object.assign(Chart.defaults.plugins.legend.labels, {
  usePointStyle: true,
  pointStyle: 'circle',
  boxHeight: 8,
});

/** Values are written beside their points unless the configuration switches `datalabels` off. */
export function createCanvasChart(
  context: CanvasRenderingContext2D,
  configuration: ChartConfiguration,
): Chart {
  const { canvas } = context;
  // Shrinking the canvas to one pixel lets the browser give back its drawing memory, even if
  // something still holds the canvas. Chart.js calls this after destroy().
  const releaseMemory = {
    id: 'onAfterDestroy',
    afterDestroy(): void {
      canvas.width = canvas.height = 1;
      context.clearRect(0, 0, 1, 1);
    },
  };
  return new Chart(context, {
    ...configuration,
    plugins: [...(configuration.plugins ?? []), dataLabels, releaseMemory],
  });
}

export const CHART_FACTORY = new InjectionToken('chartjs_token', { factory: () => createCanvasChart });

export const CHART_COLORS = new InjectionToken<readonly string[]>('chartjs-colors_token', {
  factory: () => ['#c9356e', '#3582c4', '#00a32a', '#d67709', '#b35eb1', '#e65054', '#8a2424'],
});
