import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { Series } from '../../model/data/array-math';
import type { LayerDrawingContext } from './drawing-context';

/**
 * Adds the values in view to the path. "leftwards" is a line of its own from the newest to the oldest; "back" goes on
 * from where the path stands, from the oldest to the newest. Answers with the columns where it began and ended.
 */
export function traceValues(
  canvas: DrawingCanvas,
  context: LayerDrawingContext,
  series: Series,
  way: 'leftwards' | 'back',
): { from: number; to: number } {
  const { firstBar, lastBar, lastX, barStep } = context;
  const leftwards = way === 'leftwards';
  // the line goes on to the bar behind the price axis
  const newest = Math.min(lastBar + 1, series.length - 1);
  let [from, to] = [NaN, NaN];
  for (let i = 0; i <= newest - firstBar; i++) {
    const bar = leftwards ? newest - i : firstBar + i;
    if (Number.isNaN(series[bar])) continue;
    to = lastX - (lastBar - bar) * barStep;
    const y = Math.round(context.valueToY(series[bar]));
    if (Number.isNaN(from)) from = to;
    if (leftwards && from === to) canvas.moveTo(to, y);
    else canvas.lineTo(to, y);
  }
  return { from, to };
}
