/*
 * Builds the labels for orders, deals and stops, lays them out from the right edge of the plot and
 * answers taps on their parts. A draw sets the areas of the items and gives each a new drag
 * handler; taps and drags then work on those areas. A drag under way is held in chart.trading, so
 * it outlives the handlers that are replaced, and releasing or cancelling the pointer ends it
 * there.
 */
import { DrawUtils, px } from '../../ground/draw/constants';
import { ChartDash } from '../../ground/draw/dash';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { Rect } from '../../ground/draw/geometry';
import { roundToTick } from '../../model/axes/steps';
import { isLocked, requestChange } from '../../model/trading/price-changes';
import {
  DEFAULT_LABEL_POSITION,
  LimitType,
  OrderObject,
  type DealObject,
} from '../../model/trading/trading-objects';
import { placeLabels } from './label-places';
import { orderKind } from './label-texts';
import { drawTerminalLabel, measureParts, type TerminalItem, type TerminalLabel } from './terminal-label';
import { TradingDraggableObject } from './trading-drag';
import { TradingLayer } from './trading-layer';

/** Labels for the mouse: they can be dragged along their line or to another price, and closed. */
export class TerminalTradingLayer extends TradingLayer<TerminalLabel> {
  /**
   * drop settles the change and may send it to the host. Clearing the reference afterwards keeps a
   * later pointer event from ending the same drag twice.
   */
  override onPointerUp(): void {
    const { trading } = this.chart;
    trading.drag?.drop();
    trading.drag = null;
  }

  override onPointerCancel(): void {
    const { trading } = this.chart;
    trading.drag?.cancel();
    trading.drag = null;
  }

  protected orderLabel(order: OrderObject): TerminalLabel {
    const { side, price, showDistance } = order;
    const { store } = this.pane;
    // An order of side 1 is compared with the ask, the other side with the bid.
    const distance = Math.abs(price - (side === 1 ? store.getAsk() : store.getBid()));
    const color = this.sideColor(side);
    return {
      object: order,
      side,
      price,
      color,
      text: orderKind(order),
      textColor: color,
      priceText: showDistance ? this.pane.formatValue(distance) : this.tradableText(price),
    };
  }

  protected dealLabel(deal: DealObject): TerminalLabel {
    const { side, price } = deal;
    const priceText = this.pane.formatValue(price);
    return { object: deal, side, price, color: this.sideColor(side), ...this.profitOf(deal), priceText };
  }

  /** A stop closes the deal by a trade on the other side. */
  protected stopLabel(deal: DealObject, stopKind: LimitType): TerminalLabel {
    const isProfit = stopKind === LimitType.TP;
    const side = deal.side === 1 ? 2 : 1;
    const price = isProfit ? deal.takeProfit : deal.stopLoss;
    return {
      object: deal,
      stopKind,
      side,
      price,
      color: this.sideColor(side),
      text: LimitType[stopKind],
      textColor: this.resultColor(!isProfit),
      result: isProfit ? deal.takeProfitResult : deal.stopLossResult,
      priceText: this.tradableText(price),
    };
  }

  /**
   * The volume is asked first, so it opens the editor even for a locked object and wins where
   * touch margins overlap. Closing and switching the price need an unlocked object, and the switch
   * works for orders alone.
   */
  protected tap({ label, volumeArea, closeArea, priceArea }: TerminalItem, x: number, y: number): void {
    const { chart } = this;
    const { object, stopKind } = label;
    const isIn = (area: Rect) => area.containsWithMargin(x, y, chart.input.isTouchInput);
    if (isIn(volumeArea)) this.edit(label);
    else if (isLocked(object)) return;
    else if (isIn(closeArea)) this.close(object, stopKind);
    else if (isIn(priceArea) && object instanceof OrderObject) this.toggleDistance(object);
    chart.picture.invalidate();
  }

  protected drawItems(canvas: DrawingCanvas): void {
    this.layOut(canvas);
    // The lines go first so that the labels cover them.
    for (const item of this.items) this.drawLine(canvas, item, ChartDash.CHART_DASH_3, 0.6);
    for (const item of this.items) drawTerminalLabel(canvas, item);
  }

  private layOut(canvas: DrawingCanvas): void {
    const { left: from, right: to } = this.pane.plotRect;
    const height = DrawUtils.TRADE_LABEL_HEIGHT;
    const places = this.items.map((item) => {
      const { object } = item.label;
      const widths = measureParts(canvas, item.label);
      const width = widths.reduce((sum, part) => sum + part);
      // labelPosition is the share of the width left free at the right. With the right edge at
      // 1000, a label of 200 and a share of 0.1, it begins at 1000 - 200 - 100 = 700.
      const left = to - width - Math.trunc(to * object.labelPosition);
      // A label being edited counts as put too, or it would dodge the others while its line is
      // dragged.
      const isPut = object.editing || object.labelPosition !== DEFAULT_LABEL_POSITION;
      return { item, widths, width, left, top: this.topOf(item.row, height), isPut };
    });
    // those that the user has put somewhere stay there, and the others make room
    const inOrder = [...places.filter(({ isPut }) => isPut), ...places.filter(({ isPut }) => !isPut)];
    // The step is negative because labels start at the right and make way to the left. inOrder
    // holds the same objects as places, so the loop below sees the new left.
    placeLabels(inOrder, { height, step: -px(10), from, to });
    for (const { item, widths, left, top } of places) {
      // x runs along the label; the areas come in the order in which measureParts lists their
      // widths.
      let x = left;
      item.areas.forEach((area, i) => {
        area.setSize(x, top, widths[i], height);
        x += widths[i];
      });
      // A handler notes the label's position when it is made, so a new one on each draw starts
      // from the current position.
      item.dragHandler = new TradingDraggableObject(this.chart, item);
    }
  }

  private toggleDistance(order: OrderObject): void {
    this.chart.environment.getLogger().info('_CCL click on price');
    order.showDistance = !order.showDistance;
  }

  /**
   * An order is closed with a price of 0. A deal is closed at the opposite side of the market, the
   * bid for side 1. A stop is no object of its own: closing it sets its price on the deal to 0 and
   * requests that change.
   */
  private close(object: OrderObject | DealObject, stopKind?: LimitType): void {
    const { chart } = this;
    const { store } = this.pane;
    if (object instanceof OrderObject) {
      chart.environment.closeTradingObject(object, 0);
    } else if (stopKind === undefined) {
      chart.environment.closeTradingObject(object, object.side === 1 ? store.getBid() : store.getAsk());
    } else {
      object[stopKind === LimitType.TP ? 'takeProfit' : 'stopLoss'] = 0;
      requestChange(object, store.tickSize, chart.environment, () => chart.picture.invalidate());
    }
  }

  /**
   * Rounds to the tick before formatting, so that with a tick of 0.25 a price of 1.30 reads 1.25.
   */
  private tradableText(price: number): string {
    return this.pane.formatValue(roundToTick(price, this.pane.store.tickSize));
  }
}
