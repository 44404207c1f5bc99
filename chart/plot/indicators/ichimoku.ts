import { maxBack, minBack } from '../../model/data/array-math';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { Calculation } from './ind-data-source';
import { barByBar, blank } from './rules';

/** `kijun` is also how far the spans are moved ahead and the closes back. */
export function ichimoku(prices: HLOCDataSource, tenkan: number, kijun: number, senkou: number): Calculation {
  const { highData, lowData, closeData } = prices;
  const [tenkanData, kijunData, chinkouData] = [blank(prices), blank(prices), blank(prices)];
  const [spanAData, spanBData] = [blank(prices), blank(prices)];
  /** The first bars have the middle of what there is before them. */
  const middle = (bar: number, n: number) => (maxBack(highData, bar, n) + minBack(lowData, bar, n)) / 2;

  return barByBar(
    prices,
    { tenkanData, kijunData, chinkouData, spanAData, spanBData },
    (bar) => {
      if (prices.length <= Math.max(tenkan, senkou + kijun)) return;
      tenkanData[bar] = middle(bar, tenkan);
      kijunData[bar] = middle(bar, kijun);
      if (bar >= kijun) chinkouData[bar - kijun] = closeData[bar];
      if (bar + kijun >= spanAData.length) return;
      spanAData[bar + kijun] = (tenkanData[bar] + kijunData[bar]) / 2;
      spanBData[bar + kijun] = middle(bar, senkou);
    },
    kijun,
  );
}
