/*
 * Turns the ratios loaded by the base class into half circles, sloping rays and upright lines, all
 * laid out from the first two anchors. Drawing goes through the visible levels, which come sorted
 * from lowest to highest, and the hit tests measure the distance to the same shapes. Arcs are
 * computed in pixels, while rays are computed in bar and price and converted through an anchor.
 * The fan and the time zones overwrite anchors of their own for each level, so a result has to be
 * used before the next level is computed.
 */
import { DrawUtils } from '../../../ground/draw/constants';
import type { Point } from '../../../ground/draw/geometry';
import { TAAnchor } from '../anchors';
import { between, continued, distanceToLine, nearest, RAY, rayThrough, verticalAt } from '../figures';
import { dashed, type Pen } from '../pen';
import { TAMode } from '../ta-mode';
import { TAFibonacciBase, type RateElement } from './fibonacci-levels';
import { placeUpright } from './lines';

// Levels that spread out from anchor 0, by shares or multiples of the way to anchor 1. Arcs and rays are hit also where
// their level is switched off, and that is meant.

/** Between the diameter of an arc and its labels. */
const ARC_LABEL_GAP = 5;

/** The half circle that stands in a box of whole pixels around the centre. */
export function arcAround({ x, y }: Point, reach: number): Point & { radius: number } {
  const [width, height] = [Math.round(2 * reach), Math.round(reach)];
  // The radius of the circle through a chord of this width and this height above it: half the
  // height plus width squared over eight heights. A reach of 10 gives a box of 20 by 10 and 5 +
  // 400 / 80 = 10. The `&&` keeps a height of 0 from being divided by and gives radius 0.
  const radius = height && Math.trunc(Math.trunc(height / 2) + width ** 2 / (8 * height));
  return { x: Math.round(x - reach) + Math.trunc(width / 2), y: Math.round(y - reach) + radius, radius };
}

/** Half circles on the side of anchor 1. */
export class TAFibonacciArc extends TAFibonacciBase {
  override isVisible(firstBar: number, lastBar: number): boolean {
    // The last visible level is the highest, because the list is sorted. The minimum of 1 covers
    // the guide line to anchor 1, also when no level is visible.
    const widest = Math.max(this.visibleLevels.at(-1)?.value ?? 0, 1) * between(...this.segment());
    // Arcs reach past the bars of the anchors, so the range is widened by the largest radius,
    // converted from pixels to bars. A guide of 200 pixels and level 1.5 reach 300 pixels, which
    // is 30 bars at 10 pixels a bar.
    const bars = widest / this.pane.timeAxis.segmentWidth.segment;
    return this.spans(firstBar - bars, lastBar + bars);
  }

  protected drawObject(pen: Pen): void {
    const { style } = this;
    const [centre, end] = this.segment();
    // Screen y grows downwards, so a larger y at the centre means that anchor 1 lies above it.
    const isUpper = centre.y > end.y;
    pen.font();
    for (const { value, color, shortPercent: text } of this.visibleLevels) {
      const reach = value * between(centre, end);
      const { x, y, radius } = arcAround(centre, reach);
      pen.canvas.beginPath();
      pen.canvas.circlePath(x, y, radius, isUpper ? Math.PI : 0, isUpper ? 0 : Math.PI);
      pen.stroke({ ...style, color });
      // Labels stand on the open side of the diameter. Below an upper half the text starts 5 from
      // it; above a lower half it has to end 5 before it, so its own length is taken off too: a
      // text 20 long gives -25.
      const ahead = isUpper ? ARC_LABEL_GAP : -Math.round(pen.measure(text) + ARC_LABEL_GAP);
      for (const side of [reach, -reach]) {
        const foot = { x: Math.round(centre.x + side - DrawUtils.FONT_SIZE / 2), y: Math.round(centre.y) };
        pen.writeTurned(text, foot, Math.PI / 2, style.color, ahead);
      }
    }
    pen.line([centre, end], dashed(style));
    this.drawAnchors(pen);
  }

  protected hitDistance(point: Point): number {
    const [centre, end] = this.segment();
    const toGuide = distanceToLine(point, [centre, end]);
    const { timeAxis } = this.pane;
    // Without a position on the time axis for both anchors the arcs cannot be measured, and only
    // the guide line counts.
    if (this.anchors.some((anchor) => Number.isNaN(timeAxis.barToX(anchor.getBar(), true)))) return toGuide;
    // there is nothing on the open side
    if ((point.y - centre.y) * (end.y - centre.y) < 0) return toGuide;
    // The gap between the point's distance from the centre and the radius. With a guide of 200
    // pixels, level 0.5 and a point 108 away, that is 8.
    const toArcs = this.sortedLevels.map(({ value }) =>
      Math.abs(between(point, centre) - value * between(centre, end)),
    );
    return nearest([toGuide, ...toArcs]);
  }
}

