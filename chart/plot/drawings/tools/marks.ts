import { DrawUtils } from '../../../ground/draw/constants';
import type { Point, Rect } from '../../../ground/draw/geometry';
import { formatLike, pricePattern } from '../captions';
import { boxOf, rounded } from '../figures';
import type { Pen } from '../pen';
import { TAObject } from '../ta-object';
import { CALLOUT_PADDING, calloutAt, Direction, evenWidth, pointing } from './callout';

/** A sign of a fixed size at one anchor, which points one of four ways. */
abstract class TAMark extends TAObject {
  /** None while it is not known where the sign is. */
  protected abstract readonly hitBox: Rect | null;

  protected get direction(): Point {
    return this.node.choice('j6', Direction);
  }

  protected override loadOptions(): void {
    this.node.choice('j6', Direction);
  }

  protected hitDistance({ x, y }: Point): number {
    return this.hitBox?.contains(x, y) ? 0 : Infinity;
  }
}

/** From the middle of its tail: so far towards the tip, and so far to the side. */
const ARROW = [
  [0, 5],
  [10, 5],
  [10, 10],
  [20, 0],
  [10, -10],
  [10, -5],
  [0, -5],
];
const ARROW_CORNERS = [
  [0, 10],
  [20, -10],
];

export class TAArrow extends TAMark {
  protected get hitBox(): Rect {
    const [corner, opposite] = pointing(this.anchors[0].point, this.direction, ARROW_CORNERS);
    return boxOf([corner, opposite]);
  }

  protected drawObject(pen: Pen): void {
    const outline = pointing(rounded(this.anchors[0].point), this.direction, ARROW);
    pen.polygon(outline).stroke(this.style).fill(this.readFill());
    this.drawAnchors(pen);
  }
}

export class TAPriceLabel extends TAMark {
  protected hitBox: Rect | null = null;

  protected drawObject(pen: Pen): void {
    const [anchor] = this.anchors;
    const pattern = pricePattern(anchor.getPrice(), this.pane.digits);
    const text = formatLike(pattern, anchor.getPrice());
    const width = evenWidth(pen.font().measure(text.startsWith('-') ? text : pattern));
    const tip = rounded(anchor.point);
    const { box, outline } = calloutAt(tip, this.direction, width, DrawUtils.FONT_SIZE);
    pen.polygon(outline).stroke(this.style).fill(this.readFill());
    pen.write(text, box.left + CALLOUT_PADDING, box.bottom - 5, this.style.color);
    this.drawAnchors(pen);
    // the gap between the box and the anchor counts too
    const { left, top, right, bottom } = box;
    const { x, y } = tip;
    this.hitBox = box.setEdges(Math.min(left, x), Math.min(top, y), Math.max(right, x), Math.max(bottom, y));
  }
}
