import type { ChartTypeIndex } from '@chart-api';
import { ChartTimeframe, minutesToTimeframe } from '@sdk/charts/timeframes';

/** What the client does on the chart that lies over another screen. */
export enum ChartModalAction {
  CLOSE = 'close',
  NEWORDER = 'new-order',
}

/** The periods to choose from. A value names a text and an icon. */
export enum ChartTimeframeKey {
  M1 = 'm1',
  M5 = 'm5',
  M15 = 'm15',
  M30 = 'm30',
  H1 = 'h1',
  H4 = 'h4',
  D1 = 'd1',
  W1 = 'w1',
  MN1 = 'mn1',
}

/** The types to choose from, in the order of the engine's numbers. A value names a text and an icon. */
export enum ChartTypeKey {
  Candles = 'candles',
  Bars = 'bars',
  Line = 'line',
  Area = 'area',
  HeikenAshi = 'heikenashi',
}

export const timeframeKeyMinutes: Readonly<Record<ChartTimeframeKey, number>> = {
  m1: 1,
  m5: 5,
  m15: 15,
  m30: 30,
  h1: 60,
  h4: 240,
  d1: 1440,
  w1: 10080,
  mn1: 43200,
};

const letters: Partial<Record<ChartTimeframe, string>> = {
  [ChartTimeframe.Minute]: 'M',
  [ChartTimeframe.Day]: 'D',
  [ChartTimeframe.Week]: 'W',
  [ChartTimeframe.Month]: 'MN',
};

/** "H4" for 240 minutes; hours are rounded down. */
export function timeframeKeyName(minutes: number): string {
  const { timeFrame, frameCount } = minutesToTimeframe(minutes);
  const isHours = timeFrame === ChartTimeframe.Minute && frameCount >= 60;
  return isHours ? `H${Math.trunc(frameCount / 60)}` : `${letters[timeFrame]}${frameCount}`;
}

const isKeyName = (name: string): name is keyof typeof ChartTimeframeKey => name in ChartTimeframeKey;

/** A period that can't be chosen shows as a day. */
export function timeframeKeyOf(minutes: number): ChartTimeframeKey {
  const name = timeframeKeyName(minutes);
  return isKeyName(name) ? ChartTimeframeKey[name] : ChartTimeframeKey.D1;
}

const typeNumbers: readonly ChartTypeIndex[] = [0, 1, 2, 3, 4];

/** A type that doesn't exist shows as candles. */
export const chartTypeIndexOf = (type: number): ChartTypeIndex => typeNumbers[type] ?? 0;
export const chartTypeKeyOf = (type: number): ChartTypeKey =>
  Object.values(ChartTypeKey)[type] ?? ChartTypeKey.Candles;
