import { DrawUtils } from '../../ground/draw/constants';
import { dashForIndex, type ChartDash } from '../../ground/draw/dash';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { Rect } from '../../ground/draw/geometry';
import { Paint } from '../../ground/draw/paint';
import type { HLOCDataSource } from '../../model/data/price-store';
import { chartSetting } from '../../model/settings/chart-setting';
import { DealObject, LimitType, OrderObject } from '../../model/trading/trading-objects';
import type { TradingStorage } from '../../model/trading/trading-storage';
import type { ScalePane } from '../axes/price-scale';
import type { DragHandler, HoveredObject, PointerRelease } from '../hovered-object';
import type { PlotChart } from '../plot-chart';
import { profitText } from './label-texts';

export interface TradingPane extends ScalePane {
  readonly rect: Rect;
  readonly store: HLOCDataSource;
  readonly digits: number;
}

export interface TradingChart extends PlotChart {
  readonly trading: TradingStorage;
  /** A finger hits what is near it. */
  readonly input: { readonly isTouchInput: boolean };
  /** Another one after each rebuild, which a drag outlives. */
  readonly mainPane: TradingPane | null;
}

/** What a label shows, whichever way it is drawn. */
export interface TradingLabel {
  readonly object: OrderObject | DealObject;
  /** Of the deal; none on the label of the deal itself. */
  readonly stopKind?: LimitType;
  /** Where its line is. */
  readonly price: number;
  /** Of the line and the label's frame. */
  readonly color: string;
  readonly text: string;
  readonly textColor: string;
}

/** A label with the places of its parts on the chart; parts that it lacks are empty. */
export class HoveredTradingLayer<Label extends TradingLabel = TradingLabel> implements HoveredObject {
  readonly isTradingObject = true;
  dragHandler?: DragHandler;
  readonly iconArea = new Rect();
  readonly textArea = new Rect();
  readonly volumeArea = new Rect();
  readonly closeArea = new Rect();
  readonly priceArea = new Rect();
  /** From left to right. */
  readonly areas = [this.iconArea, this.textArea, this.volumeArea, this.closeArea, this.priceArea];

  constructor(
    private readonly layer: TradingLayer<Label>,
    readonly label: Label,
    /** Of its line. */
    readonly row: number,
  ) {}

  contains(x: number, y: number, widen: boolean): boolean {
    return this.areas.some((area) => area.containsWithMargin(x, y, widen));
  }

  onClick(x: number, y: number): void {
    this.layer.onClick(x, y);
  }
}

const line = new Paint();

/** The client's orders and deals: a line at each price, with a label on it. */
export abstract class TradingLayer<Label extends TradingLabel = TradingLabel> implements PointerRelease {
  protected items: HoveredTradingLayer<Label>[] = [];

  constructor(
    protected readonly pane: TradingPane,
    protected readonly chart: TradingChart,
  ) {}

  draw(canvas: DrawingCanvas): void {
    const { plotRect, priceAxis, rect } = this.pane;
    const { left, top, width, height } = rect;
    this.items = this.collectLabels()
      .map((label) => new HoveredTradingLayer(this, label, Math.trunc(priceAxis.valueToY(label.price))))
      .filter(({ row }) => row >= plotRect.top && row < plotRect.bottom);
    if (!this.items.length) return;
    canvas.save();
    canvas.clipRect(left, top, width, height);
    this.drawItems(canvas);
    canvas.restore();
  }

  /** The label under the point. A finger may miss it a little, as long as it is not on another one. */
  hitTest(x: number, y: number): HoveredTradingLayer<Label> | null {
    const exact = this.items.findLast((item) => item.contains(x, y, false));
    if (exact || !this.chart.input.isTouchInput) return exact ?? null;
    let nearest: HoveredTradingLayer<Label> | null = null;
    for (const item of this.items) {
      if (!item.contains(x, y, true)) continue;
      if (!nearest || Math.abs(item.row - y) <= Math.abs(nearest.row - y)) nearest = item;
    }
    return nearest;
  }

  /** Prices may have moved the labels since the mouse came, so what counts is what it is on now. */
  onClick(x: number, y: number): void {
    const item = this.hitTest(x, y);
    if (item) this.tap(item, x, y);
  }

  onPointerUp(_x: number, _y: number): void {}
  onPointerCancel(): void {}

  protected abstract orderLabel(order: OrderObject): Label;
  protected abstract dealLabel(deal: DealObject): Label;
  protected abstract stopLabel(deal: DealObject, stopKind: LimitType): Label;
  protected abstract drawItems(canvas: DrawingCanvas): void;
  protected abstract tap(item: HoveredTradingLayer<Label>, x: number, y: number): void;

  protected edit({ object }: Label): void {
    const { environment } = this.chart;
    if (object.isOrder()) environment.editOrder(object.id);
    else environment.editDeal(object.id);
  }

  /** Labels stand in the middle of their lines, but whole ones at the edges of the plot too. */
  protected topOf(row: number, height: number): number {
    const { top, bottom } = this.pane.plotRect;
    return Math.max(Math.min(row + 1 + Math.trunc((height - 1) / 2), bottom) - height, top);
  }

  protected drawLine(
    canvas: DrawingCanvas,
    { label, row }: HoveredTradingLayer,
    dash: ChartDash,
    alpha = 1,
  ): void {
    const { left, right } = this.pane.plotRect;
    const { ONE_PIXEL } = DrawUtils;
    const y = row + (ONE_PIXEL % 2) / 2;
    Object.assign(line, { strokeColor: label.color, lineWidth: ONE_PIXEL, dash: dashForIndex(dash), alpha });
    canvas.drawLine(left, y, right, y, line);
  }

  protected sideColor(side: number): string {
    return this.pane.settings.getSettingColor(side === 1 ? chartSetting.buy : chartSetting.sell);
  }

  protected resultColor(isLoss: boolean): string {
    return this.pane.settings.getSettingColor(isLoss ? chartSetting.loss : chartSetting.gain);
  }

  protected profitOf({ profit }: DealObject): { text: string; textColor: string } {
    const value = profit ? Number(profit) : NaN;
    return { text: profitText(value), textColor: this.resultColor(value < 0) };
  }

  /** A deal whose own line is out of view shows no stops either. */
  private collectLabels(): Label[] {
    const { priceAxis, settings } = this.pane;
    const showsOrders = settings.getSettingBoolean(chartSetting.showsOrders);
    const showsDeals = settings.getSettingBoolean(chartSetting.showsDeals);
    const labels: Label[] = [];
    for (const object of this.chart.trading.objects) {
      if (!(object.price > priceAxis.scaleMin() && object.price < priceAxis.scaleMax())) continue;
      if (object instanceof OrderObject && showsOrders) labels.push(this.orderLabel(object));
      if (!(object instanceof DealObject && showsDeals)) continue;
      if (object.takeProfit) labels.push(this.stopLabel(object, LimitType.TP));
      if (object.stopLoss) labels.push(this.stopLabel(object, LimitType.SL));
      labels.push(this.dealLabel(object));
    }
    return labels;
  }
}
