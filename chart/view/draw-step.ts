import type { DrawingCanvas } from '../ground/draw/drawing-canvas';
import type { Logger } from '../ground/log/logger';

/** Draws a part of the chart. When that fails, the rest is drawn all the same. */
export function drawStep(logger: Logger, canvas: DrawingCanvas, name: string, draw: () => void): void {
  try {
    canvas.isolate(draw);
  } catch (failure) {
    logger.debug(name);
    logger.error(name, failure);
  }
}
