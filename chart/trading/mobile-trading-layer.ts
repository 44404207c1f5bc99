/*
 * Draws orders and deals as short labels with their prices on the axis. The base class's `draw`
 * gathers the labels through the label methods here, gives each an item with its row, and calls
 * `drawItems` if any are within the plot. `layOut` must come first there: it fills the text and
 * volume areas, which the drawing and the base class's `hitTest` both read. The other areas stay
 * empty, so they have no part in a hit.
 */
import { drawPriceLabel, priceLabelHeight } from '../axes/label-boxes';
import { DrawUtils, px } from '../draw/constants';
import { ChartDash, dashForIndex } from '../draw/dash';
import type { DrawingCanvas } from '../draw/drawing-canvas';
import { Paint, PaintStyle } from '../draw/paint';
import { placeLabels, spreadBoxes } from './label-places';
import { profitText, volumeText } from './label-texts';
import type { HoveredTradingLayer, TradingLabel } from './trading-layer';
import { LimitType, TradingLayer } from './trading-layer';
import type { DealObject, OrderObject } from './trading-objects';

interface MobileLabel extends TradingLabel {
  readonly dash: ChartDash;
}

type MobileItem = HoveredTradingLayer<MobileLabel>;

const line = new Paint();
/**
 * Shared by all labels: `layOut` sets the font size and `drawLabel` the colour before each text,
 * so neither may count on what was left from before.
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
    // Type 2 alone is a limit order; every other value reads as a stop order.
    const kind = order.orderType === 2 ? 'LIMIT' : 'STOP';
    return { object: order, price: order.price, color, text: kind, textColor: color, dash };
  }

  protected dealLabel(deal: DealObject): MobileLabel {
    // A missing or empty profit becomes NaN rather than 0, so the label shows "--", and in the
    // colour of a gain, since NaN is not below 0. The text '0' is not empty and stays a real zero.
    const profit = deal.profit ? Number(deal.profit) : NaN;
    return {
      object: deal,
      price: deal.price,
      color: this.sideColor(deal.side),
      text: `${profitText(profit)} ${deal.accountCurrency ?? ''}`.trimEnd(),
      textColor: this.resultColor(profit < 0),
      dash: ChartDash.CHART_DASH_NO,
    };
  }

  /**
   * The object is still the deal, so a tap on a stop opens its deal. `collectLabels` asks only for
   * stops that are set, so the price is not 0.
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
    // All lines come before the first label, so that no line crosses a label that has moved along
    // another row.
    for (const item of this.items) this.drawLine(canvas, item);
    for (const item of this.items) drawLabel(canvas, item);
    this.drawPrices(canvas);
  }

  private layOut(canvas: DrawingCanvas): void {
    const { plotRect } = this.pane;
    const { TRADE_INSET, TRADE_LABEL_HEIGHT_SMALL: height, TRADE_LABEL_LEFT } = DrawUtils;
    text.fontSize = DrawUtils.FONT_SIZE_TRADING;
    // `measureText` is given no paint, so the font has to be applied beforehand or the widths
    // would belong to another one.
    canvas.applyPaint(text);
    const widthOf = (content: string) => Math.ceil(canvas.measureText(content)) + 2 * TRADE_INSET;
    // In the order of the items, because the areas are filled by index below. The `left` of 0 is
    // only a start; `placeLabels` overwrites it.
    const places = this.items.map(({ label, row }) => {
      const textWidth = widthOf(label.text);
      return { row, textWidth, width: textWidth + widthOf(volumeText(label.object.volume)), left: 0 };
    });
    const left = plotRect.left + TRADE_LABEL_LEFT;
    placeLabels(places, { height, left, right: plotRect.right, grid: px(10) });
    this.items.forEach(({ textArea, volumeArea }, i) => {
      const { row, left, textWidth, width } = places[i];
      // at an edge of the plot the whole label stays in view
      const centred = row + Math.trunc((height - 1) / 2) + 1;
      // With a height of 14 the bottom is at row + 7. For row 2 in a plot that starts at 0 that
      // would be 9, so it is lowered to 14 and the label spans 0 to 14. The plot's bottom is
      // applied last and wins if the plot is lower than a label.
      const bottom = Math.min(Math.max(centred, plotRect.top + height), plotRect.bottom);
      textArea.setEdges(left, bottom - height, left + textWidth, bottom);
      volumeArea.setEdges(left + textWidth, bottom - height, left + width, bottom);
    });
  }

  private drawLine(canvas: DrawingCanvas, { label, row }: MobileItem): void {
    const { left, right } = this.pane.plotRect;
    const { ONE_PIXEL } = DrawUtils;
    // A line of odd width is centred on half a pixel to stay sharp: width 1 gives row + 0.5, width
    // 2 the row itself.
    const y = row + (ONE_PIXEL % 2) / 2;
    Object.assign(line, {
      strokeColor: label.color,
      dash: dashForIndex(label.dash),
      lineWidth: ONE_PIXEL,
    });
    canvas.drawLine(left, y, right, y, line);
  }

  /** The boxes on the axis make room for one another, and for the current price. */
  private drawPrices(canvas: DrawingCanvas): void {
    const { pane, items } = this;
    const { priceAxis, priceLabels, rect, settings } = pane;
    // One more than the box, so that neighbours do not touch.
    const height = priceLabelHeight(settings) + 1;
    // Price labels that are shown and in range take up room as fixed boxes; the others must not
    // push anything aside.
    const current = priceLabels
      .filter((label) => label.isVisible() && priceAxis.isInRange(label.getPrice(), label.side))
      .map((label) => ({ row: priceAxis.valueToY(label.getPrice(), label.side), fixed: true }));
    // The items come first, so the first results belong to them by index. The fixed boxes behind
    // them only take part in the spreading and are not drawn here.
    const boxes = [...items, ...current];
    const rows = spreadBoxes(boxes, height, rect.top + height / 2, rect.bottom - height / 2);
    items.forEach(({ label }, i) => {
      const colors = { box: label.color, text: '#fff' };
      // The box may have moved off its line, so the price is handed over and not read back from
      // the row.
      const look = { outlined: label.object.isOrder(), centred: true, price: label.price };
      drawPriceLabel(canvas, pane, Math.round(rows[i]), { ...colors, ...look });
    });
  }
}

function drawLabel(canvas: DrawingCanvas, { label, textArea, volumeArea }: MobileItem): void {
  const { ONE_PIXEL, TRADE_INSET, TRADE_INSET_SMALL } = DrawUtils;
  const { left, top, width, height, bottom } = textArea;
  canvas.beginShapes();
  // The whole label is filled in its colour first. The white laid over the text part leaves one
  // pixel free at the left, top and bottom as a frame; at the right it runs up to the volume,
  // which stays coloured.
  canvas.fillRectWithColor(label.color, left, top, width + volumeArea.width, height);
  canvas.fillRectWithColor(
    '#fff',
    left + ONE_PIXEL,
    top + ONE_PIXEL,
    width - ONE_PIXEL,
    height - 2 * ONE_PIXEL,
  );
  const baseline = bottom - TRADE_INSET_SMALL;
  text.fillColor = label.textColor;
  canvas.drawText(label.text, left + TRADE_INSET, baseline, text);
  text.fillColor = '#fff';
  canvas.drawText(volumeText(label.object.volume), volumeArea.left + TRADE_INSET, baseline, text);
}
