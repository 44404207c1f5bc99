/*
 * Marks corporate events with small tags at their bars and, after a click, shows the details of
 * one event in a box instead of its tag. The base layer supplies the markers and passes on hovers,
 * presses and clicks. The only state of its own is the opened event: a press clears it, a click
 * sets it, and both ask for a new picture. All texts come from the environment by key.
 */
import { px } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import { valueText } from '../../ground/format/numbers';
import { HistoryTableItemType, type CorporateEventTableItem } from '../../model/corporate-events';
import { EventMarkersLayer, type EventMarker } from './event-markers-layer';

const COLOR = 'rgb(67,137,237)';

/** A tag that points down to its bar: CSS pixels from the bar's column and the tag's lower edge. */
const TAG = [
  [-8, -16],
  [9, -16],
  [9, 0],
  [4, 0],
  [1, 4],
  [0, 4],
  [-3, 0],
  [-8, 0],
] as const;

/** Keys of the environment's texts. */
const names: Partial<Record<HistoryTableItemType, string>> = {
  [HistoryTableItemType.Dividend]: 'type.dividends',
  [HistoryTableItemType.Split]: 'type.splits',
  [HistoryTableItemType.Earning]: 'type.earnings',
};

/**
 * Shared by the tags and the box, and changed before each use, so a setting stays until it is
 * replaced. The box sets no alpha and relies on the 1 that drawMarker leaves behind.
 */
const fill = Object.assign(new Paint(), { style: PaintStyle.FILL });
const frame = Object.assign(new Paint(), {
  style: PaintStyle.FILL_AND_STROKE,
  fillColor: 'white',
  strokeColor: COLOR,
});

/** Markers for the mouse: a click tells of the event on the chart itself, up to the next press anywhere. */
export class CorporateActionsLayer extends EventMarkersLayer {
  private opened: CorporateEventTableItem | null = null;

  override draw(canvas: DrawingCanvas): void {
    super.draw(canvas);
    // Matched by identity, so an opened event without a marker at the moment has no box. Drawing
    // it after super puts the box over the tags.
    const marker = this.markers.find(({ item }) => item === this.opened);
    if (marker) this.drawDetails(canvas, marker);
  }

  override onPointerDown(): void {
    super.onPointerDown();
    // A press on another marker also closes the box first; the click that follows opens the new
    // one.
    if (this.opened) this.open(null);
  }

  protected get size() {
    return { step: px(20), reach: 9 };
  }

  /** The crosshair would run through what the marker says. */
  protected override hover(item: CorporateEventTableItem | null): void {
    super.hover(item);
    this.pane.cursorOverlay.isCovered = item !== null;
  }

  protected onEventClick(item: CorporateEventTableItem): void {
    this.open(item);
  }

  protected drawMarker(canvas: DrawingCanvas, { item, x, baseline }: EventMarker, isHovered: boolean): void {
    if (item === this.opened) return;
    if (isHovered) this.drawColumn(canvas, x, baseline - px(16), COLOR);
    Object.assign(fill, { fillColor: COLOR, alpha: isHovered ? 1 : 0.7 });
    canvas.save();
    canvas.applyPaint(fill);
    canvas.beginPath();
    for (const [dx, dy] of TAG) canvas.lineTo(x + px(dx), baseline + px(dy));
    canvas.fill();
    // The letter is cut off at the tag's outline. The restore below lifts the clip, which would
    // otherwise cut the next tag too.
    canvas.clip();
    Object.assign(fill, { fillColor: 'white', alpha: 1, fontSize: px(12) });
    canvas.drawText(this.text(`${names[item.kind]}.short`), x - px(3), baseline - px(4), fill);
    canvas.restore();
  }

  private drawDetails(canvas: DrawingCanvas, { item, x, baseline }: EventMarker): void {
    const lines = [...this.detailsOf(item), `${this.text('orders.date')}: ${longDate(item.date ?? NaN)}`];
    const { plotRect } = this.pane;
    // A dividend has two lines, its amount and the date, which makes 80 CSS pixels; earnings have
    // the date alone, 62.
    const [width, height] = [px(156), px(44 + 18 * lines.length)];
    const bottom = baseline - 2;
    // Centred on the bar, but kept inside the plot. At a width of 156 and a right edge of 800, a
    // bar at 780 gives 644 instead of 702. In a plot narrower than the box, the left edge wins.
    const left = Math.max(Math.min(x - width / 2, plotRect.right - width), plotRect.left);
    canvas.applyPaint(frame);
    canvas.beginPath();
    canvas.moveTo(left, bottom - height);
    canvas.lineTo(left + width, bottom - height);
    canvas.lineTo(left + width, bottom);
    // The pointer stays at the bar's column even when the box has been moved aside.
    canvas.lineTo(x + px(6), bottom);
    canvas.lineTo(x, bottom + px(6));
    canvas.lineTo(x - px(6), bottom);
    canvas.lineTo(left, bottom);
    canvas.closePath();
    canvas.fillAndStroke();

    const write = (content: string, aboveBottom: number, look: Partial<Paint>) => {
      Object.assign(fill, look);
      canvas.drawText(content, left + 13, bottom - px(aboveBottom), fill, width - 2 * 13);
    };
    // Heights count from the box's lower edge: with two lines the title is at 53 and the lines at
    // 33 and 15, so the date comes last.
    write(this.text(names[item.kind] ?? ''), 17 + 18 * lines.length, { fillColor: COLOR, fontSize: px(16) });
    lines.forEach((line, i) => {
      write(line, 15 + 18 * (lines.length - 1 - i), { fillColor: 'rgb(99,99,99)', fontSize: px(12) });
    });
  }

  /** What there is to tell besides the date. */
  private detailsOf({ kind, amount, currency, ratioFrom, ratioTo }: CorporateEventTableItem): string[] {
    if (kind === HistoryTableItemType.Dividend) {
      return [
        `${this.text('orders.amount')}: ${amount ? valueText(amount) : ''} ${currency ?? ''}`.trimEnd(),
      ];
    }
    // Other kinds, such as earnings, have only their date to show.
    if (kind !== HistoryTableItemType.Split) return [];
    // A missing side stays blank; 1 and 4 give '1:4'.
    return [`${this.text('orders.ratio')}: ${ratioFrom ?? ''}:${ratioTo ?? ''}`];
  }

  private text(key: string): string {
    return this.chart.environment.getText(key);
  }

  private open(item: CorporateEventTableItem | null): void {
    this.opened = item;
    // The box is part of the picture, so opening or closing it shows only once that is drawn
    // again.
    this.chart.picture.invalidate();
  }
}

/** As in "05 March '24". */
function longDate(time: number): string {
  // Day and year are both read in UTC, so they agree with each other and do not shift with the
  // viewer's time zone: midnight UTC would be the day before in New York.
  const date = new Date(time);
  const day = date.toLocaleDateString('en-GB', { day: '2-digit', month: 'long', timeZone: 'UTC' });
  return `${day} '${String(date.getUTCFullYear()).slice(-2)}`;
}
