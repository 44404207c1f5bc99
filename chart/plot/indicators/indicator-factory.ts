/*
 * Turns an indicator's id and the path of its settings into layers on a pane. addIndicator picks
 * the describing function by id and turns away an indicator that may not share the pane of the
 * prices. build then has it described, sets up one data source that all its layers share, and only
 * after that changes the pane's title, digits, scale and layers.
 */
import type { Logger } from '../../ground/log/logger';
import type { PriceAxis } from '../../model/axes/price-axis';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { LayerPane } from '../layers/base-box-layer';
import { CompositeLayer } from '../layers/composite-layer';
import type { DataLayer } from '../layers/layer';
import type { LegendOptions } from '../legends/legend';
import { IndDataSource } from './ind-data-source';
import { IndicatorSettings, type Describe } from './indicator';
import { oscillators } from './oscillators';
import { overlays } from './overlays';
import { trendAndVolatility } from './trend-and-volatility';
import { volumes } from './volumes';

/** A pane as an indicator furnishes it. */
interface IndicatorPane extends LayerPane {
  readonly isMain: boolean;
  readonly store: HLOCDataSource;
  readonly priceAxis: PriceAxis;
  readonly legendBox: { title: string };
  digits: number;
  lacksBars: boolean;
  addLayer(layer: DataLayer, legend?: LegendOptions): void;
}

/** After so many periods an average no longer depends on the bar that it began with. */
const SETTLED = 4;

const overPrices = new Map(Object.entries(overlays));
/**
 * Were an id in two of these groups, the later spread would win.
 */
const inOwnPane = new Map(Object.entries({ ...oscillators, ...volumes, ...trendAndVolatility }));

/** Adds an indicator's layers to a pane. `path` is that of its own settings. An unknown id adds nothing. */
export function addIndicator(pane: IndicatorPane, id: string, path: string, logger: Logger): void {
  if (pane.isMain && inOwnPane.has(id)) {
    logger.error(`Indicator ${path} needs a pane of its own: its values would flatten the prices`);
    return;
  }
  const describe = inOwnPane.get(id) ?? overPrices.get(id);
  if (!pane.isMain) logger.debug(`addAuxIndicator: ${id}`);
  if (describe) build(pane, path, describe);
  if (!pane.isMain) logger.debug('end addAuxIndicator');
}

function build(pane: IndicatorPane, path: string, describe: Describe): void {
  const settings = new IndicatorSettings(pane.settings, pane.store, path);
  const { caption, calculation, levels, layers, digits, scale } = describe(settings, pane.store);
  const store = calculation ? new IndDataSource(pane.store, calculation, levels) : pane.store;
  // Every layer is made before the pane is touched, so an error in a constructor leaves no
  // half-furnished pane either.
  const made = layers.map(({ make, color }) => ({ layer: make({ pane, store, path }, pane.store), color }));
  pane.legendBox.title = caption;
  if (digits !== undefined) pane.digits = digits;
  // Has to come after describe, whose calls of period() raise longestPeriod. With a longest period
  // of 26, fewer than 4 * 26 = 104 bars set the flag. It is never reset here.
  if (calculation?.lacksBars || pane.store.dataLength < SETTLED * settings.longestPeriod) {
    pane.lacksBars = true;
  }
  scale?.(pane.priceAxis);

  if (!pane.isMain || made.length === 1) {
    for (const { layer, color } of made) pane.addLayer(layer, color ? { name: caption, color } : undefined);
    return;
  }
  // all lines over the prices have one row of the legend
  const whole = new CompositeLayer(path.slice(path.lastIndexOf('.') + 1));
  pane.addLayer(whole, { name: caption, color: '' });
  for (const { layer, color = '' } of made) whole.addSubLayer(layer, color);
  // Waits until all sub-layers are in, so that the shared row covers each of them.
  whole.updateLegendValue(pane.store.lastBarIndex);
}
