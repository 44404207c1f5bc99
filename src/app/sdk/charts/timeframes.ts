/** The unit of a bar's period. */
export enum ChartTimeframe {
  Minute = 1,
  Day = 2,
  Week = 3,
  Month = 4,
  Tick = 5,
  Hour = 6,
}

const MINUTES: Partial<Record<number, number>> = {
  [ChartTimeframe.Hour]: 60,
  [ChartTimeframe.Day]: 1440,
  [ChartTimeframe.Week]: 10080,
  [ChartTimeframe.Month]: 43200,
};

/** Minutes of a bar; what has no length of its own counts as minutes. */
export function timeframeToMinutes(bar: { timeframe: ChartTimeframe | null; count: number | null }): number {
  return (bar.count ?? 0) * (MINUTES[bar.timeframe ?? 0] ?? 1);
}

/** The unit and count by which the server knows a period: hours are asked for in minutes. */
export function minutesToTimeframe(minutes: number): { timeFrame: ChartTimeframe; frameCount: number } {
  if (minutes < 1440) return { timeFrame: ChartTimeframe.Minute, frameCount: minutes };
  for (const timeFrame of [ChartTimeframe.Month, ChartTimeframe.Week, ChartTimeframe.Day]) {
    const frameCount = minutes / MINUTES[timeFrame]!;
    if (Number.isInteger(frameCount)) return { timeFrame, frameCount };
  }
  return { timeFrame: ChartTimeframe.Minute, frameCount: 1 };
}
