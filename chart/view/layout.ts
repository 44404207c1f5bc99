import { DrawUtils } from '../draw/constants';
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
    const isLast = i === panes.length;
    const bottom = isLast ? room - 1 : top + Math.trunc(room * pane.heightFraction);
    pane.layOut(0, top, width, bottom);
    top = bottom;
  });
}
