/*
 * Paints a small curve onto its host canvas once, after the next render. The size is measured in
 * one phase and the drawing done in a later one; in between, the data turns into points, pixel
 * positions and a smoothed path. Data that arrives after that render is not drawn.
 */
import { Directive, ElementRef, afterNextRender, inject, input } from '@angular/core';
import { splineCurveMonotone } from 'chart.js/helpers';
import type { RatingChartPoint } from '@sdk/arrangement/copy-trade-sections';
import { type Point, pointsOf, spread, valueBounds } from './curve';
import { LINE_WIDTH, curvePaint } from './curve-paint';

/**
 * A bare curve in a band of fixed size, drawn once. By hand: a chart of the library costs a phone
 * several frames, and the cards come by the dozen.
 */
@Directive({
  selector: 'canvas[kxSparkline]',
  host: { 'aria-hidden': 'true' },
})
export class SparklineDirective {
  readonly kxSparkline = input.required<readonly RatingChartPoint[] | null>();

  constructor() {
    const canvas = inject<ElementRef<HTMLCanvasElement>>(ElementRef).nativeElement;
    // Angular runs a phase for all waiting callbacks before it starts the next. With many canvases
    // every size is thus read before the first one is written, and the browser needn't lay out the
    // page again for each.
    afterNextRender({
      earlyRead: () => [canvas.clientWidth, canvas.clientHeight] as const,
      write: (size) =>
        this.kxSparkline()?.length && draw(canvas, ...size, spread(pointsOf(this.kxSparkline()))),
    });
  }
}

function draw(canvas: HTMLCanvasElement, width: number, height: number, points: readonly Point[]): void {
  // The bitmap grows with the pixel ratio to stay sharp, while width and height remain in CSS
  // pixels; the scale call below bridges the two.
  Object.assign(canvas, { width: width * devicePixelRatio, height: height * devicePixelRatio });
  const values = points.map(({ y }) => y);
  const times = points.map(({ x }) => x);
  const [from, to] = [Math.min(...times), Math.max(...times)];
  // Zero is always within these bounds, so the zero line of the area falls inside the canvas. A
  // lone value of 4 gives 0 to 6 and, at a height of 30, lies in row 10.
  const { min, max } = valueBounds(values);
  const rowOf = (value: number) => (height * (max - value)) / (max - min);
  const context = canvas.getContext('2d');
  const paint = context && curvePaint(context, values, { top: 0, bottom: height, rowOf });
  if (!paint) return;

  // The earliest time lands at 0 and the latest at the full width: a lone point, spread to three
  // days, gives 0, 150 and 300 on a width of 300.
  const line = smoothed(points.map(({ x, y }) => ({ x: (width * (x - from)) / (to - from), y: rowOf(y) })));
  const area = new Path2D(line);
  area.lineTo(width, rowOf(0));
  area.lineTo(0, rowOf(0));
  context.scale(devicePixelRatio, devicePixelRatio);
  Object.assign(context, { fillStyle: paint.fill, strokeStyle: paint.line, lineWidth: LINE_WIDTH });
  context.fill(area);
  // Stroked after the fill, so that the line lies on top of it.
  context.stroke(line);
}

function smoothed(points: Parameters<typeof splineCurveMonotone>[0]): Path2D {
  splineCurveMonotone(points);
  const path = new Path2D();
  // Each segment leaves by the second control point of the point before and arrives by the first
  // of its own. Where a control point is lacking, the point itself takes its place.
  points.forEach(({ x, y, cp1x = x, cp1y = y }, index) => {
    const before = points[index - 1];
    if (before) path.bezierCurveTo(before.cp2x ?? before.x, before.cp2y ?? before.y, cp1x, cp1y, x, y);
    else path.moveTo(x, y);
  });
  return path;
}
