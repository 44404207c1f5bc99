/*
 * Draws a quarter of an ellipse from the first anchor to the second, ends it in an arrowhead and,
 * unless the tool is idle, labels both ends with prices and times. The curve is stroked first
 * under a clip that spares the area around its tip, and the arrowhead is then filled into that
 * gap. The arrowhead, the curve and the hit test share one geometry: the ellipse is centred at the
 * x of the start and the y of the end.
 */
import { DrawUtils } from '../../../ground/draw/constants';
import type { Point } from '../../../ground/draw/geometry';
import { FullDateTimeFormatter } from '../../../ground/format/dates';
import type { TAAnchor } from '../anchors';
import { formatLike, percentChange, pricePattern } from '../captions';
import { angleOf, between, boxOf, pointFrom, rounded, type Segment } from '../figures';
import type { Pen } from '../pen';
import { TAMode } from '../ta-mode';
import { TAObject } from '../ta-object';
import { CALLOUT_PADDING, calloutAt, Direction, evenWidth } from './callout';

/** The corners of the arrowhead. The middle of its base is that point of the curve which lies its length from the tip. */
export function arrowHeadPath([start, tip]: Segment, lineWidth: number): Point[] {
  const length = 8 + 2 * lineWidth;
  const [dx, dy] = [tip.x - start.x, start.y - tip.y];
  const down = dy >= 0 ? 1 : -1;
  // With no horizontal distance the curve is a straight upright line, so the base lies exactly one
  // length behind the tip.
  let base = { x: tip.x, y: tip.y + down * length };
  if (dx) {
    const flatness = (dy / dx) ** 2;
    // Putting the ellipse into the circle of radius `length` around the tip leaves (1 - flatness)
    // * x² - 2 * dx * x + rest = 0, with x counted from the start. For dx = dy = 20 and length 10,
    // rest is 700 and x is 700 / 40 = 17.5.
    const rest = dx ** 2 + dy ** 2 - length ** 2;
    // the root of the quadratic in the form that holds for a circle too, where its leading term is 0
    const x = rest / (dx + Math.sign(dx) * Math.sqrt(dx ** 2 - (1 - flatness) * rest));
    // The height follows from the ellipse at that x. In the same example it is the root of 400 -
    // 306.25, about 9.7, and the distance to the tip is again 10.
    base = { x: start.x + x, y: tip.y + down * Math.sqrt(dy ** 2 - flatness * x ** 2) };
  }
  const angle = angleOf([base, tip]);
  return [tip, pointFrom(base, angle, 0, length / 2), pointFrom(base, angle, 0, -length / 2)];
}

/** Around the end of the curve, which would blunt the arrowhead's tip. */
function eraseOutline([start, tip]: Segment, lineWidth: number): Point[] {
  const size = 8 + lineWidth;
  const [dx, dy] = [tip.x - start.x, tip.y - start.y];
  // Between 5 and 30 pieces, more for a long or thin curve. The step below shrinks with them from
  // about 0.31, but stops at 0.1 from 16 pieces on.
  const pieces = Math.max(5, Math.min(Math.floor(between(start, tip) / Math.min(5 * lineWidth, 20)) + 1, 30));
  const step = Math.max(0.1, Math.PI / (2 * pieces));
  // The direction of the ellipse one step before its end, seen back from the tip. A straight
  // upright curve gives exactly a quarter turn.
  const back = Math.PI / 2 + Math.atan(Math.abs((dx / dy) * Math.tan(step)));
  const corner = (angle: number, reach: number): Point => ({
    x: tip.x + (dx >= 0 ? reach : -reach) * Math.cos(angle),
    y: tip.y + (dy <= 0 ? reach : -reach) * Math.sin(angle),
  });
  const [spread, quarter] = [Math.PI / 6, Math.PI / 2];
  // Two corners lie behind the tip, 30 degrees to either side of the curve, and two lie ahead of
  // it at half the reach, so the tip itself is inside.
  return [
    corner(back + spread, size),
    corner(back - spread, size),
    corner(back - spread - quarter, size / 2),
    corner(back + spread + quarter, size / 2),
  ];
}

/** A row of a label, and the text by which its room is measured. */
type Row = readonly [text: string, pattern: string];

