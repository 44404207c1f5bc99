import { DrawUtils } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';

/** Left and right end of the thumb on a track that begins at 0. */
export function thumb(track: number, content: number, position: number): [left: number, right: number] {
  const ratio = Math.max(content / track, 1);
  const length = track / ratio;
  const right = Math.min(Math.round(Math.max(position / ratio, 0) + length), track);
  return [Math.max(Math.trunc(right - length), 0), right];
}

/** Along the bottom of the canvas. `content` is the width of all bars, `position` where the view begins. */
export function drawThumb(canvas: DrawingCanvas, content: number, position: number): void {
  const { GAP, SCROLL_BAR_HEIGHT } = DrawUtils;
  const [left, right] = thumb(canvas.width - 2 * GAP, content - 2 * GAP, position);
  const top = canvas.height - SCROLL_BAR_HEIGHT;
  canvas.fillRectWithColor('rgba(124, 124, 124, 0.6)', GAP + left, top, right - left, SCROLL_BAR_HEIGHT);
}
