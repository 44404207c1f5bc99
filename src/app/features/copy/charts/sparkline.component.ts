/*
 * Paints a small curve straight onto a canvas the first time the canvas enters the viewport. The
 * data becomes points, a lone one being spread to three; draw maps them to pixels, and smoothed
 * joins them with Bézier curves. The colours and the value range come from the helpers that the
 * full chart uses too.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { splineCurveMonotone } from 'chart.js/helpers';
import type { RatingChartPoint } from '@sdk/arrangement/copy-trade-sections';
import { InViewportDirective } from '@ui/scroll/in-viewport.directive';
import { type Point, pointsOf, spread, valueBounds } from './curve';
import { LINE_WIDTH, curvePaint } from './curve-paint';

/**
 * A bare curve in a band of fixed size, drawn when it is first seen. By hand: a chart of the library costs a phone
 * several frames, and the cards come by the dozen.
 */
@Component({
  selector: 'kx-copy-line-chart',
  imports: [InViewportDirective],
  template: `<canvas
    #canvas
    aria-hidden="true"
    class="absolute size-full"
    kxInViewport
    (entered)="drawOnce(canvas)"
  ></canvas>`,
  host: { class: 'relative block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SparklineComponent {
  readonly data = input.required<readonly RatingChartPoint[] | null>();

  /**
   * Not a signal, as the template doesn't depend on it. It keeps the curve from being painted
   * again whenever the canvas scrolls back into view.
   */
  private isDrawn = false;

  protected drawOnce(canvas: HTMLCanvasElement): void {
    if (!this.isDrawn && this.data()?.length) draw(canvas, spread(pointsOf(this.data())));
    this.isDrawn = true;
  }
}

function draw(canvas: HTMLCanvasElement, points: readonly Point[]): void {
  const { clientWidth: width, clientHeight: height } = canvas;
  // Setting the size of a canvas clears it and resets its context, so this has to come before the
  // scaling and the painting. A width of 300 at a pixel ratio of 2 gives 600 real pixels.
  Object.assign(canvas, { width: width * devicePixelRatio, height: height * devicePixelRatio });
  const values = points.map(({ y }) => y);
  const times = points.map(({ x }) => x);
  const [from, to] = [Math.min(...times), Math.max(...times)];
  const { min, max } = valueBounds(values);
  // The highest bound lies in row 0 and the lowest at the full height. With bounds of -5 and 15
  // and a height of 40, the value 10 lies in row 10 and zero in row 30.
  const rowOf = (value: number) => (height * (max - value)) / (max - min);
  const context = canvas.getContext('2d');
  const paint = context && curvePaint(context, values, { top: 0, bottom: height, rowOf });
  if (!paint) return;

  const line = smoothed(points.map(({ x, y }) => ({ x: (width * (x - from)) / (to - from), y: rowOf(y) })));
  // The area is a copy, so that the edges added along the zero line are filled but not stroked.
  const area = new Path2D(line);
  area.lineTo(width, rowOf(0));
  area.lineTo(0, rowOf(0));
  context.scale(devicePixelRatio, devicePixelRatio);
  Object.assign(context, { fillStyle: paint.fill, strokeStyle: paint.line, lineWidth: LINE_WIDTH });
  context.fill(area);
  context.stroke(line);
}

/**
 * The library function writes the control points into the given objects, so the caller must pass
 * points of its own, as draw does with its mapped copies.
 */
function smoothed(points: Parameters<typeof splineCurveMonotone>[0]): Path2D {
  splineCurveMonotone(points);
  const path = new Path2D();
  points.forEach(({ x, y, cp1x = x, cp1y = y }, index) => {
    const before = points[index - 1];
    if (before) path.bezierCurveTo(before.cp2x ?? before.x, before.cp2y ?? before.y, cp1x, cp1y, x, y);
    else path.moveTo(x, y);
  });
  return path;
}