/** A curved arrow that sets out level and ends upright. */
export class TAForecast extends TAObject {
  protected drawObject(pen: Pen): void {
    const { color, width } = this.style;
    // The clip set in drawCurve must not outlast the curve, because the arrowhead is painted right
    // where it cuts.
    pen.canvas.isolate(() => this.drawCurve(pen));
    pen.polygon(arrowHeadPath(this.segment(), width)).fill({ color, alpha: 1 });
    if (this.mode !== TAMode.IDLE) this.drawLabels(pen);
    this.drawAnchors(pen);
  }

  /** The curve is all but a quarter of an ellipse. */
  protected hitDistance(point: Point): number {
    const [start, end] = this.segment();
    const box = boxOf([start, end]);
    const [x, y] = [Math.trunc(point.x), Math.trunc(point.y)];
    // This is 1 on the ellipse, less inside and more outside. The tolerance is relative to its
    // size: a line width of 2 accepts 0.96 to 1.04.
    const share = Math.hypot((x - start.x) / box.width, (y - end.y) / box.height);
    return box.contains(x, y) && Math.abs(share - 1) * 50 <= this.style.width ? 0 : Infinity;
  }

  private drawCurve(pen: Pen): void {
    const { canvas } = pen;
    const [start, end] = this.segment();
    pen.alignToPixels();
    pen.polygon(eraseOutline([start, end], this.style.width));
    canvas.rectPath(0, 0, canvas.width, canvas.height);
    // The outline and the full canvas are in one path, so under the even-odd rule the outline
    // becomes a hole in which nothing is stroked.
    canvas.clip('evenodd');
    pen.trace([start]);
    canvas.quarterEllipseTo(start.x, start.y, end.x, end.y);
    pen.stroke(this.style);
  }

  private drawLabels(pen: Pen): void {
    const [start, end] = this.anchors;
    const [from, to] = [start.getPrice(), end.getPrice()];
    const pattern = pricePattern(from, this.pane.digits);
    const price = (value: number) => formatLike(pattern, value);
    const date = (anchor: TAAnchor) => FullDateTimeFormatter.format(anchor.getTime() * 1000);
    const datePattern = FullDateTimeFormatter.getPattern();
    const sign = to > from ? '+' : '-';
    const percent = percentChange(from, to);
    const change = sign + price(Math.abs(to - from)) + (percent ? ` (${sign}${percent})` : '');
    this.drawLabel(pen, start.point, true, [
      [price(from), pattern],
      [date(start), datePattern],
    ]);
    // The label goes to the side away from the start: below an end that lies lower on the screen,
    // otherwise above it.
    this.drawLabel(pen, end.point, end.getY() > start.getY(), [
      [change, `+${pattern} (+0.00%)`],
      [`${price(to)} / ${date(end)}`, `${pattern} / ${datePattern}`],
    ]);
  }

  private drawLabel(pen: Pen, { x, y }: Point, isBelow: boolean, rows: readonly Row[]): void {
    const { color } = this.style;
    const sizes = [DrawUtils.FONT_SIZE, 0.8 * DrawUtils.FONT_SIZE];
    // Each baseline is one font size below the top of its row, with 3 between the rows. For a font
    // size of 10 they are 11 and 22, and the text height passed on is 21.
    const baselines = [1 + sizes[0], 1 + sizes[0] + 3 + sizes[1]];
    // Measuring the patterns instead of the texts keeps the box from changing width with each new
    // digit while an anchor is dragged.
    const widths = rows.map(([, pattern], i) => pen.font({ fontSize: sizes[i] }).measure(pattern));
    const { box, outline } = calloutAt(
      rounded({ x, y: isBelow ? y + 2 : y - 2 }),
      isBelow ? Direction.ToUp : Direction.ToDown,
      evenWidth(Math.max(...widths)),
      Math.ceil(baselines[1] - 1),
    );
    pen
      .polygon(outline)
      .fill({ color, alpha: 0.1 })
      .stroke({ ...this.style, width: 1 });
    rows.forEach(([text], i) => {
      pen.font({ fontSize: sizes[i] }).write(text, box.left + CALLOUT_PADDING, box.top + baselines[i], color);
    });
  }
}
