import type { IndicatorSettings, SettingValue } from '@chart-api';
import type { ChartBlock } from '@sdk/charts/history-block';
import type { Split } from '@sdk/events/corporate-events';
import type { ChartTimeframe } from '@sdk/charts/timeframes';

export interface ChartSettings {
  timeframeMinutes: number;
  /** Bars that fit the chart's width. */
  zoom: number;
  /** 0 candles, 1 bars, 2 line, 3 area, 4 Heikin-Ashi. */
  chartType: number;
  /** Ids of indicators, as earlier versions of the app kept them. */
  indicators: readonly string[];
  crossHairMode: boolean;
  showOrders: boolean;
  showDeals: boolean;
}

/** Its entry says what a symbol's own settings leave open. */
export const DEFAULT = 'default';

export type ChartSettingsMap = ReadonlyMap<string, Readonly<Partial<ChartSettings>>>;
/** By the indicator's key on the chart, such as "sma0". */
export type IndicatorMap = ReadonlyMap<string, IndicatorSettings>;

export const defaultChartSettings: Readonly<ChartSettings> = {
  timeframeMinutes: 1440,
  zoom: 50,
  chartType: 0,
  indicators: [],
  crossHairMode: true,
  showOrders: true,
  showDeals: true,
};

/** One block of bars: the newest, 0, or the one before another. */
export interface HistoryRequest {
  /** Its symbol. */
  instrument: string;
  feedId: number;
  blockId: number;
  timeframe: ChartTimeframe;
  /** Timeframes in one bar. */
  frameCount: number;
  frameMinutes: number;
}

/** A block as the answer to a request. */
export interface ReceivedBlock extends ChartBlock {
  /** What was asked for; 0: the newest. */
  requestedId: number;
  /** The request has failed, and nothing is known of the bars. */
  hasFailed?: true;
}

/** Answers a request that has failed. */
export const noBars = (
  request: HistoryRequest,
  datasourceId: number,
): Omit<ReceivedBlock, 'requestedId'> => ({
  hasFailed: true,
  blockId: 1,
  datasourceId,
  instrument: request.instrument,
  previousBlockId: 0,
  timeframeMinutes: request.frameMinutes,
  close: [],
  high: [],
  low: [],
  open: [],
  time: [],
  volume: [],
});

const DAY = 86_400_000;

/**
 * Whether bars that were kept at `checkedAt` may be in prices from before a split of the shares. The server tells older
 * bars in new prices too, but not when it has begun to: a day later it has.
 */
export const areFromBeforeSplit = (splits: readonly Pick<Split, 'date'>[], checkedAt: number, now: number) =>
  splits.some(({ date }) => date !== null && date <= now && checkedAt < date + DAY);

/** Bids as a feed shows them: it adds whole units of the price's last digit, as to a quote. */
export function markedBids(prices: readonly number[], markup: number, digits: number): number[] {
  const unit = 10 ** digits;
  return prices.map((price) => Math.trunc(Math.round(price * unit) + markup) / unit);
}

export function withBidMarkup(block: ReceivedBlock, markup: number, digits: number): ReceivedBlock {
  if (!markup) return block;
  const marked = (prices: readonly number[]) => markedBids(prices, markup, digits);
  const { open, high, low, close } = block;
  return { ...block, open: marked(open), high: marked(high), low: marked(low), close: marked(close) };
}

export const settingsFor = (settings: ChartSettingsMap, symbol: string): ChartSettings => ({
  ...defaultChartSettings,
  ...settings.get(DEFAULT),
  ...settings.get(symbol),
});

export const withSettings = (
  settings: ChartSettingsMap,
  symbol: string,
  change: Partial<ChartSettings>,
): ChartSettingsMap => new Map(settings).set(symbol, { ...settings.get(symbol), ...change });

/** `path` leads through the chart's settings tree: "s1", the indicator's key, the group and the setting. */
export function withIndicatorValue(
  indicators: IndicatorMap,
  path: string,
  value: SettingValue,
): IndicatorMap {
  const [, key = '', group = '', setting = ''] = path.split('.');
  const settings = indicators.get(key);
  const members = settings?.[group] as Readonly<Record<string, object>> | undefined;
  const changed = { ...members, [setting]: { ...members?.[setting], y: value } };
  return new Map(indicators).set(key, { ...settings, [group]: changed } as IndicatorSettings);
}
