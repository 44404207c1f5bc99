import { DrawUtils } from '../../../ground/draw/constants';
import type { Point } from '../../../ground/draw/geometry';
import { formatDuration, formatLike, percentChange, pricePattern } from '../captions';
import { boxOf, cornersOf, distanceToBox, midpoint, rounded, type Segment } from '../figures';
import { dashed, type Pen } from '../pen';
import { TAObject } from '../ta-object';

/** Two edges through the anchors, and an arrow from the middle of the first to the second. */
abstract class TARange extends TAObject {
  /** Takes a point to where the arrow runs along x, and back. */
  protected abstract turned(point: Point): Point;
  protected abstract drawLabels(pen: Pen, corners: Segment, color: string): void;

  protected drawObject(pen: Pen): void {
    const [start, end] = this.points.map(rounded);
    const fill = this.readFill();
    pen.canvas.isolate(() => {
      pen.alignToPixels();
      pen.polygon(cornersOf(boxOf([start, end]))).fill(fill);
      this.drawLabels(pen, [start, end], (fill ?? this.style).color);
      this.drawLines(pen, this.turned(start), this.turned(end));
    });
    this.drawAnchors(pen);
  }

  protected hitDistance(point: Point): number {
    const [start, end] = this.segment();
    return distanceToBox(this.turned(point), [this.turned(start), this.turned(end)]);
  }

  /** From the middle of an edge to its side. */
  protected get halfWidth(): number {
    return Math.max(Math.trunc(this.style.width / 2), 1);
  }

  private drawLines(pen: Pen, start: Point, end: Point): void {
    const { style } = this;
    const at = (x: number, y: number) => this.turned({ x, y });
    // a line of an odd width is crisp through the middle of a pixel
    const shift = style.width % 2 ? 0.5 : 0;
    const middle = (start.y + end.y) / 2;
    const row = (offset: number) => Math.round(middle + offset) - shift;
    const back = start.x > end.x ? 1 : -1;
    const tip = end.x + back * this.halfWidth;
    const barb = Math.min(Math.round(5 * Math.sqrt(style.width)) / Math.SQRT2, Math.abs(end.x - start.x));
    for (const { x } of [start, end]) pen.trace([at(x - shift, start.y), at(x - shift, end.y)]).stroke(style);
    for (const side of [barb, -barb])
      pen.trace([at(tip, row(0)), at(tip + back * barb, row(side))]).stroke(style);
    pen.trace([at(start.x, row(0)), at(end.x, row(0))]).stroke(dashed(style));
  }
}

/** Tells the price at its end, and the change in percent. */
export class TAPriceRange extends TARange {
  protected turned({ x, y }: Point): Point {
    return { x: y, y: x };
  }

  protected drawLabels(pen: Pen, [start, end]: Segment, color: string): void {
    const { FONT_SIZE, GAP } = DrawUtils;
    const [from, to] = this.anchors.map((anchor) => anchor.getPrice());
    const { left, right } = boxOf([start, end]);
    const inset = 0.75 * GAP;
    const y = start.y > end.y ? end.y + this.halfWidth + 2 + 0.75 * FONT_SIZE : end.y - this.halfWidth - 3;
    pen.font().write(formatLike(pricePattern(to, this.pane.digits), to), Math.round(left + inset), y, color);
    const percent = percentChange(from, to);
    if (!percent) return;
    const text = (from > to ? '-' : '+') + percent;
    pen.write(text, Math.round(right - inset) - pen.measure(text), y, color);
  }
}

/** Tells how many bars it spans, and how much time. */
export class TADateRange extends TARange {
  protected turned(point: Point): Point {
    return point;
  }

  protected drawLabels(pen: Pen, corners: Segment, color: string): void {
    const [start, end] = this.anchors;
    const textOf = (key: string) => this.site.chart.environment.getText(key);
    const bars = Math.abs(end.getBar() - start.getBar());
    // months differ in length: those before today are counted, wherever the range lies
    const duration = formatDuration(Math.abs(end.getTime() - start.getTime()) * 1000, Date.now(), textOf);
    const { x, y } = rounded(midpoint(...corners));
    const text = `${bars} ${textOf('ta_date_range_bars')}, ${duration}`;
    pen.font({ textAlign: 'center' }).write(text, x, y - 4 - Math.trunc(this.style.width / 2 + 1), color);
  }
}
