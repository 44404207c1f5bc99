import { Color } from '../../ground/draw/color';
import type { PriceAxis } from '../../model/axes/price-axis';
import type { Series } from '../../model/data/array-math';
import type { HLOCDataSource } from '../../model/data/price-store';
import type { PropertiesStore } from '../../model/settings/properties-store';
import type { Fill } from '../layers/inter-line-layer';
import { lineStyleAt, type LineStyle } from '../layers/line-style';
import type { Calculation } from './ind-data-source';
import type { LayerPlan } from './layer-plans';

/** What one indicator on the chart consists of. */
export interface Indicator {
  /** Its short name and its parameters. */
  readonly caption: string;
  /** None when it shows a series of the prices as it is. */
  readonly calculation?: Calculation;
  /** Further series that hold one value everywhere. */
  readonly levels?: Readonly<Record<string, number>>;
  /** The first one lies lowest. */
  readonly layers: readonly LayerPlan[];
  /** Fraction digits in a pane of its own, 2 without. */
  readonly digits?: number;
  /** Says which values the pane shows; those in view without. */
  readonly scale?: (axis: PriceAxis) => void;
}

/** Makes an indicator of its settings. All settings are read here: a damaged one leaves the pane as it is. */
export type Describe = (settings: IndicatorSettings, prices: HLOCDataSource) => Indicator;

/** The settings of one indicator. An item is named by its group and its own key: "rsi.a2". */
export class IndicatorSettings {
  /** Of those that were read. */
  longestPeriod = 0;

  constructor(
    private readonly settings: PropertiesStore,
    private readonly prices: HLOCDataSource,
    private readonly path: string,
  ) {}

  int(item: string): number {
    return this.settings.getSettingInt(this.at(item));
  }

  /** A count of bars. */
  period(item: string): number {
    const period = this.bounded(item, this.int(item), 1);
    this.longestPeriod = Math.max(this.longestPeriod, period);
    return period;
  }

  number(item: string): number {
    const value = this.settings.getSettingDouble(this.at(item));
    if (value === null) throw new Error(`Setting ${this.at(item)} is no number`);
    return this.bounded(item, value, 0);
  }

  /** The price series that the item chooses. */
  price(item: string): Series {
    const series = this.prices.getSeries(this.settings.getApplyTo(this.at(item)));
    if (!series) throw new Error(`Setting ${this.at(item)} names no price`);
    return series;
  }

  color(item: string): string {
    return this.settings.getSettingColor(this.at(item));
  }

  translucent(item: string, alpha: number): string {
    const color = Color.parse(this.color(item));
    if (!color) throw new Error(`Setting ${this.at(item)} is no colour`);
    return color.withAlpha(alpha).text;
  }

  /** 1 when the item is missing. */
  barWidth(item: string): number {
    return Math.trunc(this.settings.getSettingDouble(this.at(item)) ?? 1);
  }

  line(group: string): LineStyle {
    return lineStyleAt(this.settings, this.at(group))();
  }

  fill(group: string): Fill {
    return { color: this.color(`${group}.u3`), alpha: this.number(`${group}.q4`) };
  }

  /**
   * Whoever edits the setting keeps to its bounds. Values from elsewhere could take the prices out of view. The bounds
   * are the template's: a stored record has those of the day on which it was made.
   */
  private bounded(item: string, value: number, lowest: number): number {
    const id = this.settings.getString(this.at('w1'));
    const { b2 = lowest, c2 = Infinity } = this.settings.getObject(`s1.${id}.${item}`) ?? {};
    return Math.min(Math.max(value, Number(b2)), Number(c2));
  }

  private at(item: string): string {
    return `${this.path}.${item}`;
  }
}
