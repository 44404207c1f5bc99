/*
 * Paints price labels and a marker for the last value onto the canvas once the chart itself is
 * drawn. The hook sets the font first, because both drawing functions measure text with it. The
 * marker comes second and so covers any label beneath it. Saving and restoring the context keeps
 * colours, alignment and transparency out of later drawing.
 */
import type { Chart, Plugin } from 'chart.js';

const FONT_SIZE = 10;
const MARGIN = { right: 5, left: 4 };
const MARKER = '#377FEC';

export interface YAxisLook {
  readonly fontFamily: string;
  readonly fontColor: string;
  /**
   * Asked anew at each drawing, so the decimals can change without a new plugin.
   */
  readonly precision: () => number;
}

/** Writes the prices over the right edge of a line, where an axis would take room from it, and marks the last one. */
export const customYAxis = (look: YAxisLook): Plugin => ({
  id: 'customYAxis',
  afterDraw(chart) {
    const last = chart.data.datasets[0]?.data.at(-1);
    // Without a plain number at the end, as with empty data, the labels are left out too.
    if (typeof last !== 'number') return;
    const { ctx } = chart;
    ctx.save();
    ctx.font = `${FONT_SIZE}px ${look.fontFamily}`;
    drawLabels(chart, look);
    drawMarker(chart, last, look);
    ctx.restore();
  },
});

function drawLabels({ ctx, width, scales: { y: axis } }: Chart, { fontColor, precision }: YAxisLook): void {
  if (!axis) return;
  const { actualBoundingBoxAscent: ascent, actualBoundingBoxDescent: descent } = ctx.measureText('0');
  ctx.fillStyle = fontColor;
  ctx.textAlign = 'right';
  ctx.textBaseline = 'middle';
  // Canvas y grows downwards, so -1 lifts the first tick and 1 lowers the last, by the height of a
  // digit. Five ticks get -1, 0, 0, 0, 1; a single one is lifted.
  axis.ticks.forEach(({ value }, place) => {
    // the lowest and the highest would be cut in half by the edge
    const inwards = place === 0 ? -1 : Number(place === axis.ticks.length - 1);
    const y = axis.getPixelForValue(value) + inwards * (ascent + descent);
    ctx.fillText(value.toFixed(precision()), width - MARGIN.right, y);
  });
}

function drawMarker(
  { ctx, width, height, data, scales: { y: axis } }: Chart,
  value: number,
  look: YAxisLook,
): void {
  if (!axis) return;
  const y = axis.getPixelForValue(value);
  // A width that is unset, 0 or not numeric becomes 1.
  const lineWidth = Number(data.datasets[0]?.borderWidth) || 1;
  ctx.fillStyle = MARKER;
  ctx.globalAlpha = 0.5;
  ctx.fillRect(0, y - lineWidth / 2, width, lineWidth);

  const text = value.toFixed(look.precision());
  const box = { width: ctx.measureText(text).width + 2 * MARGIN.left, height: FONT_SIZE + MARGIN.left };
  // Keeps the box inside the canvas. With a height of 100 and a box of 14, y = 3 gives -4, raised
  // to 0, and y = 98 gives 91, cut to 86.
  const top = Math.min(Math.max(y - box.height / 2, 0), height - box.height);
  ctx.globalAlpha = 1;
  ctx.fillRect(width - box.width, top, box.width, box.height);
  ctx.fillStyle = '#fff';
  ctx.textAlign = 'left';
  ctx.textBaseline = 'alphabetic';
  ctx.fillText(text, width - box.width + MARGIN.left, top + FONT_SIZE + 1);
}
