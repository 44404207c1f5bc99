import type { DrawingCanvas } from '../draw/drawing-canvas';
import type { FinanceChart } from './finance-chart';

/** Draws a part of the chart. When that fails, the rest is drawn all the same. */
export function drawStep(chart: FinanceChart, canvas: DrawingCanvas, name: string, draw: () => void): void {
  try {
    canvas.isolate(draw);
  } catch (failure) {
    chart.environment.getLogger().debug(name);
    chart.environment.getLogger().error(name, failure);
  }
}
