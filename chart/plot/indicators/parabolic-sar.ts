import type { HLOCDataSource } from '../../model/data/price-store';
import type { Calculation } from './ind-data-source';
import { barByBar, blank } from './rules';

/**
 * A stop that follows the trend, faster with each new extreme: by `step` more, up to `most`. Where the price touches
 * it, the trend turns, and stays turned for that bar.
 */
export function parabolicSar(prices: HLOCDataSource, step: number, most: number): Calculation {
  const { highData, lowData, closeData } = prices;
  const sarData = blank(prices);
  /** 1 up, -1 down. */
  const loc2 = blank(prices);
  /** The furthest price of the trend, and the share of the way there that the next bar goes. */
  const extremes = blank(prices);
  const speeds = blank(prices);

  const begin = (first: number) => {
    const second = first + 1;
    const up = closeData[second] >= lowData[first];
    const lowest = Math.min(lowData[first], lowData[second]);
    const highest = Math.max(highData[first], highData[second]);
    sarData[first] = sarData[second] = up ? lowest : highest;
    loc2[first] = loc2[second] = up ? 1 : -1;
    extremes[second] = up ? highest : lowest;
    speeds[second] = step;
  };

  return barByBar(prices, { sarData, loc2, extremes, speeds }, (bar) => {
    const third = prices.placeholderCount + 2;
    if (bar < third) return;
    if (bar === third) begin(bar - 2);
    const before = bar - 1;
    const trend = loc2[before];
    if (loc2[bar] === -trend) return;

    const [ahead, behind] = trend === 1 ? [highData[bar], lowData[bar]] : [lowData[bar], highData[bar]];
    const extended = trend * (ahead - extremes[before]) > 0;
    const extreme = extended ? ahead : extremes[before];
    const speed = extended ? Math.min(speeds[before] + step, most) : speeds[before];
    const sar = sarData[before] + speeds[before] * (extremes[before] - sarData[before]);
    const turned = trend * (behind - sar) <= 0;
    sarData[bar] = turned ? extreme : sar;
    loc2[bar] = turned ? -trend : trend;
    extremes[bar] = turned ? behind : extreme;
    speeds[bar] = turned ? step : speed;
  });
}
