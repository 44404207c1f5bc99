import type { Series } from '../../model/data/array-math';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { Calculation } from './ind-data-source';
import { barByBar, blank } from './rules';

/** Takes how much higher than the peak a bar is. */
const FITS: Readonly<Record<string, (by: number) => boolean>> = {
  '<': (by) => by < 0,
  '=': (by) => by === 0,
  '~': (by) => by <= 0,
};

/**
 * How the bars before a peak may stand to it, the nearest first: "<" below it, "=" as high, "~" one of both.
 * So the last bar of a flat top is the peak.
 */
const SHAPES = ['<<', '=<<', '~=<<', '~==<<', '~=~=<<'].map((shape) => [...shape].map((sign) => FITS[sign]));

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
  if (!(rise(1) < 0 && rise(2) < 0)) return false;
  return SHAPES.some((shape) => shape.every((fits, i) => fits(rise(-1 - i))));
}
