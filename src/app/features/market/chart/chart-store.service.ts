import { Injectable, inject } from '@angular/core';
import type { IChart, IndicatorSettings, SettingValue } from '@chart-api';
import { Store } from '@ngrx/store';
import { combineLatest, filter, map, type Observable, Subject, switchMap, take } from 'rxjs';
import { updateActiveInstrument } from '@core/state/actions';
import { CoreStoreService } from '@core/state/core-store.service';
import { selectActiveInstrument } from '@core/state/selectors';
import type { InstrumentFeed } from '@core/state/state';
import * as Chart from '@store/charts/actions';
import {
  selectActiveInstrumentWithChartSettings,
  selectChartIndicators,
  selectChartSettings,
  selectCrosshairMode,
  selectShowDeals,
  selectShowOrders,
} from '@store/charts/selectors';
import { selectInstrumentFeedPair } from '@store/feeds/selectors';
import { loadInstrumentRule } from '@store/instrument-rules/actions';
import { loadInstruments, loadWidgetInstruments } from '@store/instruments/actions';
import { chartTypeKeyOf, timeframeKeyOf } from './chart-keys';
import { ChartApiService } from './engine/chart-api.service';

const MOST_INDICATORS = 10;

/** A copy, as the engine hands out its own template. */
const defaultsOf = (chart: IChart, key: string) => structuredClone(chart.getIndicatorSettingsDefault(key));

/** What the client chooses for the chart, kept in the store and, where it concerns the chart on screen, done there. */
@Injectable({ providedIn: 'root' })
export class ChartStoreService {
  private readonly store = inject(Store);
  private readonly api = inject(ChartApiService);

  /** Emits after each login. */
  readonly connectionReady$ = inject(CoreStoreService).isReady$;

  readonly symbolFeedPair$ = this.store.select(selectActiveInstrument).pipe(filter((pair) => pair !== null));
  /** Null while the instrument or its feed isn't loaded. */
  readonly activeInstrumentFeed$ = this.symbolFeedPair$.pipe(
    switchMap((instrFeed) => this.store.select(selectInstrumentFeedPair({ instrFeed }))),
  );

  readonly activeInstrumentChartSettings$ = this.store.select(selectActiveInstrumentWithChartSettings);
  private readonly settings$ = this.activeInstrumentChartSettings$.pipe(map(({ settings }) => settings));
  readonly selectedChartType$ = this.settings$.pipe(map(({ chartType }) => chartTypeKeyOf(chartType)));
  readonly selectedChartTimeFrame$ = this.settings$.pipe(
    map(({ timeframeMinutes }) => timeframeKeyOf(timeframeMinutes)),
  );
  readonly crosshairMode$ = this.store.select(selectCrosshairMode);
  readonly showDeals$ = this.store.select(selectShowDeals);
  readonly showOrders$ = this.store.select(selectShowOrders);

  readonly selectedChartIndicators$ = this.store
    .select(selectChartIndicators)
    .pipe(filter((indicators) => indicators !== null));
  /** The engine's defaults for each kind of indicator on the chart, by its id. */
  readonly defaultChartIndicatorsForSelected$: Observable<ReadonlyMap<string, IndicatorSettings>> =
    combineLatest([this.selectedChartIndicators$, this.api.getUntilInitialized()]).pipe(
      map(([indicators, chart]) => {
        const ids = new Set([...indicators.values()].map(({ w1 }) => w1));
        return new Map([...ids].map((id) => [id, defaultsOf(chart, id)]));
      }),
    );

  setChartType(symbol: string, chartType: number): void {
    this.store.dispatch(Chart.changeChartType({ symbol, chartType }));
  }

  setChartTimeFrame(symbol: string, minutes: number): void {
    this.store.dispatch(Chart.changeChartTimeframe({ symbol, minutes }));
  }

  toggleCrossHairMode(): void {
    this.store.dispatch(Chart.toggleCrosshair());
  }

