import type { Series } from '../../model/data/array-math';
import { openingDay } from '../../model/data/bar-time';
import type { HLOCDataSource } from '../../model/data/price-store';
import { TimeInterval } from '../../model/settings/apply-to';
import type { Calculation } from './ind-data-source';
import { barByBar, blank } from './rules';

/** Whether the average begins anew between two bars, by the days on which they open. A week begins with a bar on Monday. */
const BEGINS: Record<TimeInterval, (bar: Date, before: Date) => boolean> = {
  [TimeInterval.Session]: (bar, before) => bar.getUTCDate() !== before.getUTCDate(),
  [TimeInterval.Week]: (bar, before) => bar.getUTCDay() === 1 && before.getUTCDay() !== 1,
  [TimeInterval.Month]: (bar, before) => bar.getUTCMonth() !== before.getUTCMonth(),
  [TimeInterval.Year]: (bar, before) => bar.getUTCFullYear() !== before.getUTCFullYear(),
};

/** The average price of all that was traded since the interval began. */
export function vwap(prices: HLOCDataSource, price: Series, interval: TimeInterval): Calculation {
  const { volData, timeStamps } = prices;
  const [indData, volumes, values] = [blank(prices), blank(prices), blank(prices)];
  const begins = BEGINS[interval];
  const dateOf = (bar: number) => openingDay(timeStamps[bar], prices.period);

  let hasBegun = false;
  const calculation = barByBar(prices, { indData, volumes, values }, (bar) => {
    const isOldest = bar === prices.placeholderCount;
    const isFirst = isOldest || begins(dateOf(bar), dateOf(bar - 1));
    if (isFirst && !isOldest) hasBegun = true;
    volumes[bar] = (isFirst ? 0 : volumes[bar - 1]) + volData[bar];
    values[bar] = (isFirst ? 0 : values[bar - 1]) + price[bar] * volData[bar];
    indData[bar] = values[bar] / volumes[bar];
  });
  return { ...calculation, lacksBars: !hasBegun };
}
