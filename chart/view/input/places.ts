import { DrawUtils, px } from '../../ground/draw/constants';
import type { Point } from '../../ground/draw/geometry';
import type { PriceAxis } from '../../model/axes/price-axis';
import type { Panes } from '../panes/layout';
import type { XYChart } from '../panes/xy-chart';

// What lies where on a chart. Lengths that are plain numbers are device pixels at every ratio.

/** The pane under the pointer; next to all panes it is the main one. */
export function paneAt({ allPanes }: Panes, { x, y }: Point): XYChart | null {
  return allPanes.find(({ rect }) => rect.contains(x, y)) ?? allPanes[0] ?? null;
}

export function priceAxisAt(chart: Panes, point: Point): PriceAxis | null {
  const axis = paneAt(chart, point)?.priceAxis;
  return axis?.rect.contains(point.x, point.y) ? axis : null;
}

/** The pane whose close button the point is on, a little left of the price axis. */
export function closeButtonAt(chart: Panes, { x, y }: Point): XYChart | null {
  const left = chart.mainPane?.priceAxis.rect.left ?? NaN;
  if (!(left - x > 6 && left - x < 16)) return null;
  return chart.panes.find(({ priceAxis: { rect } }) => y > rect.top && y <= rect.top + 12) ?? null;
}

/** The square at the top left that folds the legend. */
export function isOnLegendToggle({ x, y }: Point): boolean {
  const inside = (at: number) => at > DrawUtils.GAP_X5 && at <= px(16) + DrawUtils.GAP_X5;
  return inside(x) && inside(y);
}

/** The strip along the price axis from which an order is opened. */
export function isOnOrderZone({ mainPane }: Panes, { x, y }: Point): boolean {
  if (!mainPane) return false;
  const gap = mainPane.priceAxis.rect.left - x;
  return gap > 0 && gap < 15 && y < mainPane.rect.bottom;
}

/** Whether a click there does something, whatever is drawn. */
export function isOnButton(chart: Panes, point: Point): boolean {
  return isOnLegendToggle(point) || isOnOrderZone(chart, point) || closeButtonAt(chart, point) !== null;
}
