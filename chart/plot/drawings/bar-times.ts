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

/**
 * The bar at or before the time. What lay so many bars ahead of the newest one is counted from that: the market may have
 * been closed since, and no bar has come for some of the times.
 */
export function barAtTime(pane: TimedPane, time: number, ahead = 0): number {
  const { timeStamps, period } = pane.store;
  const step = barStep(period);
  if (ahead) return barAtTime(pane, time - ahead * step) + ahead;
  const last = timeStamps.length - 1;
  const countFrom = (end: number) => end + Math.floor((time - timeStamps[end]) / step);
  if (time < timeStamps[0]) return countFrom(0);
  if (time > timeStamps[last]) return countFrom(last);
  return pane.timeAxis.barAtOrBeforeTime(time);
}

/** In seconds, for a place that may lie between two bars. */
export function timeOfPlace(pane: TimedPane, place: number): number {
  const bar = Math.floor(place);
  const opening = timeOfBar(pane, bar);
  return Math.round(opening + (place - bar) * (timeOfBar(pane, bar + 1) - opening));
}

export function placeAtTime(pane: TimedPane, time: number, ahead = 0): number {
  const step = barStep(pane.store.period);
  const bar = barAtTime(pane, time, ahead);
  const opening = timeOfBar(pane, bar - ahead) + ahead * step;
  const share = (time - opening) / (ahead ? step : timeOfBar(pane, bar + 1) - opening);
  return share > 0 && share < 1 ? bar + share : bar;
}
