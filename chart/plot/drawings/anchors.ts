import type { Point, Rect } from '../../ground/draw/geometry';
import type { PriceAxis } from '../../model/axes/price-axis';
import { barAtTime, placeAtTime, timeOfBar, timeOfPlace, type TimedPane } from './bar-times';
import { TAMode } from './ta-mode';

export interface AnchorPane extends TimedPane {
  readonly plotRect: Rect;
  readonly priceAxis: PriceAxis;
}

/** A point of a drawing, which stays on its bar and its price. */
export class TAAnchor {
  mode = TAMode.IDLE;
  /** It follows from the others: nobody places, sees or hits it. */
  hidden = false;
  /** It stands on the screen, not on the chart. */
  readonly isStatic: boolean = false;
  protected bar = 0;
  protected price = 0;
  /** In seconds; 0 for an anchor that is new. */
  private loadedTime = 0;
  private startBar = 0;
  private startPrice = 0;

  constructor(protected readonly pane: AnchorPane) {}

  get point(): Point {
    return { x: this.getX(), y: this.getY() };
  }

  getX(): number {
    return this.pane.timeAxis.barToX(this.bar);
  }

  getY(): number {
    return this.pane.priceAxis.valueToY(this.price);
  }

  getBar(): number {
    return this.bar;
  }

  getPrice(): number {
    return this.price;
  }

  /** In seconds. */
  getTime(): number {
    return timeOfBar(this.pane, this.getBar());
  }

  /** A line that was drawn on minutes keeps them while it is shown on days, until its anchor moves to another bar. */
  getStoredTime(): number {
    const { bar, loadedTime, pane } = this;
    return loadedTime && barAtTime(pane, loadedTime) === bar ? loadedTime : this.getTime();
  }

  getStoredPrice(): number {
    return this.price;
  }

  setX(x: number): void {
    this.bar = this.pane.timeAxis.barUnderX(x);
  }

  setY(y: number): void {
    this.price = this.pane.priceAxis.yToValue(y);
  }

  setBar(bar: number): void {
    this.bar = bar;
  }

  setPrice(price: number): void {
    this.price = price;
  }

  moveTo({ x, y }: Point): void {
    this.setX(x);
    this.setY(y);
  }

  place(bar: number, price: number): void {
    this.setBar(bar);
    this.setPrice(price);
  }

  /** From what `getStoredTime` and `getStoredPrice` gave, and how many bars ahead of the newest one that was. */
  load(time: number, price: number, ahead: number): void {
    this.loadedTime = Math.max(time, 0);
    this.place(time > 0 ? barAtTime(this.pane, time, ahead) : time, price);
  }

  keepBetween(firstBar: number, lastBar: number): void {
    this.bar = Math.max(Math.min(this.bar, lastBar), firstBar);
  }

  shiftBars(change: number): void {
    this.bar += change;
    this.startBar += change;
  }

  /** A drag of the whole drawing begins. */
  markStart(): void {
    this.startBar = this.bar;
    this.startPrice = this.price;
  }

  /** Goes the pointer's way from where it stood at `markStart`, by whole bars. */
  follow(from: Point, to: Point): void {
    const { priceAxis, timeAxis } = this.pane;
    this.bar = this.startBar + timeAxis.barUnderX(to.x) - timeAxis.barUnderX(from.x);
    this.price = this.startPrice + priceAxis.yToValue(to.y) - priceAxis.yToValue(from.y);
  }
}

/** Tells how far a curve swings out from the line between two anchors. It may stand between two bars. */
export class TAGuideAnchor extends TAAnchor {
  constructor(
    pane: AnchorPane,
    private readonly from: TAAnchor,
    private readonly to: TAAnchor,
  ) {
    super(pane);
  }

  override getBar(): number {
    return Math.round(this.bar);
  }

  override setX(x: number): void {
    const { timeAxis } = this.pane;
    this.bar = (x - timeAxis.barToX(0)) / timeAxis.segmentWidth.segment;
  }

  override getStoredTime(): number {
    return timeOfPlace(this.pane, this.bar);
  }

  /**
   * Times are stored in whole seconds, so the anchor comes back a little beside its place. Its price is stored for that
   * place, along the line's slope: else the curve would come back with another swing.
   */
  override getStoredPrice(): number {
    const { from, to } = this;
    const slope = (to.getPrice() - from.getPrice()) / (to.getBar() - from.getBar());
    const way = placeAtTime(this.pane, this.getStoredTime()) - this.bar;
    return Number.isFinite(slope) ? this.price + slope * way : this.price;
  }

  override load(time: number, price: number, ahead: number): void {
    this.place(time > 0 ? placeAtTime(this.pane, time, ahead) : time, price);
  }
}

/** Its place is kept in pixels; bar and price are whatever lies there. */
abstract class PixelAnchor extends TAAnchor {
  override getBar(): number {
    return this.pane.timeAxis.xToBar(this.getX());
  }

  override getPrice(): number {
    return this.pane.priceAxis.yToValue(this.getY());
  }

  override setBar(bar: number): void {
    this.setX(this.pane.timeAxis.barToX(bar));
  }

  override setPrice(price: number): void {
    this.setY(this.pane.priceAxis.valueToY(price));
  }
}

/** An offset as a number that no time can be: 0 or less, and odd when the offset is positive. */
const encodeOffset = (offset: number) => (offset > 0 ? -2 * offset - 1 : 2 * offset);

function decodeOffset(stored: number): number {
  const code = Math.max(Math.trunc(-stored), 0);
  return code % 2 ? (code - 1) / 2 : -code / 2;
}

/** Keeps its offset from another anchor. */
export class TASlaveAnchor extends PixelAnchor {
  private dx = 0;
  private dy = 0;

  constructor(
    pane: AnchorPane,
    private readonly master: TAAnchor,
  ) {
    super(pane);
  }

  override getX(): number {
    return this.master.getX() + this.dx;
  }

  override getY(): number {
    return this.master.getY() + this.dy;
  }

  override getStoredTime(): number {
    return encodeOffset(this.dx);
  }

  override getStoredPrice(): number {
    return encodeOffset(this.dy);
  }

  override setX(x: number): void {
    this.dx = Math.round(x - this.master.getX());
  }

  override setY(y: number): void {
    this.dy = Math.round(y - this.master.getY());
  }

  override load(time: number, price: number): void {
    this.dx = decodeOffset(time);
    this.dy = decodeOffset(price);
  }
}

/** Keeps its place on the screen, which is stored negated: so it never lies left of the canvas or above it. */
export class TAStaticAnchor extends PixelAnchor {
  override readonly isStatic = true;
  start: Point = { x: 0, y: 0 };
  private x = 0;
  private y = 0;

  override getX(): number {
    return this.x;
  }

  override getY(): number {
    return this.y;
  }

  override getStoredTime(): number {
    return -this.x;
  }

  override getStoredPrice(): number {
    return -this.y;
  }

  override setX(x: number): void {
    this.x = Math.max(Math.round(x), 0);
  }

  override setY(y: number): void {
    this.y = Math.max(y, 0);
  }

  override load(time: number, price: number, ahead: number): void {
    super.load(time, price, ahead);
    if (time <= 0) this.setX(-time);
    if (price <= 0) this.setY(-price);
  }

  override markStart(): void {
    this.start = this.point;
  }

  override follow(from: Point, to: Point): void {
    this.moveTo({ x: this.start.x + to.x - from.x, y: this.start.y + to.y - from.y });
  }
}
