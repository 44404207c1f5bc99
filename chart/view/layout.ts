import { DrawUtils } from '../draw/constants';
import type { XYChart } from '../panes/xy-chart';
import type { FinanceChart } from './finance-chart';

/** Gives each pane its share of the height above the time axis; the last one takes what rounding leaves. */
export function layOutPanes({ canvas, mainPane, panes, timeAxis }: FinanceChart): void {
  const { PRICE_AXIS_WIDTH, TIME_AXIS_HEIGHT } = DrawUtils;
  const { width, height } = canvas;
  const room = height - TIME_AXIS_HEIGHT;
  timeAxis.rect.setEdges(0, room, width - PRICE_AXIS_WIDTH, height);
  if (!mainPane) return;
  mainPane.heightFraction = panes.reduce((left, pane) => left - pane.heightFraction, 1);
  let top = 0;
  [mainPane, ...panes].forEach((pane, i) => {
    const share = room * pane.heightFraction;
    const end = pane.isMain ? Math.round(share) - 1 : top + Math.trunc(share);
    const bottom = i === panes.length ? room - 1 : end;
    pane.layOut(0, top, width, bottom);
    top = bottom;
  });
}

/** The user gave the panes other heights. One that had none can't be told how it grew. */
export function keepHeights(chart: FinanceChart): void {
  const { panes } = chart;
  const isUsable = panes.every(({ heightFraction }) => Number.isFinite(heightFraction));
  if (!isUsable) for (const pane of panes) pane.heightFraction = 1 / (2 + panes.length);
  storeHeights(chart, panes);
  layOutPanes(chart);
  chart.cursors.keepCursor();
  chart.invalidate();
}

/** Each pane's share of the height. */
export function storeHeights(chart: FinanceChart, panes: readonly XYChart[]): void {
  const heights = panes.map((pane) => String(pane.heightFraction));
  chart.settings.setStringList('b', 'f', heights);
  chart.storeProperty('b.f', JSON.stringify(heights));
}
