/*
 * Paints the ground of a pane, on which the layers are drawn afterwards. The order matters, as
 * each step covers the one before: background, grid, borders, watermark, session lines, price
 * lines. The two paints are shared by all panes, so the watermark's colour and size are set anew
 * at each draw. The plain paint is applied again at the end for whatever is drawn next.
 */
import { periodLabel } from '../data/bar-time';
import { DrawUtils } from '../draw/constants';
import type { DrawingCanvas } from '../draw/drawing-canvas';
import { Paint, PaintStyle, PLAIN } from '../draw/paint';
import type { XYChart } from './xy-chart';

const watermark = Object.assign(new Paint(), { style: PaintStyle.FILL });
const translucent = Object.assign(new Paint(), { alpha: 0.5 });

/** What lies behind a pane's series: its background with grid and borders, and the lines of the current prices. */
export function drawPlotArea(canvas: DrawingCanvas, pane: XYChart, isLast: boolean): void {
  const { plotRect, rect, settings } = pane;
  const { left, top, right, bottom, width, height } = plotRect;
  canvas.applyPaint(PLAIN);
  canvas.fillRectWithColor(settings.getSettingColor('g.j.z'), left, top, width, height);

  canvas.setFillColor(settings.getSettingColor('g.j.b1'));
  for (const row of pane.priceAxis.tickPositions) canvas.fillRect(left, row, width, 1);
  // A bar's x may be a fraction, and a line one pixel wide would blur over two columns without the
  // rounding.
  for (const x of pane.timeAxis.tickPositions) canvas.fillRect(Math.round(x), top, 1, height);

  canvas.setFillColor(settings.getSettingColor('g.j.a1'));
  // The line between two panes runs on across the price axis, so it takes the width of the whole
  // pane and not of the plot.
  if (!pane.isMain) canvas.fillRect(left, top, rect.width, 1);
  if (isLast) canvas.fillRect(left, bottom, width, 1);
  canvas.fillRect(right, top, 1, height);

  if (pane.isMain) drawWatermark(canvas, pane);
  if (settings.getSettingBoolean('g.j.r3')) drawSessions(canvas, pane);
  drawPriceLines(canvas, pane);
}

/** The instrument above the middle, its description below. */
function drawWatermark(canvas: DrawingCanvas, pane: XYChart): void {
  const { plotRect, settings, store } = pane;
  const symbol = settings.getString('b.q3')?.replaceAll('=', '.') ?? '';
  watermark.fillColor = settings.getSettingColor('g.j.u3');
  const write = (text: string, share: number, baseline: CanvasTextBaseline) => {
    if (!text) return;
    // The size follows the plot's height: a share of 0.15 gives 60 for a plot 400 high. The paint
    // has to be applied before measuring, as the width depends on its font.
    Object.assign(watermark, { fontSize: plotRect.height * share, textBaseline: baseline });
    canvas.applyPaint(watermark);
    const width = canvas.measureText(text);
    const room = plotRect.width * 0.8;
    if (width > room) {
      // Text wider than 80% of the plot shrinks to fit. In a plot 500 wide the room is 400, so
      // text 600 wide at size 60 gets size 40.
      watermark.fontSize *= room / width;
      canvas.applyPaint(watermark);
    }
    // Both texts are written at the middle height, and their baselines put one above it and the
    // other below. Shrunk text counts as wide as the room, so in the plot of 500 it starts at 50.
    canvas.fillText(text, (plotRect.width - Math.min(width, room)) / 2, plotRect.top + plotRect.height / 2);
  };
  write(`${symbol}, ${periodLabel(store.period)}`, 0.15, 'bottom');
  write(settings.getString('b.w8') ?? '', 0.08, 'top');
}

/** A line before each bar that opens a trading session. */
function drawSessions(canvas: DrawingCanvas, pane: XYChart): void {
  const { plotRect, timeAxis, settings, store } = pane;
  const { segment } = pane.segmentWidth;
  canvas.applyPaint(PLAIN);
  canvas.setFillColor(settings.getSettingColor('g.j.s3'));
  for (const bar of store.boundaryIndexes) {
    // The store lists the sessions of all its bars, not just of those in view.
    if (bar < pane.firstBar || bar > pane.lastBar) continue;
    // The line stands halfway to the bar before: with segments of 10, a bar at 105 has it at 100.
    // Segments under 3 leave no gap to hit, so there it lies on the bar.
    const x = timeAxis.barToX(bar) - (segment < 3 ? 0 : segment / 2);
    canvas.fillRect(Math.round(x), plotRect.top, 1, plotRect.height);
  }
}

function drawPriceLines(canvas: DrawingCanvas, { plotRect, priceAxis, priceLabels }: XYChart): void {
  canvas.applyPaint(translucent);
  for (const label of priceLabels) {
    const price = label.getPrice();
    if (!label.isVisible() || !priceAxis.isInRange(price, label.side)) continue;
    const row = Math.round(priceAxis.valueToY(price, label.side));
    // The line goes past the plot's right edge to meet the label's box on the axis.
    canvas.fillRectWithColor(
      label.getColor(),
      plotRect.left,
      row,
      plotRect.width + DrawUtils.AXIS_LABEL_OFFSET,
      1,
    );
  }
  // Without this, later drawing would be half transparent too.
  canvas.applyPaint(PLAIN);
}
