/*
 * Shows orders, deals and their stops as short labels at the left of the plot, with their prices
 * in boxes on the axis. The label methods turn trading objects into one common shape, so that the
 * drawing needs few cases. On each draw layOut sets the areas first, then come the lines, the
 * labels over them, and last the price boxes, which are spread on their own and may stand off
 * their lines.
 */
import { DrawUtils, px } from '../../ground/draw/constants';
import { ChartDash } from '../../ground/draw/dash';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import { LimitType, type DealObject, type OrderObject } from '../../model/trading/trading-objects';
import { drawPriceLabel, priceLabelHeight } from '../axes/label-boxes';
import { shownPrices } from '../axes/price-labels';
import { clearScale } from '../axes/price-scale';
import { placeLabels, spreadBoxes, type Box } from './label-places';
import { orderKind, volumeText } from './label-texts';
import { TradingLayer, type HoveredTradingLayer, type TradingLabel } from './trading-layer';

interface MobileLabel extends TradingLabel {
  readonly dash: ChartDash;
}

type MobileItem = HoveredTradingLayer<MobileLabel>;

/**
 * The font size is not set here: layOut takes it from DrawUtils on each draw, before it measures.
 */
const text = Object.assign(new Paint(), {
  style: PaintStyle.FILL,
  bold: true,
  fontFamily: 'Roboto, sans-serif',
});

/** Labels for fingers: short, at the left, with the price on the axis. A tap opens the order or the deal. */
export class MobileTradingLayer extends TradingLayer<MobileLabel> {
  protected orderLabel(order: OrderObject): MobileLabel {
    const color = this.sideColor(order.side);
    const dash = ChartDash.CHART_DASH_CROSSHAIR_MOBILE;
    return { object: order, price: order.price, color, text: orderKind(order), textColor: color, dash };
  }

  /**
   * The text is the profit and the currency of the account. Without a currency the space between
   * them would be left over, and trimEnd removes it.
   */
  protected dealLabel(deal: DealObject): MobileLabel {
    const { text, textColor } = this.profitOf(deal);
    return {
      object: deal,
      price: deal.price,
      color: this.sideColor(deal.side),
      textColor,
      text: `${text} ${deal.accountCurrency ?? ''}`.trimEnd(),
      dash: ChartDash.CHART_DASH_NO,
    };
  }

  /**
   * LimitType[stopKind] looks up the name of the enum member, so the label reads TP for a take
   * profit. The colour stays that of the deal's side.
   */
  protected stopLabel(deal: DealObject, stopKind: LimitType): MobileLabel {
    const color = this.sideColor(deal.side);
    return {
      object: deal,
      stopKind,
      price: stopKind === LimitType.TP ? deal.takeProfit : deal.stopLoss,
      color,
      text: LimitType[stopKind],
      textColor: color,
      dash: ChartDash.CHART_DASH_1,
    };
  }

  protected tap({ label }: MobileItem): void {
    this.edit(label);
  }

  protected drawItems(canvas: DrawingCanvas): void {
    this.layOut(canvas);
    for (const item of this.items) this.drawLine(canvas, item, item.label.dash);
    // Drawing the lines may have changed the state of the canvas, and drawLabel relies on this
    // font.
    canvas.applyPaint(text);
    for (const item of this.items) drawLabel(canvas, item);
    this.drawPrices(canvas);
  }

  private layOut(canvas: DrawingCanvas): void {
    const { left, right } = this.pane.plotRect;
    const { TRADE_INSET, TRADE_LABEL_HEIGHT_SMALL: height, TRADE_LABEL_LEFT } = DrawUtils;
    text.fontSize = DrawUtils.FONT_SIZE_TRADING;
    canvas.applyPaint(text);
    const widthOf = (content: string) => Math.ceil(canvas.measureText(content)) + 2 * TRADE_INSET;
    const from = left + TRADE_LABEL_LEFT;
    // One place for each item in the same order, because the areas are filled by index below. The
    // top is fixed here; placeLabels changes nothing but left.
    const places = this.items.map(({ label, row }) => {
      const textWidth = widthOf(label.text);
      const width = textWidth + widthOf(volumeText(label.object.volume));
      return { top: this.topOf(row, height), left: from, width, textWidth };
    });
    // All labels want to begin at the same x. Later ones move right in steps until they are free
    // of those before them or the plot ends.
    placeLabels(places, { height, step: px(10), from, to: right });
    this.items.forEach(({ textArea, volumeArea }, i) => {
      const { top, left, width, textWidth } = places[i];
      textArea.setSize(left, top, textWidth, height);
      volumeArea.setSize(left + textWidth, top, width - textWidth, height);
    });
  }

  /** The boxes on the axis make room for one another, and for the current price. */
  private drawPrices(canvas: DrawingCanvas): void {
    const { pane, items } = this;
    const { priceAxis, rect } = pane;
    // The extra pixel keeps neighbouring boxes from touching.
    const height = priceLabelHeight(pane.isMobileMode) + 1;
    const current = shownPrices(pane).map(({ row }) => ({ row, fixed: true }));
    // An item has a row and so serves as a box itself. The map from spreadBoxes is keyed by these
    // very objects, which is why rows.get(item) finds it again.
    const boxes: Box[] = [...items, ...current];
    // Rows are the middles of boxes, so the limits lie half a height inside the pane.
    const rows = spreadBoxes(boxes, height, rect.top + height / 2, rect.bottom - height / 2);
    priceAxis.valueRows = clearScale(canvas, pane, [...rows.values()]);
    for (const item of items) {
      const row = rows.get(item);
      // Where too many prices crowd together spreadBoxes leaves some out. Such an item keeps its
      // line and its label at the left.
      if (row === undefined) continue;
      const { object, price, color } = item.label;
      const look = { outlined: object.isOrder(), centred: true, price, box: color, text: '#fff' };
      drawPriceLabel(canvas, pane, Math.round(row), look);
    }
  }
}

/** In the font of the last paint. */
function drawLabel(canvas: DrawingCanvas, { label, textArea, volumeArea }: MobileItem): void {
  const { ONE_PIXEL: frame, TRADE_INSET, TRADE_INSET_SMALL } = DrawUtils;
  const { left, top, width, height, bottom } = textArea;
  canvas.fillRectWithColor(label.color, left, top, width + volumeArea.width, height);
  // The white covers the text part except for a frame at the left, top and bottom. With a width of
  // 40 and a frame of 1 it runs from 1 to 40, where the coloured volume part begins.
  canvas.fillRectWithColor('#fff', left + frame, top + frame, width - frame, height - 2 * frame);
  // No colour is set for the volume: it takes the white of the rectangle before it, so it has to
  // come before setFillColor.
  canvas.fillText(volumeText(label.object.volume), volumeArea.left + TRADE_INSET, bottom - TRADE_INSET_SMALL);
  canvas.setFillColor(label.textColor);
  canvas.fillText(label.text, left + TRADE_INSET, bottom - TRADE_INSET_SMALL);
}
