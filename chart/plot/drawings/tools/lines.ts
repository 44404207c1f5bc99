/*
 * Draws straight-line objects on the chart and measures how far the mouse is from them. TALine
 * does both from two getters, its end points and how far it goes on past them, so the ray and the
 * level line mostly replace those getters and keep the rest. The level and upright lines take
 * their position from the first anchor and derive the second from it. The upright line has its own
 * drawing and hit test, as it does not build on TALine.
 */
import { DrawUtils } from '../../../ground/draw/constants';
import type { Point } from '../../../ground/draw/geometry';
import { FullDateTimeFormatter } from '../../../ground/format/dates';
import type { AnchorPane, TAAnchor } from '../anchors';
import {
  angleOf,
  between,
  continued,
  distanceToLine,
  ENDLESS,
  pointFrom,
  RAY,
  rayThrough,
  rounded,
  verticalAt,
  type Extension,
  type Segment,
} from '../figures';
import type { Pen } from '../pen';
import { FailedToLoadException, type StoredDrawing } from '../stored-drawing';
import { TAMode } from '../ta-mode';
import { TAObject } from '../ta-object';

/** Between a line and what is written along it. */
const LABEL_OFFSET = 2;
const ARROWHEAD_LENGTH = 10;

/** An end without a setting of its own follows the one for both; a setting without a value is off. */
export function readExtension(node: StoredDrawing): Extension {
  // The default is true only when `m2` is missing altogether, so a node with none of these keys
  // goes on at both ends. With `m2` off and `r7` on, only the first end does.
  const goesOn = (end: string) => (node.has(end) ? node.flag(end) : node.flag('m2', !node.has('m2')));
  return [goesOn('r7'), goesOn('s7')];
}

export class TALine extends TAObject {
  override isVisible(firstBar: number, lastBar: number): boolean {
    // A line that goes on can cross the view while both its anchors lie outside it, so the bars
    // are compared only for a plain segment.
    return this.extension.includes(true) || this.spans(firstBar, lastBar);
  }

  protected get extension(): Extension {
    return readExtension(this.node);
  }

  protected get line(): Segment {
    return this.segment();
  }

  protected drawObject(pen: Pen): void {
    pen.line(continued(this.line, this.extension, pen.plot), this.style);
    if (this.mode !== TAMode.IDLE) this.drawMeasureLabel(pen, this.anchors[0], this.anchors[1]);
    this.drawAnchors(pen);
  }

  protected hitDistance(point: Point): number {
    return distanceToLine(point, this.line, this.extension);
  }
}

export class TAArrowLine extends TALine {
  protected override drawObject(pen: Pen): void {
    const [tail, tip] = this.line;
    // The angle runs from the tip back to the tail, so turns of 30 degrees either way put both
    // barbs behind the tip.
    const barb = (turn: number) => pointFrom(tip, angleOf([tip, tail]) + turn, ARROWHEAD_LENGTH);
    // While tail and tip coincide there is no direction to point in, so the head is left out.
    if (between(tail, tip)) pen.trace([barb(Math.PI / 6), tip, barb(-Math.PI / 6)]).stroke(this.style);
    super.drawObject(pen);
  }
}

export class TARay extends TALine {
  protected override get extension(): Extension {
    return RAY;
  }

  protected override get line(): Segment {
    return rayThrough(...this.segment());
  }

  /** It has no direction while its start is being placed. */
  protected override drawObject(pen: Pen): void {
    if (this.anchors[0].mode === TAMode.DRAWING) this.drawAnchors(pen);
    else super.drawObject(pen);
  }
}

/** With its price at the left end, and the user's text at the right. */
export class TAHLine extends TALine {
  protected override get extension(): Extension {
    return ENDLESS;
  }

  protected override loadOptions(): void {
    // The key has to be there, but its text may be empty: drawObject then writes only the price.
    if (!this.node.has('y2')) throw new FailedToLoadException();
  }

  protected override deriveAnchors(): void {
    const [anchor, beside] = this.anchors;
    const bar = anchor.getBar();
    // The neighbour at the same price keeps the line level and gives it two distinct points. Bar 5
    // takes bar 4, while bars 1 and 0 take 2 and 1, so the neighbour of a low bar never falls
    // below 1.
    beside.place(bar > 1 ? bar - 1 : bar + 1, anchor.getPrice());
  }

  protected override drawObject(pen: Pen): void {
    super.drawObject(pen);
    const [anchor] = this.anchors;
    const { color } = this.style;
    const { left, right } = pen.plot;
    const y = Math.round(anchor.getY() - LABEL_OFFSET);
    const text = this.node.text('y2');
    pen.font().write(this.pane.formatValue(anchor.getPrice()), left + DrawUtils.GAP_X2, y, color);
    if (text) pen.write(text, right - DrawUtils.RIGHT_MARGIN - pen.measure(text), y, color);
  }
}

/** The second anchor of an upright line lies at the lowest price in view, or the highest if the first is lower. */
export function placeUpright(second: TAAnchor, first: TAAnchor, { priceAxis }: AnchorPane): void {
  const lowest = priceAxis.scaleMin();
  // A first anchor exactly at the lowest price also sends the second to the top, so the two do not
  // coincide.
  second.place(first.getBar(), first.getPrice() > lowest ? lowest : priceAxis.scaleMax());
}

/** With its time, which reads upwards from the bottom. */
export class TAVLine extends TAObject {
  override isVisible(firstBar: number, lastBar: number): boolean {
    return this.spans(firstBar, lastBar);
  }

  protected override deriveAnchors(): void {
    placeUpright(this.anchors[1], this.anchors[0], this.pane);
  }

  protected drawObject(pen: Pen): void {
    const [anchor] = this.anchors;
    const x = anchor.getX();
    pen.line(verticalAt(x, pen.plot), this.style);
    this.drawAnchors(pen);
    if (anchor.getBar() < 0) return;
    // The anchor's time is in seconds, the formatter takes milliseconds.
    const time = FullDateTimeFormatter.format(anchor.getTime() * 1000);
    const foot = rounded({ x: x - LABEL_OFFSET, y: this.pane.priceAxis.rect.bottom - LABEL_OFFSET });
    pen.font().writeTurned(time, foot, -Math.PI / 2, this.style.color);
  }

  protected hitDistance({ x }: Point): number {
    // The height of the point does not matter, since the line crosses the whole plot.
    return Math.abs(x - this.anchors[0].getX());
  }
}
