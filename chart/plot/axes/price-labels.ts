import type { Rect } from '../../ground/draw/geometry';
import type { PriceAxis } from '../../model/axes/price-axis';
import type { HLOCDataSource } from '../../model/data/price-store';
import { chartSetting } from '../../model/settings/chart-setting';
import type { PropertiesStore } from '../../model/settings/properties-store';
import { symbolOfKey } from '../../model/settings/symbol-key';

/** A price that has a box on the price axis and a line across the plot. All is asked for at every draw. */
export interface PriceLabel {
  /** Side of the price axis. */
  readonly side: number;
  getColor(): string;
  /** NaN while there is none. */
  getPrice(): number;
  isVisible(): boolean;
}

export interface ShownPrice {
  readonly label: PriceLabel;
  readonly price: number;
  readonly row: number;
}

/** A pane with current prices. */
export interface LabelledPane {
  readonly plotRect: Rect;
  readonly priceAxis: PriceAxis;
  readonly priceLabels: readonly PriceLabel[];
}

/** Where a label gets its price and its looks. */
interface LabelSource {
  readonly settings: PropertiesStore;
  readonly store: HLOCDataSource;
  /** The newest one in view. */
  readonly lastBar: number;
}

/** The current prices within the plot. A new high may lie a little above the scale, which doesn't follow each tick. */
export function shownPrices({ plotRect, priceAxis, priceLabels }: LabelledPane): ShownPrice[] {
  return priceLabels
    .map((label) => ({
      label,
      price: label.getPrice(),
      row: priceAxis.valueToY(label.getPrice(), label.side),
    }))
    .filter(({ label, row }) => label.isVisible() && row >= plotRect.top && row < plotRect.bottom);
}

/** `color` and `shown` are paths of settings. The label goes when the newest bar is scrolled out of view. */
function label(
  pane: LabelSource,
  side: number,
  color: string,
  shown: string,
  getPrice: () => number,
): PriceLabel {
  const { settings, store } = pane;
  return {
    side,
    getPrice,
    getColor: () => settings.getSettingColor(color),
    isVisible: () => settings.getSettingBoolean(shown) && pane.lastBar >= store.lastBarIndex,
  };
}

/** Ask and bid of the chart's own instrument. A chart of single prices shows the bid as a line of its own. */
export function mainPriceLabels(pane: LabelSource): PriceLabel[] {
  const { store } = pane;
  return [
    label(pane, 0, chartSetting.ask, chartSetting.showsAsk, () => store.getAsk()),
    label(pane, 0, chartSetting.bid, chartSetting.showsBid, () =>
      store.period === -1 ? NaN : store.getBid(),
    ),
  ];
}

/** Nothing tells the last price of a chart of single prices yet. */
export function lastPriceLabel(pane: LabelSource): PriceLabel {
  return label(pane, 0, chartSetting.dealPrices, chartSetting.showsDealPrices, () => NaN);
}

export function additionalPriceLabels(pane: LabelSource, key: string, side: number): PriceLabel[] {
  const path = `c7.g7.${key}.g.i`;
  const symbol = symbolOfKey(key);
  return [
    label(pane, side, `${path}.v`, `${path}.u`, () => pane.store.getAsk(symbol)),
    label(pane, side, `${path}.t`, `${path}.s`, () => pane.store.getBid(symbol)),
  ];
}
