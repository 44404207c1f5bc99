import { filled, type Series } from '../../model/data/array-math';
import { BaseDataStore } from '../../model/data/base-data-store';
import type { HLOCDataSource } from '../../model/data/price-store';

/** An indicator's series, filled as long as the price store's, and how they follow the prices. */
export interface Calculation {
  readonly series: Readonly<Record<string, Series>>;
  /** The newest values would need bars from before the oldest one that is there. */
  readonly lacksBars?: boolean;
  /** Brings the last real bar up to date; its prices change with every tick. */
  update(bar: number): void;
}

/** The series of one indicator, bar by bar beside those of the price store. */
export class IndDataSource extends BaseDataStore {
  /** `levels` are lines that stand at one value, also where there is no bar. */
  constructor(
    private readonly prices: HLOCDataSource,
    private readonly calculation: Calculation,
    levels: Readonly<Record<string, number>> = {},
  ) {
    super();
    for (const [name, series] of Object.entries(calculation.series)) this.putSeries(name, series);
    for (const [name, level] of Object.entries(levels)) {
      this.putSeries(name, filled(prices.length, level), level);
    }
    this.initPlaceholders(prices.placeholderCount);
  }

  /** Takes in what live prices changed: the last bar, or new ones. */
  update(): void {
    if (this.length === this.prices.length) this.updateLastBar();
    while (this.length < this.prices.length) {
      this.appendSlot();
      this.updateLastBar();
    }
  }

  /** The series come with their placeholders. */
  protected override addInitialPlaceholders(): void {}

  private updateLastBar(): void {
    const bar = this.length - this.placeholderCount - 1;
    if (bar >= this.placeholderCount) this.calculation.update(bar);
  }
}
