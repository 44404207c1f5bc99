/*
 * Draws two tools made of parallel lines with a filled band: a channel and a pitchfork. The placed
 * anchors hold bars and prices, and deriveAnchors computes the remaining ones from them. Drawing
 * and hit testing both build their segments from that one anchor list, so the derived anchors have
 * to be up to date before either runs. The channel also carries its width as a price offset, which
 * is taken again whenever its third anchor is aligned.
 */
import { Color } from '../../../ground/draw/color';
import type { Point } from '../../../ground/draw/geometry';
import type { TAAnchor } from '../anchors';
import { continued, distanceToLine, nearest, RAY, rayThrough, type Segment } from '../figures';
import type { Fill, Pen } from '../pen';
import type { StoredDrawing } from '../stored-drawing';
import { TAMode } from '../ta-mode';
import { TAObject } from '../ta-object';
import { readExtension } from './lines';

/** The colour of the lines; its own opacity does not count. */
function bandFill(node: StoredDrawing): Fill {
  const color = Color.parse(node.color('i1')) ?? new Color(0, 0, 0);
  return { color: color.withAlpha(1).text, alpha: node.number('q4') ?? 0 };
}

/** Price a bar; no number for anchors on one bar. */
function slopeOf(from: TAAnchor, to: TAAnchor): number {
  // A bar difference of 0 becomes NaN through `||`, so that anchors on one bar cannot yield an
  // infinite slope. From price 10 to 16 over 3 bars the result is 2.
  return (to.getPrice() - from.getPrice()) / (to.getBar() - from.getBar() || NaN);
}

/** A trend line through anchors 0 and 1, and its parallel from anchor 3 to anchor 2, which keeps to the bar of 1. */
export class TAChannel extends TAObject {
  /** The band's width in price. */
  private channelOffset = 0;

  override isVisible(firstBar: number, lastBar: number): boolean {
    return readExtension(this.node).includes(true) || this.spans(firstBar, lastBar);
  }

  /**
   * Moving anchor 0 or 1 keeps the width: with an offset of 5 and anchor 1 dragged to price 60,
   * anchor 2 goes to 65. Moving anchor 2 keeps its new price, and the offset is then taken from
   * it.
   */
  override onAnchorMoved(anchor: TAAnchor): void {
    const [, end, parallel] = this.anchors;
    if (anchor !== parallel) parallel.setPrice(end.getPrice() + this.channelOffset);
    this.alignThirdAnchor();
  }

  override onPreferenceChanged(path: string, key: string, value: unknown): void {
    if (['m2', 'r7', 's7'].includes(key) && value === false) this.alignThirdAnchor();
    super.onPreferenceChanged(path, key, value);
  }

  protected override loadOptions(): void {
    this.channelOffset = this.anchors[2].getPrice() - this.anchors[1].getPrice();
  }

  protected override deriveAnchors(): void {
    const [start, end, parallel, corner] = this.anchors;
    const slope = slopeOf(start, end);
    if (Number.isNaN(slope)) return corner.place(parallel.getBar(), end.getPrice());
    const [toStart, toEnd] = [start, end].map((anchor) => anchor.getBar() - parallel.getBar());
    // The farther end is used, so that the side from anchor 3 to anchor 2 cannot shrink to a
    // point. With start at bar 10, price 100, end at bar 20, price 120, and the parallel at bar
    // 20, price 130, the slope is 2, bars is -10 and the corner lands at bar 10, price 110.
    const bars = Math.abs(toStart) < Math.abs(toEnd) ? toEnd : toStart;
    corner.place(parallel.getBar() + bars, parallel.getPrice() + slope * bars);
  }

  protected drawObject(pen: Pen): void {
    const [start, end, parallel, corner] = this.anchors;
    const [first, second] = this.sides.map((side) => continued(side, readExtension(this.node), pen.plot));
    pen.line(first, this.style);
    pen.line(second, this.style);
    this.drawAnchors(pen);
    pen.band(first, second, bandFill(this.node));
    if (this.mode === TAMode.IDLE) return;
    this.drawMeasureLabel(pen, start, end);
    this.drawMeasureLabel(pen, corner, parallel);
  }

  protected hitDistance(point: Point): number {
    return nearest(this.sides.map((side) => distanceToLine(point, side, readExtension(this.node))));
  }

  private get sides(): Segment[] {
    return [this.segment(0, 1), this.segment(3, 2)];
  }

  /**
   * Only the bar changes here, so the offset read afterwards compares two prices on the same bar.
   */
  private alignThirdAnchor(): void {
    this.anchors[2].setBar(this.anchors[1].getBar());
    this.loadOptions();
  }
}

/** Each of its three rays starts at a placed anchor and runs through a derived one. */
const PRONGS = [0, 1, 2];
/**
 * Index of the first derived anchor: placed anchor i is paired with DERIVED + i, giving the pairs
 * 0 and 3, 1 and 4, 2 and 5.
 */
const DERIVED = 3;

/** A median from anchor 0 through the middle of anchors 1 and 2, and a parallel tine from each of those. */
export class TAPitchfork extends TAObject {
  /**
   * While anchor 1 is still being drawn, anchor 2 stays on top of it; later moves of anchor 1
   * leave anchor 2 where it is.
   */
  override onAnchorMoved(anchor: TAAnchor): void {
    const [, first, second] = this.anchors;
    if (anchor === first && anchor.mode === TAMode.DRAWING) second.place(first.getBar(), first.getPrice());
  }

  protected override deriveAnchors(): void {
    const [handle, first, second, middle] = this.anchors;
    middle.place(
      Math.floor((first.getBar() + second.getBar()) / 2),
      (first.getPrice() + second.getPrice()) / 2,
    );
    const step = Math.sign(middle.getBar() - handle.getBar());
    // Needed when handle and middle share a bar and the slope is NaN: the rays then run straight
    // up or down, away from the handle, by the price of one pixel.
    const onePixel = (handle.getPrice() > middle.getPrice() ? -1 : 1) / this.pane.priceAxis.pixelsPerUnit(0);
    // Multiplying by step gives the change over one bar away from the handle. From bar 20, price
    // 100 to a middle at bar 10, price 80, the slope is 2, step is -1 and rise is -2.
    const rise = step ? step * slopeOf(handle, middle) : onePixel;
    [first, second].forEach((start, i) => {
      this.anchors[DERIVED + 1 + i].place(start.getBar() + step, start.getPrice() + rise);
    });
  }

  protected drawObject(pen: Pen): void {
    const rays = this.rays.map((ray) => continued(ray, RAY, pen.plot));
    for (const line of [...rays, this.segment(1, 2)]) pen.line(line, this.style);
    for (const i of PRONGS) this.drawMeasureLabel(pen, this.anchors[i], this.anchors[DERIVED + i]);
    pen.band(rays[1], rays[2], bandFill(this.node));
    this.drawAnchors(pen);
  }

  protected hitDistance(point: Point): number {
    const toRays = this.rays.map((ray) => distanceToLine(point, ray, RAY));
    return nearest([...toRays, distanceToLine(point, this.segment(1, 2))]);
  }

  private get rays(): Segment[] {
    return PRONGS.map((i) => rayThrough(...this.segment(i, DERIVED + i)));
  }
}
