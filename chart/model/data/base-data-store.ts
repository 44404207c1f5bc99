import { filled, insertAll, type Series } from './array-math';

/**
 * Named series of one length, an entry a bar. Real bars stand between as many placeholders before as after them,
 * so that one index means the same bar in every store of a chart, and the view can scroll past both ends.
 */
export class BaseDataStore {
  /** Placeholders before the real bars; as many follow them. */
  placeholderCount = 0;
  private readonly series = new Map<string, { values: Series; placeholder: number }>();

  getSeries(name: string): Series | undefined {
    return this.series.get(name)?.values;
  }

  /** `placeholder` is what the series holds where there is no bar: a level keeps its own value there. */
  putSeries(name: string, values: Series = [], placeholder = NaN): Series {
    this.series.set(name, { values, placeholder });
    return values;
  }

  seriesNames(): string[] {
    return [...this.series.keys()];
  }

  get length(): number {
    for (const { values } of this.series.values()) return values.length;
    return 0;
  }

  initPlaceholders(count: number): void {
    this.placeholderCount = count;
    this.addInitialPlaceholders(count);
  }

  setPlaceholderCount(count: number): void {
    const change = count - this.placeholderCount;
    this.placeholderCount = count;
    if (change > 0) this.addPlaceholders(change);
    if (change < 0) this.removePlaceholders(-change);
  }

  /** Gives every series one more slot at its end. */
  appendSlot(): void {
    for (const { values, placeholder } of this.series.values()) values.push(placeholder);
  }

  protected addInitialPlaceholders(count: number): void {
    this.addPlaceholders(count);
  }

  /** Adds `count` slots at each end. */
  protected addPlaceholders(count: number): void {
    for (const { values, placeholder } of this.series.values()) {
      const block = filled(count, placeholder);
      insertAll(values, 0, block);
      insertAll(values, values.length, block);
    }
  }

  protected removePlaceholders(count: number): void {
    for (const { values } of this.series.values()) {
      values.splice(0, count);
      values.length = Math.max(values.length - count, 0);
    }
  }
}
