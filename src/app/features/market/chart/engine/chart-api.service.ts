import { Injectable, inject, signal } from '@angular/core';
import type { IChart, PendingChart } from '@chart-api';
import {
  BehaviorSubject,
  defer,
  EMPTY,
  filter,
  map,
  merge,
  type Observable,
  of,
  retry,
  Subject,
  switchMap,
  take,
  takeUntil,
  timer,
} from 'rxjs';
import { LazyLoadingScriptService } from '@core/lazy-loading-script.service';
import { WindowRef } from '@core/window-ref';

/** The element in which the chart stands, wherever the app shows it. */
export const CHART_ELEMENT = 'fin-chart';

const ENGINE = 'assets/chartapi/OmbrixClient.js';
const RETRY_MS = 1000;
/** What comes sooner needs no loader. */
export const LOADER_DELAY_MS = 400;

/** The one chart of the app: made as soon as the engine can, and shared by all who show or change it. */
@Injectable({ providedIn: 'root' })
export class ChartApiService {
  private readonly scripts = inject(LazyLoadingScriptService);
  private readonly page = inject(WindowRef).NativeWindow;
  private readonly instance$ = new BehaviorSubject<IChart | null>(null);
  private readonly engineReady$ = new Subject<void>();
  private readonly engineFailed$ = new Subject<void>();
  private readonly failed = signal(false);

  /** A file of the engine didn't come, and no chart has been made since. */
  readonly hasFailed = this.failed.asReadonly();
  readonly chartPreparing$: Observable<boolean> = this.instance$.pipe(
    switchMap((chart) => (chart ? of(false) : timer(LOADER_DELAY_MS).pipe(map(() => true)))),
  );

  /** Called early, so that the engine is on its way before anybody asks for a chart. */
  loadEngine(): void {
    // a failed attempt is repeated by whoever waits for a chart
    this.scripts.loadScriptAsync(ENGINE).catch(() => this.failed.set(true));
  }

  /**
   * The chart that is there, or a new one as soon as the engine can make it. Whoever makes it builds it at once.
   * Ends without one when the engine can't be fetched; the next call asks for it again.
   */
  getChartApi(): Observable<IChart> {
    const soon = () => merge(timer(RETRY_MS), this.engineReady$).pipe(take(1));
    const chart$ = defer(() => of(this.buildChartApi())).pipe(
      retry({ delay: soon }),
      takeUntil(this.engineFailed$),
    );
    return defer(() => {
      this.failed.set(false);
      return chart$;
    });
  }

  /** Each chart once it has been built; before that it can't take a mode or an indicator. */
  getUntilInitialized(): Observable<IChart> {
    return this.instance$.pipe(
      switchMap((chart) =>
        chart
          ? timer(0, RETRY_MS).pipe(
              filter(() => chart.isChartCanvasReady()),
              take(1),
              map(() => chart),
            )
          : EMPTY,
      ),
    );
  }

  /** Emits whenever the mode has been set: now, and on each later chart. */
  setCrosshair(on: boolean): Observable<void> {
    return this.getUntilInitialized().pipe(map((chart) => chart.changeChartMode(on ? 'POINTER' : 'NORMAL')));
  }

  /** Fits the chart to its element. */
  fill(): void {
    this.instance$.value?.fill();
  }

  destroyApi(): void {
    this.instance$.value?.destroy();
    this.instance$.next(null);
  }

  private buildChartApi(): IChart {
    if (this.instance$.value) return this.instance$.value;
    const api = this.page.ombrixAPI;
    if (!api) {
      this.loadEngine();
      throw new Error('ombrixAPI has not been intialized');
    }
    const chart = api.createChart(CHART_ELEMENT);
    if (!chart?.loaded) {
      if (chart) this.awaitEngine(chart);
      throw new Error('Not initialized yet');
    }
    this.failed.set(false);
    this.instance$.next(chart);
    return chart;
  }

  private awaitEngine(pending: PendingChart): void {
    pending.onload = () => this.engineReady$.next();
    pending.onerror = () => {
      this.failed.set(true);
      this.engineFailed$.next();
    };
  }
}
