import type { Series } from '../data/array-math';
import type { HLOCDataSource } from '../data/price-store';
import type { Calculation } from './ind-data-source';
import { barByBar, blank } from './rules';

/**
 * How the bars before a peak may stand to it, the nearest first: "<" below it, "=" as high, "~" one of both.
 * So the last bar of a flat top is the peak.
 */
const SHAPES = ['<<', '=<<', '~=<<', '~==<<', '~=~=<<'];

/** Bars whose high or low stands out among its neighbours. It takes two bars after them to tell. */
export function fractals(prices: HLOCDataSource): Calculation {
  const { highData, lowData } = prices;
  const [upData, downData] = [blank(prices), blank(prices)];
  return barByBar(prices, { upData, downData }, (bar) => {
    const peak = bar - 2;
    if (isPeak(highData, peak, 1)) upData[peak] = highData[peak];
    if (isPeak(lowData, peak, -1)) downData[peak] = lowData[peak];
  });
}

/** With `side` -1 the peak points down. */
function isPeak(values: Series, peak: number, side: 1 | -1): boolean {
  const rise = (offset: number) => side * (values[peak + offset] - values[peak]);
  const fits = { '<': (by: number) => by < 0, '=': (by: number) => by === 0, '~': (by: number) => by <= 0 };
  return (
    rise(1) < 0 &&
    rise(2) < 0 &&
    SHAPES.some((shape) => [...shape].every((sign, i) => fits[sign as keyof typeof fits](rise(-1 - i))))
  );
}