  toggleDealAppearance(): void {
    this.store.dispatch(Chart.toggleChartDeals());
  }

  toggleOrderAppearance(): void {
    this.store.dispatch(Chart.toggleChartOrders());
  }

  // Indicators. One that is added or removed shows with `redrawChartIndicators`.

  private readonly indicators = this.store.selectSignal(selectChartIndicators);

  addChartIndicator(id: string): void {
    this.onChart((chart) => {
      if ((this.indicators()?.size ?? 0) >= MOST_INDICATORS) {
        this.store.dispatch(Chart.indicatorsLimitReached());
        return;
      }
      this.recordIndicator(chart, id);
    });
  }

  removeChartIndicator(indicatorKey: string): void {
    this.onChart((chart) => {
      // a second tap on it comes too late
      if (!this.indicators()?.has(indicatorKey)) return;
      chart.removeIndicator(indicatorKey);
      this.store.dispatch(Chart.removeChartIndicator({ indicatorKey }));
    });
  }

  removeAllChartIndicators(): void {
    this.onChart((chart) => {
      chart.removeAllIndicators();
      this.store.dispatch(Chart.removeAllChartIndicators());
    });
  }

  /** `path` leads to one setting: "s1", the indicator's key, the group and the setting, joined by points. */
  updateChartIndicator(path: string, value: SettingValue): void {
    this.store.dispatch(Chart.updateChartIndicator({ settingsKey: path, value }));
    this.onChart((chart) => chart.updateSettings(path, { y: value }));
  }

  resetChartIndicator(indicatorKey: string): void {
    this.onChart((chart) => {
      const defaultSettings = structuredClone(chart.resetIndicatorToDefault(indicatorKey));
      this.store.dispatch(Chart.resetChartIndicator({ settingsKey: indicatorKey, defaultSettings }));
    });
  }

  getIndicatorDefaultSettings(key: string): Observable<IndicatorSettings> {
    return this.api.getUntilInitialized().pipe(
      take(1),
      map((chart) => defaultsOf(chart, key)),
    );
  }

  redrawChartIndicators(): void {
    this.onChart((chart) => chart.redrawChart());
  }

  /** Earlier versions of the app kept the indicators of each instrument apart. */
  transferIndicatorsFromStorage(chart: IChart): void {
    const settings = this.store.selectSignal(selectChartSettings)();
    const ids = new Set([...settings.values()].flatMap(({ indicators }) => indicators ?? []));
    for (const id of ids) this.recordIndicator(chart, id);
    if (ids.size) chart.redrawChart();
    this.store.dispatch(Chart.clearStoredIndicatorLists());
    this.store.dispatch(Chart.clearIndicatorLists());
  }

  /** An id that the engine doesn't know leaves no trace. */
  private recordIndicator(chart: IChart, id: string): void {
    const added = chart.addIndicator(id);
    // the chart goes on changing its own record
    if (added) this.store.dispatch(Chart.addChartIndicator({ indicator: structuredClone(added) }));
  }

  // The instrument that the chart shows

  private readonly picks = new Subject<InstrumentFeed>();
  /** Each pair that `loadActiveInstrument` is given. */
  readonly picks$ = this.picks.asObservable();

  loadActiveInstrument(instrumentFeed: InstrumentFeed): void {
    this.picks.next(instrumentFeed);
    const { symbol } = instrumentFeed;
    this.store.dispatch(loadInstruments({ symbols: [symbol] }));
    this.store.dispatch(loadInstrumentRule({ symbol }));
    this.store.dispatch(updateActiveInstrument({ instrumentFeed }));
  }

  /** On its first feed. */
  loadActiveInstrumentBySymbol(symbol: string): void {
    this.store.dispatch(loadWidgetInstruments({ symbol }));
    this.store.dispatch(loadInstrumentRule({ symbol }));
  }

  private onChart(change: (chart: IChart) => void): void {
    this.api.getUntilInitialized().pipe(take(1)).subscribe(change);
  }
}
