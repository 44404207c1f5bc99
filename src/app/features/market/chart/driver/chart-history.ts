import type { IChartHistoryLoader, IChartHistoryRequest } from '@chart-api';
import type { Store } from '@ngrx/store';
import { defer, EMPTY, filter, ignoreElements, map, merge, type Observable, skip, take, tap } from 'rxjs';
import type { Logger } from '@core/log/logger.service';
import { minutesToTimeframe } from '@sdk/charts/timeframes';
import { tickSizeDigits } from '@sdk/instruments/tick-size';
import { loadChartData } from '@store/charts/actions';
import { type ReceivedBlock, withBidMarkup } from '@store/charts/model';
import { selectLastReceivedChartData } from '@store/charts/selectors';
import type { ChartSource } from './chart-source';

const NEWEST = 0;

/** The newest block has none while nothing has been traded since it began. No bars at all count as all that there are. */
const hasBars = ({ time, previousBlockId }: ReceivedBlock) => time.length > 0 || !previousBlockId;

/** The bars of one chart: the newest block that has any to begin with, and older ones whenever the engine wants them. */
export class ChartHistory implements IChartHistoryLoader {
  private oldest: ReceivedBlock | undefined;
  private request: IChartHistoryRequest | undefined;

  constructor(
    private readonly store: Store,
    private readonly logger: Logger,
    private readonly source: ChartSource,
    private readonly minutes: number,
  ) {}

  /** Gives the first block, and hands on older ones for as long as it is subscribed. */
  load(): Observable<ReceivedBlock> {
    const { bidMarkup, instrument } = this.source;
    const digits = tickSizeDigits(instrument.tickSize);
    const answers$ = this.store.select(selectLastReceivedChartData).pipe(
      // what the store holds before the request is an earlier chart's, maybe from before a lost connection
      skip(1),
      filter((block) => block !== null),
      filter((block) => this.isOurs(block)),
      // live prices have it too
      map((block) => withBidMarkup(block, bidMarkup, digits)),
    );
    let wanted = NEWEST;
    const newest$ = answers$.pipe(
      filter(({ requestedId }) => requestedId === wanted),
      tap((block) => {
        if (hasBars(block)) return;
        wanted = block.previousBlockId;
        this.ask(wanted);
      }),
      filter(hasBars),
      take(1),
      tap((block) => (this.oldest = block)),
    );
    const older$ = answers$.pipe(
      tap((block) => this.handOn(block)),
      ignoreElements(),
    );
    const request$ = defer(() => {
      this.ask(NEWEST);
      return EMPTY;
    });
    return merge(newest$, older$, request$);
  }

  readonly loadMore = (_: number, request: IChartHistoryRequest): void => {
    const { previousBlockId } = this.oldest ?? {};
    if (!previousBlockId) {
      request.reject();
      return;
    }
    this.request = request;
    this.logger.debug(`CHART load more data. blockId: ${previousBlockId}`);
    this.ask(previousBlockId);
  };

  private ask(blockId: number): void {
    this.logger.debug(`CHART load block ${blockId}`);
    const { symbol: instrument, feedId } = this.source;
    const { timeFrame: timeframe, frameCount } = minutesToTimeframe(this.minutes);
    const historyData = { instrument, feedId, blockId, timeframe, frameCount, frameMinutes: this.minutes };
    this.store.dispatch(loadChartData({ historyData }));
  }

  /** Answers that come late belong to a chart that was here before. */
  private isOurs({ instrument, datasourceId, timeframeMinutes }: ReceivedBlock): boolean {
    const { symbol, datasource } = this.source;
    return instrument === symbol && datasourceId === datasource.id && timeframeMinutes === this.minutes;
  }

  private handOn(block: ReceivedBlock): void {
    const { oldest, request } = this;
    if (!request || block.requestedId !== oldest?.previousBlockId) return;
    this.request = undefined;
    if (block.hasFailed) {
      // the next scroll asks again
      request.reject();
    } else {
      this.oldest = block;
      request.resolve(block);
    }
  }
}