/** Rays through the bar of anchor 1: level 0 is horizontal, level 1 meets the anchor. */
export class TAFibonacciFan extends TAFibonacciBase {
  private readonly crossing = new TAAnchor(this.pane);

  protected drawObject(pen: Pen): void {
    const { node, style, visibleLevels } = this;
    const [start] = this.anchors;
    for (const level of visibleLevels) {
      const crossing = this.crossingOf(level);
      // The colour key was given by rank in loadOptions and stays with the level. Editing a value
      // so that the order changes therefore does not recolour the rays until the options are
      // loaded again.
      const color = node.color(level.positionColorKey);
      pen.line(continued(rayThrough(start.point, crossing.point), RAY, pen.plot), { ...style, color });
      if (this.mode !== TAMode.IDLE) this.drawMeasureLabel(pen, start, crossing, color);
    }
    const { FONT_SIZE, HALF_PIXEL_X, HALF_PIXEL_Y } = DrawUtils;
    pen.font();
    // A second pass, so that no ray is painted over a label written earlier.
    for (const level of visibleLevels) {
      const { x, y } = this.crossingOf(level).point;
      pen.write(level.shortPercent, x - HALF_PIXEL_X, Math.round(y + FONT_SIZE) - HALF_PIXEL_Y, style.color);
    }
    pen.line(this.segment(), dashed(style));
    this.drawAnchors(pen);
  }

  protected hitDistance(point: Point): number {
    const [start, end] = this.segment();
    const toRays = this.sortedLevels.map((level) =>
      distanceToLine(point, rayThrough(start, this.crossingOf(level).point), RAY),
    );
    return nearest([...toRays, distanceToLine(point, [start, end])]);
  }

  /** Holds until the next call. */
  private crossingOf({ value }: RateElement): TAAnchor {
    const [start, end] = this.anchors;
    // The share is taken in price, not in pixels: from 100 to 150, level 0.5 crosses the bar of
    // anchor 1 at 125.
    this.crossing.place(end.getBar(), start.getPrice() + value * (end.getPrice() - start.getPrice()));
    return this.crossing;
  }
}

/** Upright lines; only the whole part of a level counts. */
export class TAFibonacciTimeZones extends TAFibonacciBase {
  private readonly zone = [new TAAnchor(this.pane), new TAAnchor(this.pane)] as const;

  protected drawObject(pen: Pen): void {
    const { node, style } = this;
    const { plot } = pen;
    if (this.mode !== TAMode.IDLE) {
      pen.line(this.segment(), dashed(style));
      this.drawMeasureLabel(pen, this.anchors[0], this.anchors[1]);
    }
    for (const level of this.visibleLevels) this.measureZone(pen, level);
    pen.font({ fontSize: 12, textBaseline: 'bottom' });
    for (const level of this.visibleLevels) {
      const x = this.columnOf(level);
      // The margin on the left is a whole plot width, since the number is written to the right of
      // its line and can reach into view when the line itself does not.
      if (x < plot.left - plot.width || x > plot.right + style.width) continue;
      pen.line(verticalAt(x, plot), { ...style, color: node.color(level.positionColorKey) });
      pen.write(String(Math.trunc(level.value)), x + 3, plot.bottom, style.color);
    }
    this.drawAnchors(pen);
  }

  protected hitDistance(point: Point): number {
    const toZones = this.visibleLevels.map((level) => Math.abs(point.x - this.columnOf(level)));
    return nearest([...toZones, distanceToLine(point, this.segment())]);
  }

  /** As an upright line through the price of anchor 0 is measured. */
  private measureZone(pen: Pen, level: RateElement): void {
    const [from, to] = this.zone;
    from.moveTo({ x: this.columnOf(level), y: this.anchors[0].getY() });
    placeUpright(to, from, this.pane);
    this.drawMeasureLabel(pen, from, to, this.node.color(level.positionColorKey));
  }

  private columnOf({ value }: RateElement): number {
    const [start, end] = this.anchors;
    // With anchors at x 100 and 140, level 2.618 gives 180. Levels between 0 and 1 fall on anchor
    // 0 itself, so several can share one column.
    return start.getX() + Math.trunc(value) * (end.getX() - start.getX());
  }
}
