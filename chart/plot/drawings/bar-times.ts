import type { TimeAxis } from '../../model/axes/time-axis';
import { barStep } from '../../model/data/bar-time';
import type { HLOCDataSource } from '../../model/data/price-store';

// A drawing may reach beyond the bars that are loaded. There bars are counted by whole periods from the nearer end.

export interface TimedPane {
  readonly store: HLOCDataSource;
  readonly timeAxis: TimeAxis;
}

/** In seconds. */
export function timeOfBar({ store: { timeStamps, period } }: TimedPane, bar: number): number {
  const nearest = Math.max(Math.min(bar, timeStamps.length - 1), 0);
  return Math.round(timeStamps[nearest] + (bar - nearest) * barStep(period));
}

/** The bar at or before the time. */
export function barAtTime({ store: { timeStamps, period }, timeAxis }: TimedPane, time: number): number {
  const [first] = timeStamps;
  return time < first ? Math.floor((time - first) / barStep(period)) : timeAxis.barAtOrBeforeTime(time);
}

/** In seconds, for a place that may lie between two bars. */
export function timeOfPlace(pane: TimedPane, place: number): number {
  const bar = Math.floor(place);
  const opening = timeOfBar(pane, bar);
  return Math.round(opening + (place - bar) * (timeOfBar(pane, bar + 1) - opening));
}

/** Behind the last bar there are no places. */
export function placeAtTime(pane: TimedPane, time: number): number {
  const bar = barAtTime(pane, time);
  const opening = timeOfBar(pane, bar);
  const share = (time - opening) / (timeOfBar(pane, bar + 1) - opening);
  return share > 0 && share < 1 ? bar + share : bar;
}
