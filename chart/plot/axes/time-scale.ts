/*
 * Writes the row of time labels and, on the way, finds where the vertical grid lines go. One pass
 * over evenly spaced bars refills the axis's shared `tickPositions`, which `drawPlotArea` reads
 * for its grid, so this has to run before the plots are painted. Every second tick may carry a
 * time label, provided that it keeps clear of the text before it. The small marks are drawn last,
 * in one go.
 */
import { DrawUtils } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import { ChartPeriod } from '../../ground/enums';
import {
  CommonDateFormatter,
  CommonTimeFormatter,
  isSameDay,
  LongDayOfMonthFormatter,
  ShortDayOfMonthFormatter,
  ShortMonthOfYearFormatter,
  TimeWithSecondsFormatter,
  type DateFormatter,
} from '../../ground/format/dates';
import type { TimeAxis } from '../../model/axes/time-axis';
import { chartSetting } from '../../model/settings/chart-setting';
import type { PropertiesStore } from '../../model/settings/properties-store';

const text = Object.assign(new Paint(), { style: PaintStyle.FILL });

/**
 * The sign of the period matters below a day, where a negative one shows seconds.
 */
function formatOf(period: number): DateFormatter {
  const minutes = Math.abs(period);
  if (minutes >= ChartPeriod.W1) return ShortMonthOfYearFormatter;
  if (minutes >= ChartPeriod.D1) return ShortDayOfMonthFormatter;
  return period < 0 ? TimeWithSecondsFormatter : CommonTimeFormatter;
}

/** The times below the panes: the first label is a full date, and a new day shows its date instead of the hour. */
export function drawTimeScale(
  canvas: DrawingCanvas,
  axis: TimeAxis,
  settings: PropertiesStore,
  fontSize: number,
): void {
  const { rect, tickPositions, period, segmentWidth } = axis;
  const { AXIS_LABEL_OFFSET, ONE_PIXEL, TIME_LABEL_GAP } = DrawUtils;
  Object.assign(text, { fontSize, fillColor: settings.getSettingColor(chartSetting.text) });
  canvas.applyPaint(text);

  const format = formatOf(period);
  const labelWidth = canvas.measureText(format.getPattern());
  const spacing = Math.max(labelWidth + TIME_LABEL_GAP, segmentWidth.segment + 1);
  // Labels are placed about 36% of their width to the left of their bar: a pattern 36 pixels wide
  // gives (36 - 10) / 2 = 13.
  const aside = (labelWidth - labelWidth / 3.6) / 2;
  const baseline = rect.top + AXIS_LABEL_OFFSET + fontSize - ONE_PIXEL;
  const marks: number[] = [];
  let free = rect.left;
  let lastTime = NaN;

  tickPositions.length = 0;
  // With a spacing of 50 and 8 pixels for a bar, a tick comes every 7 bars. Ticks count from the
  // anchor bar, not from the left edge, so they keep their bars on a scroll that leaves the anchor
  // and the pitch alone.
  const pitch = Math.ceil(spacing / segmentWidth.segment);
  const { anchorBar } = axis;
  for (let tick = Math.ceil((axis.firstBar - anchorBar) / pitch); ; tick++) {
    const bar = anchorBar + tick * pitch;
    const x = axis.barToX(bar);
    if (x >= rect.right + aside) break;
    const time = axis.getBarTime(bar) * 1000;
    // NaN means that the full date is still due. Ticks at or before the left edge fail the test
    // against `free` below, so `lastTime` is set before `isSameDay` reads it.
    if (Number.isNaN(lastTime) && x > rect.left) {
      const date = CommonDateFormatter.format(time);
      canvas.fillText(date, rect.left + 2, baseline);
      marks.push(x);
      free = rect.left + 2 + canvas.measureText(CommonDateFormatter.getPattern()) + TIME_LABEL_GAP;
      lastTime = time;
    }
    if (x >= rect.right) continue;
    tickPositions.push(x);
    if (tick % 2 || x - aside <= free) continue;
    const opensDay = Math.abs(period) < ChartPeriod.D1 && !isSameDay(time, lastTime);
    canvas.fillText((opensDay ? LongDayOfMonthFormatter : format).format(time), x - aside, baseline);
    marks.push(x);
    free = x - aside + spacing;
    lastTime = time;
  }

  canvas.beginShapes();
  canvas.setFillColor(settings.getSettingColor(chartSetting.axis));
  for (const x of marks) canvas.fillRect(Math.round(x), rect.top, 1, AXIS_LABEL_OFFSET);
}
