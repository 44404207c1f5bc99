import type { IndicatorMap } from '@store/charts/model';

const colors = { buy: '#43a70f', sell: '#d84628', crosshair: '#3980ec' };

const record = (y: string | number) => ({ y });

const appearance = {
  // legend
  h1: record(0),
  bt: record(colors.buy),
  st: record(colors.sell),
  // profit and loss
  pc: record(colors.buy),
  lc: record(colors.sell),
  e1: record(colors.crosshair),
  // Orders and deals are always on: the app decides which ones it sends.
  so: record(1),
  sd: record(1),
};

/** What the engine lays over its default settings, in its own short keys. */
export function engineSettings(zoom: number, chartType: number, indicators: IndicatorMap) {
  const keysWhere = (overPrices: 1 | 0) =>
    [...indicators].filter(([, { y1 }]) => Number(y1) === overPrices).map(([key]) => key);
  return {
    b: { e: zoom, d: chartType },
    g: { j: appearance },
    // labels and crosshair for fingers
    hp: { mm: record(1) },
    s1: { u1: keysWhere(1), v1: keysWhere(0), ...Object.fromEntries(indicators) },
  };
}
