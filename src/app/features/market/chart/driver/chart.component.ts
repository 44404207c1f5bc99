import {
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { IChart } from '@chart-api';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import {
  combineLatest,
  concatMap,
  debounceTime,
  distinctUntilChanged,
  EMPTY,
  filter,
  finalize,
  map,
  merge,
  Observable,
  shareReplay,
  startWith,
  Subject,
  switchMap,
  take,
  tap,
  timer,
} from 'rxjs';
import { LOGGER } from '@core/tokens';
import { selectCurrentAccountId } from '@store/accounts/selectors';
import { changeChartZoom, clearChartData } from '@store/charts/actions';
import type { ReceivedBlock } from '@store/charts/model';
import { selectChartSettingsForSymbol } from '@store/charts/selectors';
import { clearChartEvents, findChartEvents } from '@store/events/actions';
import { loadOrders } from '@store/orders/actions';
import { loadPositions } from '@store/positions/actions';
import { QuoteHold } from '@store/quotes/quote-hold';
import { ErrorComponent, retrying } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { chartTypeIndexOf } from '../chart-keys';
import { ChartStoreService } from '../chart-store.service';
import { CHART_ELEMENT, ChartApiService } from '../engine/chart-api.service';
import { ChartModalService } from '../modals/chart-modal.service';
import { chartBuilder } from './chart-builder';
import { ChartHistory } from './chart-history';
import { type ChartSource, type InstrumentWithFeed, isSameSource, sourceFinder } from './chart-source';
import { corporateEvents } from './corporate-events';
import { engineCalls } from './engine-calls';
import { livePrices, type Tick } from './live-prices';
import { tradingObjects } from './trading-objects';

/** After the last change of the chart's size, and after the last step of a zoom. */
const RESIZE_REST_MS = 300;
const ZOOM_REST_MS = 400;
const TRANSFER_DELAY_MS = 1000;

/** The chart of an instrument: bars and live prices, the client's deals and orders, and the company's events. */
@Component({
  selector: 'kx-chart',
  imports: [ErrorComponent, LoaderComponent, TranslatePipe],
  template: `
    <div class="relative size-full" [id]="elementId">
      @if (isPreparing() && !hasFailed()) {
        <!-- takes no room from the chart, which measures itself when it is built -->
        <kx-loader class="absolute inset-0 m-auto" />
      }
    </div>
    @if (hasFailed()) {
      <kx-error class="absolute inset-0 justify-center bg-surface" [model]="failure" />
    } @else if (hasNoHistory()) {
      <p role="status" class="pointer-events-none absolute inset-x-0 top-3 text-center text-sm text-medium">
        <span class="rounded-full bg-pressed px-3 py-1">{{ 'chart.misc.no-history' | translate }}</span>
      </p>
    }
  `,
  // while it waits for its bars, a browser would take a swipe over it for the way back
  host: { class: 'relative block touch-none' },
  providers: [ChartModalService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartComponent {
  readonly InstrumentFeed = input.required<InstrumentWithFeed>();
  /** With each new value the client's deals and orders are drawn anew. */
  readonly ForceTradingQuotesRedraw = input<unknown>();

  private readonly api = inject(ChartApiService);
  private readonly store = inject(Store);
  private readonly logger = inject(LOGGER);
  private readonly chartStore = inject(ChartStoreService);
  private readonly prices = new QuoteHold();
  private readonly zooms = new Subject<{ symbol: string; zoomValue: number }>();
  private readonly redraw$ = toObservable(this.ForceTradingQuotesRedraw);

  private readonly widths$ = widthsOf(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement).pipe(
    shareReplay({ bufferSize: 1, refCount: true }),
  );
  /** A dialog that still opens has no room yet, and a chart takes its count of bars from the room it finds. */
  private readonly hasRoom$ = this.widths$.pipe(
    filter((width) => width > 0),
    take(1),
  );

  private readonly build = chartBuilder((zoom) => this.zooms.next(zoom));
  private readonly livePrices = livePrices();
  private readonly tradingObjects = tradingObjects();
  private readonly corporateEvents = corporateEvents();
  private readonly callEngine = engineCalls();

  protected readonly elementId = CHART_ELEMENT;
  protected readonly isPreparing = toSignal(this.api.chartPreparing$);
  private readonly newest = signal<ReceivedBlock | null>(null);
  /** Neither a chart without its engine nor one without its bars tells anything. */
  protected readonly hasFailed = computed(() => this.api.hasFailed() || !!this.newest()?.hasFailed);
  protected readonly hasNoHistory = computed(() => this.newest()?.time.length === 0);
  private readonly retries = new Subject<void>();
  protected readonly failure = {
    ...retrying(() => this.retries.next()),
    primaryText: 'chart.misc.not-loaded',
  };

  constructor() {
    const ready$ = this.chartStore.connectionReady$;
    const charts$ = toObservable(this.InstrumentFeed).pipe(
      switchMap(sourceFinder()),
      distinctUntilChanged(isSameSource),
      switchMap((source) => {
        if (!source) return EMPTY;
        // after a lost connection the bars have a hole: the chart begins anew
        const beginnings$ = combineLatest([
          this.minutesOf(source),
          ready$,
          this.retries.pipe(startWith(undefined)),
        ]);
        return beginnings$.pipe(switchMap(([minutes]) => this.show(source, minutes)));
      }),
    );
    const accounts$ = ready$.pipe(
      switchMap(() => this.store.select(selectCurrentAccountId)),
      tap((accountId) => {
        // a guest has none
        if (!accountId) return;
        this.store.dispatch(loadPositions({ accountId }));
        this.store.dispatch(loadOrders(accountId));
      }),
    );
    const sizes$ = this.widths$.pipe(
      debounceTime(RESIZE_REST_MS),
      tap(() => this.api.fill()),
    );
    merge(charts$, accounts$, sizes$).pipe(takeUntilDestroyed()).subscribe();

    // a zoom that is still at rest when the screen closes is kept too
    this.zooms
      .pipe(takeUntilDestroyed(), debounceTime(ZOOM_REST_MS))
      .subscribe((zoom) => this.store.dispatch(changeChartZoom(zoom)));
  }

  private minutesOf({ symbol }: ChartSource): Observable<number> {
    return this.store.select(selectChartSettingsForSymbol({ symbol })).pipe(
      map(({ timeframeMinutes }) => timeframeMinutes),
      distinctUntilChanged(),
    );
  }

  /** One chart, from the request for its bars until the next one takes its place. */
  private show(source: ChartSource, minutes: number): Observable<unknown> {
    const { symbol, feedId, datasource } = source;
    this.logger.debug(`CHART instrument: ${symbol}--${feedId}--${datasource.id}, tf: ${minutes}`);
    const history = new ChartHistory(this.store, this.logger, source, minutes);
    // with the bars, not after them: the price that the store still has may be that of an earlier visit
    this.prices.replace([{ symbol, feedId }]);
    const newest$ = history.load().pipe(
      tap((newest) => {
        this.newest.set(newest);
        this.store.dispatch(findChartEvents({ symbol }));
      }),
      shareReplay({ bufferSize: 1, refCount: true }),
    );
    const chart$ = newest$.pipe(
      take(1),
      switchMap((newest) => this.hasRoom$.pipe(switchMap(() => this.build(source, newest, history)))),
      shareReplay({ bufferSize: 1, refCount: true }),
    );
    // from now on, as the bars and the engine may take their time: what comes before them is kept
    const prices$ = this.livePrices(source, newest$).pipe(
      concatMap((tick) => chart$.pipe(tap((chart) => this.draw(chart, tick)))),
    );
    return merge(prices$, newest$, chart$.pipe(switchMap((chart) => this.feed(chart, source)))).pipe(
      finalize(() => this.clear()),
    );
  }

  private draw(chart: IChart, { time, price, volume }: Tick): void {
    this.callEngine(() => chart.updateLiveData(time, price, 0, volume));
  }

  private feed(chart: IChart, { symbol }: ChartSource): Observable<unknown> {
    const type$ = this.store.select(selectChartSettingsForSymbol({ symbol })).pipe(
      map(({ chartType }) => chartTypeIndexOf(chartType)),
      distinctUntilChanged(),
    );
    return merge(
      // in place: built anew from its first bars, the chart would lose all that have come since
      type$.pipe(tap((type) => this.callEngine(() => chart.changeChartType(type)))),
      this.corporateEvents(chart, type$),
      this.redraw$.pipe(switchMap(() => this.tradingObjects(chart, symbol))),
      timer(TRANSFER_DELAY_MS).pipe(
        tap(() => this.callEngine(() => this.chartStore.transferIndicatorsFromStorage(chart))),
      ),
    );
  }

  private clear(): void {
    this.api.destroyApi();
    this.store.dispatch(clearChartData());
    this.store.dispatch(clearChartEvents());
    this.newest.set(null);
  }
}

/** Also emits when only the height changes. */
const widthsOf = (element: HTMLElement) =>
  new Observable<number>((widths) => {
    const observer = new ResizeObserver(([entry]) => entry && widths.next(entry.contentRect.width));
    observer.observe(element);
    return () => observer.disconnect();
  });
