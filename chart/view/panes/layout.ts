import { DrawUtils } from '../../ground/draw/constants';
import type { TimeAxis } from '../../model/axes/time-axis';
import { storeList, type SettingsOwner } from '../../model/settings/store-property';
import type { MainXYChart } from './main-xy-chart';
import type { XYChart } from './xy-chart';

/** The panes of a chart. There are none before it has bars, and others after each rebuild. */
export interface Panes {
  readonly mainPane: MainXYChart | null;
  /** Those of the indicators, from top to bottom. */
  readonly panes: readonly XYChart[];
  readonly allPanes: readonly XYChart[];
}

/** Gives each pane its share of the height above the time axis; the last one takes what rounding leaves. */
export function layOutPanes(
  { mainPane, panes }: Panes,
  timeAxis: TimeAxis,
  { width, height }: { width: number; height: number },
): void {
  const { PRICE_AXIS_WIDTH, TIME_AXIS_HEIGHT } = DrawUtils;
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

/** Each pane's share of the height. */
export function storeHeights(chart: SettingsOwner, panes: readonly XYChart[]): void {
  storeList(
    chart,
    'b',
    'f',
    panes.map((pane) => String(pane.heightFraction)),
  );
}
