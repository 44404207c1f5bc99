/*
 * Lets tests run a single indicator on generated prices, without a chart. `marketPrices` fills a
 * price store, and `indicatorData` describes the indicator with default settings and wraps its
 * calculation as a data source.
 */
import { fillStore } from '../../model/data/bars';
import { HLOCDataSource } from '../../model/data/price-store';
import { defaultSettings } from '../../model/settings/default-settings';
import { PropertiesStore } from '../../model/settings/properties-store';
import { bars, seeded } from '../../page/market';
import { IndDataSource } from './ind-data-source';
import { IndicatorSettings } from './indicator';
import { oscillators } from './oscillators';
import { overlays } from './overlays';
import { trendAndVolatility } from './trend-and-volatility';
import { volumes } from './volumes';

/**
 * `vol` has no calculation, which `indicatorData` relies on finding.
 */
const { vol: _drawsThePrices, ...others } = volumes;

/** All that compute something. */
export const computed = { ...overlays, ...oscillators, ...others, ...trendAndVolatility };

/**
 * The indicator's series over the prices as they are now. `changes` are settings that are not as usual:
 * { 'sma.a2': 3 }.
 */
export function indicatorData(
  id: string,
  prices: HLOCDataSource,
  changes: Readonly<Record<string, number>> = {},
): IndDataSource {
  // A new store for each call, so changed settings don't carry over to the next one.
  const settings = new PropertiesStore(JSON.stringify(defaultSettings));
  // Has to come before the indicator is described, because periods are read at that moment.
  for (const [item, value] of Object.entries(changes)) settings.setNumber(`s1.${id}.${item}`, 'y', value);
  const { calculation, levels } = computed[id](new IndicatorSettings(settings, prices, `s1.${id}`), prices);
  return new IndDataSource(prices, calculation!, levels);
}

/** Bars of an hour. */
export function marketPrices(count: number): HLOCDataSource {
  // The period and digits here must match those given to `bars`.
  const prices = new HLOCDataSource(60, 5, 1e-5, console);
  fillStore(prices, bars({ period: 60, digits: 5, price: 1.1 }, count, seeded(1)), false);
  return prices;
}
