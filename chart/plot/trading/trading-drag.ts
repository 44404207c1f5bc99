/*
 * Follows one pointer from startDrag through drag to drop or cancel. The first clear movement
 * settles the direction: sideways changes where the label stands, up or down changes the price of
 * the order or stop. Changes go straight into the trading object so that the next draw shows them,
 * and the host hears of a new price when the label is dropped.
 */
import type { Point } from '../../ground/draw/geometry';
import { isLocked, moveStop, requestChange } from '../../model/trading/price-changes';
import { DealObject } from '../../model/trading/trading-objects';
import type { DragHandler } from '../hovered-object';
import type { HoveredTradingLayer, TradingChart } from './trading-layer';

/** How far the pointer has to go before the drag has a direction, in device pixels. */
const SLOP = 5;

/** Carries a label along its line, or its line to another price. */
export class TradingDraggableObject implements DragHandler {
  /**
   * Null until the pointer has left the slop. Once set it stays, so a drag cannot switch from
   * moving the label to changing the price.
   */
  private direction: 'HORIZONTAL' | 'VERTICAL' | null = null;
  private start: Point = { x: 0, y: 0 };
  /** From the pointer to the label's left edge and to its line. */
  private toLabel: Point = { x: 0, y: 0 };
  /**
   * Kept for cancel, since dragging overwrites the position in the object.
   */
  private readonly startPosition: number;

  constructor(
    private readonly chart: TradingChart,
    private readonly item: HoveredTradingLayer,
  ) {
    this.startPosition = item.label.object.labelPosition;
  }

  /**
   * Arrow and text are the grip; volume, cross and price are left to taps.
   */
  contains(x: number, y: number, widen = false): boolean {
    const { iconArea, textArea } = this.item;
    return iconArea.containsWithMargin(x, y, widen) || textArea.containsWithMargin(x, y, widen);
  }

  startDrag(x: number, y: number): boolean {
    if (!this.contains(x, y, this.chart.input.isTouchInput)) return false;
    this.start = { x, y };
    const { iconArea, label } = this.item;
    // The offset to the line keeps the price from jumping to the pointer when the label is gripped
    // off its middle. Without a main pane the offset is 0.
    const lineY = this.chart.mainPane?.priceAxis.valueToY(label.price) ?? y;
    this.toLabel = { x: iconArea.left - x, y: lineY - y };
    this.chart.trading.drag = this;
    return true;
  }

  drag(x: number, y: number): 'HORIZONTAL' | 'VERTICAL' | null {
    const [dx, dy] = [Math.abs(x - this.start.x), Math.abs(y - this.start.y)];
    // The limit itself is not enough: 5 pixels decide nothing, 6 do. Equal distances both ways
    // count as horizontal.
    if (!this.direction && Math.max(dx, dy) > SLOP) this.direction = dy > dx ? 'VERTICAL' : 'HORIZONTAL';
    if (this.direction === 'HORIZONTAL') this.dragHorizontal(x);
    if (this.direction === 'VERTICAL') this.dragVertical(y);
    this.chart.picture.invalidate();
    return this.direction;
  }

  drop(): void {
    const { chart, direction } = this;
    const { object } = this.item.label;
    if (direction === 'HORIZONTAL' && !object.requestPending) chart.trading.keepPosition(object);
    // editing is set by a vertical drag that was allowed to change the price, so a mere tap or a
    // sideways drag requests nothing.
    if (object.editing) {
      object.editing = false;
      // it may have been executed or closed in the meantime
      if (chart.mainPane && chart.trading.objects.includes(object)) {
        requestChange(object, chart.mainPane.store.tickSize, chart.environment, () =>
          chart.picture.invalidate(),
        );
      }
    }
    chart.picture.invalidate();
  }

  cancel(): void {
    const { object } = this.item.label;
    object.labelPosition = this.startPosition;
    // restore is needed just when a price was changed; the label's position is put back either
    // way.
    if (object.editing) object.restore();
    object.editing = false;
    this.chart.picture.invalidate();
  }

  /** All labels of a deal move together. */
  private dragHorizontal(x: number): void {
    const { plotRect } = this.chart.mainPane ?? {};
    if (!plotRect) return;
    const { object } = this.item.label;
    const width = this.item.priceArea.right - this.item.iconArea.left;
    // With a plot from 0 to 1000, a label of 200 and its left edge dragged to 700, the gap is 100
    // and the stored share 0.1. The gap is held between 0 and 799, and a label wider than the plot
    // gets 0.
    const gap = plotRect.right - (x + this.toLabel.x) - width;
    object.labelPosition = Math.max(Math.min(gap, plotRect.width - width - 1), 0) / plotRect.width;
  }

  private dragVertical(y: number): void {
    const { mainPane } = this.chart;
    const { object, stopKind } = this.item.label;
    if (!mainPane || isLocked(object)) return;
    const { priceAxis, digits, store } = mainPane;
    // The line cannot leave the axis, however far the pointer goes. The price is then cut to the
    // digits shown: with two digits 1.23456 becomes 1.23.
    const row = Math.max(Math.min(y + this.toLabel.y, priceAxis.rect.bottom), priceAxis.rect.top);
    const price = Number(priceAxis.yToValue(row).toFixed(digits));
    object.editing = true;
    if (object instanceof DealObject) {
      // A deal's own price is not assigned here; moveStop gets the kind of stop and the price at
      // which the deal could be closed now, the bid for side 1.
      moveStop(object, stopKind, price, object.side === 1 ? store.getBid() : store.getAsk());
    } else {
      object.price = price;
    }
  }
}
