import type { Logger } from '../../ground/log/logger';
import { barStep } from './bar-time';
import { BaseDataStore } from './base-data-store';

/** The chart's bars: prices, volumes and opening times, and the averages of prices that indicators work on. */
export class HLOCDataSource extends BaseDataStore {
  readonly highData = this.putSeries('highData');
  readonly lowData = this.putSeries('lowData');
  readonly openData = this.putSeries('openData');
  readonly closeData = this.putSeries('closeData');
  readonly volData = this.putSeries('volData');
  /** When each bar opens, in seconds since 1970. Placeholders have a time too. */
  readonly timeStamps = this.putSeries('timeStamps');
  /** (high + low) / 2 */
  readonly hl2Data = this.putSeries('hl2Data');
  /** (high + low + close) / 3 */
  readonly hlc3Data = this.putSeries('hlc3Data');
  /** (high + low + 2 close) / 4 */
  readonly hlcc4Data = this.putSeries('hlcc4Data');

  private ask = NaN;
  private bid = NaN;
  /** Bars that open a trading session, from the first real bar on. Nobody tells the engine of sessions yet. */
  private readonly sessionStarts: number[] = [];

  constructor(
    /** Minutes a bar; negative for a chart of single prices. */
    readonly period: number,
    readonly digits: number,
    readonly tickSize: number,
    readonly logger: Pick<Logger, 'debug' | 'error'>,
    private readonly now: () => number = Date.now,
  ) {
    super();
  }

  /** Index of the last real bar; without one, the index before the place of the first. */
  get lastBarIndex(): number {
    return this.length - this.placeholderCount - 1;
  }

  /** Count of the real bars. */
  get dataLength(): number {
    return this.length - 2 * this.placeholderCount;
  }

  get boundaryIndexes(): readonly number[] {
    return this.sessionStarts.map((bar) => bar + this.placeholderCount);
  }

  setAsk(ask: number): void {
    this.ask = ask;
  }

  setBid(bid: number): void {
    this.bid = bid;
  }

  /** Live prices are known of the chart's own instrument only, which is asked for without a symbol. */
  getAsk(symbol?: string): number {
    return symbol ? NaN : this.ask;
  }

  getBid(symbol?: string): number {
    return symbol ? NaN : this.bid;
  }

  /** Counts the times of the placeholders on from the real bars, or around now while there are none. */
  fillPlaceholderTimes(): void {
    const times = this.timeStamps;
    const step = barStep(this.period);
    const last = this.lastBarIndex;
    const first = Math.min(this.placeholderCount, last);
    if (this.dataLength === 0 && Number.isNaN(times[last])) times[last] = Math.floor(this.now() / 1000);
    for (let i = first - 1; i >= 0; i--) times[i] = times[i + 1] - step;
    for (let i = last + 1; i < times.length; i++) times[i] = times[i - 1] + step;
  }

  protected override addPlaceholders(count: number): void {
    super.addPlaceholders(count);
    this.fillPlaceholderTimes();
  }

  protected override removePlaceholders(count: number): void {
    try {
      super.removePlaceholders(count);
    } catch (failure) {
      this.logger.debug(
        `removedPassAndFuturePlaceHolders: ${failure instanceof Error ? failure.message : ''}`,
      );
      this.logger.error('removedPassAndFuturePlaceHolders', failure);
    }
  }
}
