/*
 * Offers four buttons that change the chart through the store. Period and type open a list by way
 * of choose(), which writes the picked value for one symbol, while the indicators have a modal of
 * their own. The crosshair button only flips the mode in the store. It is the subscription behind
 * hasCrosshair that passes the mode on to the chart API, and the button looks pressed only after
 * that call has answered.
 */
import { ChangeDetectionStrategy, Component, computed, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { finalize, map, type Observable, skip, switchMap, take, tap } from 'rxjs';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import type { ModalListItem } from '@ui/modal/modal-list-item';
import { defaultModalOptions } from '@ui/modal/modal-options';
import { ToastService } from '@ui/toast/toast.service';
import { ChartTimeframeKey, ChartTypeKey, timeframeKeyMinutes } from '../chart-keys';
import { ChartStoreService } from '../chart-store.service';
import { ChartApiService } from '../engine/chart-api.service';
import { ChartModalService } from '../modals/chart-modal.service';

/** The order in which the categories of indicators are shown. One that isn't named here goes first. */
const categories = ['trend', 'oscillators', 'volumes', 'volatility'];

/** What can be set on a chart, for the place above it: crosshair, period, type and indicators. */
@Component({
  selector: 'kx-chart-options',
  imports: [IconButtonComponent, ProcessingActionDirective],
  template: `
    <kx-icon-button
      label="chart.misc.crosshair"
      [icon]="icons.crosshair"
      [pressed]="hasCrosshair()"
      (click)="chart.toggleCrossHairMode()"
    />
    <kx-icon-button
      [label]="timeframeLabel()"
      [icon]="icons[timeframe() ?? ''] ?? icons.m1"
      [kxProcessingAction]="showChartTimeFrameModal"
    />
    <kx-icon-button
      label="chart.misc.type"
      [icon]="icons[type() ?? ''] ?? icons.line"
      [kxProcessingAction]="showChartTypeModal"
    />
    <kx-icon-button
      data-testid="indicators-icon"
      label="chart.settings.indicators.header"
      [icon]="icons.indicators"
      [kxProcessingAction]="showChartIndicatorsModal"
    />
  `,
  host: { class: 'flex text-medium' },
  providers: [ChartModalService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartOptionsComponent {
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly chart = inject(ChartStoreService);
  private readonly api = inject(ChartApiService);
  private readonly modals = inject(ChartModalService);
  private readonly toasts = inject(ToastService);
  private readonly texts = inject(TranslateService);
  /**
   * Needed because the modal functions run on a click, outside an injection context, where
   * takeUntilDestroyed can't find a DestroyRef by itself.
   */
  private readonly lifetime = inject(DestroyRef);

  /**
   * Undefined until the store emits, so the template falls back to the m1 icon. The type below
   * does the same with the line icon.
   */
  protected readonly timeframe = toSignal(this.chart.selectedChartTimeFrame$);
  /** With the text of the icon: by that a client who speaks to the phone calls it. */
  protected readonly timeframeLabel = computed(() => {
    const name: string = this.texts.instant('chart.misc.timeframe');
    // Puts the number before the letter: 'm15' becomes '15m'. A month goes through both steps,
    // 'mn1' to 'M1' to '1M'; without the first one it would end as 'm1n', and the capital keeps it
    // apart from minutes.
    const mark = this.timeframe()
      ?.replace('mn', 'M')
      .replace(/(\D)(\d+)/, '$2$1');
    return `${name} ${mark ?? ''}`;
  });
  protected readonly type = toSignal(this.chart.selectedChartType$);
  /** As the chart has it, not only as the client wants it. */
  protected readonly hasCrosshair = toSignal(
    this.chart.crosshairMode$.pipe(switchMap((on) => this.api.setCrosshair(on).pipe(map(() => on)))),
    { initialValue: false },
  );

  constructor() {
    const analytics = inject(ANALYTICS);
    // The first value is the mode found on opening and not a click, so it isn't logged. Off, on,
    // off logs crosshair_on and then crosshair_off.
    this.chart.crosshairMode$
      .pipe(skip(1), takeUntilDestroyed())
      .subscribe((on) => void analytics.logClick(on ? 'crosshair_on' : 'crosshair_off'));
  }

  /**
   * The number stored for a type is its position in ChartTypeKey: the third key gives 2.
   * Reordering the keys, or inserting one before the end, changes what each number means to
   * setChartType. It is an arrow function because the template hands it over uncalled, and it
   * still needs its this.
   */
  protected readonly showChartTypeModal = () =>
    this.choose(
      Object.values(ChartTypeKey).map((key, value) => ({
        value,
        text: { label: `chart.types.${key}` },
        primaryIcon: { src: this.icons[key] ?? this.icons.line },
      })),
      (symbol, type) => this.chart.setChartType(symbol, type),
    );

  /**
   * Unlike the types, the value here is looked up in timeframeKeyMinutes, so the order of the keys
   * decides only the order of the rows.
   */
  protected readonly showChartTimeFrameModal = () =>
    this.choose(
      Object.values(ChartTimeframeKey).map((key) => ({
        value: timeframeKeyMinutes[key],
        text: { label: `chart.timeframe.${key}` },
        primaryIcon: { src: this.icons[key] ?? this.icons.m1 },
      })),
      (symbol, minutes) => this.chart.setChartTimeFrame(symbol, minutes),
    );

  protected readonly showChartIndicatorsModal = () => {
    // a screen around the chart may have silenced the toasts, and the limit of indicators is told by one
    this.toasts.SilentToast = false;
    // Waits for the chart if it isn't ready yet. The list is copied before sorting, so the chart's
    // own array keeps its order. A category that isn't named has index -1: volatility (3), an
    // unnamed one (-1) and trend (0) come out as unnamed, trend, volatility.
    return this.api.getUntilInitialized().pipe(
      take(1),
      takeUntilDestroyed(this.lifetime),
      map((chart) =>
        [...chart.getAllIndicators()].sort((a, b) => categories.indexOf(a.name) - categories.indexOf(b.name)),
      ),
      switchMap((indicatorCategories) =>
        this.modals.showChartIndicatorsModal({ ...defaultModalOptions, props: { indicatorCategories } }),
      ),
      finalize(() => {
        // finalize runs on completion, on an error and on unsubscribing alike, so the silent mode
        // set aside above is restored however the modal ends.
        this.chart.redrawChartIndicators();
        this.toasts.rollbackSilentMode();
      }),
    );
  };

  /** The choice is for the instrument that was on screen when the list opened. */
  private choose(
    rows: readonly ModalListItem<number>[],
    set: (symbol: string, value: number) => void,
  ): Observable<unknown> {
    // Destruction ends only the wait for the pair, as takeUntilDestroyed stands before switchMap.
    // A list that is already open goes on until its own stream ends, and set runs only if pick
    // emits a value.
    return this.chart.symbolFeedPair$.pipe(
      take(1),
      takeUntilDestroyed(this.lifetime),
      switchMap(({ symbol }) => this.modals.pick(rows).pipe(tap((value) => set(symbol, value)))),
    );
  }
}
