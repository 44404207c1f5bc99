/*
 * Turns the settings of the chart's indicators into sorted rows, searches the available ones by
 * translated name and opens the settings of a chosen one. Its data comes in through inputs, and
 * adding or removing goes out as events for the parent to carry out. The switches for deals and
 * orders are read from the store service, and their changes are logged for analytics. Signals
 * derive the rows, the counts and the search result from one another, so no list has to be updated
 * by hand.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import type { IndicatorCategory, IndicatorSettings } from '@chart-api';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { map, merge, skip, switchMap, take } from 'rxjs';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import type { IndicatorMap } from '@store/charts/model';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { BadgeComponent } from '@ui/badge/badge.component';
import { ExpansionComponent } from '@ui/expansion/expansion.component';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { defaultModalOptions } from '@ui/modal/modal-options';
import { SearchInputComponent } from '@ui/search-input/search-input.component';
import { ChartStoreService } from '../chart-store.service';
import { ChartApiService } from '../engine/chart-api.service';
import { ChartModalService } from '../modals/chart-modal.service';
import { areSameSettings } from '../same-settings';

/** The indicators on the chart, those that can be added, and whether deals and orders are shown. */
@Component({
  selector: 'kx-chart-indicators',
  imports: [
    BadgeComponent,
    ExpansionComponent,
    IconButtonComponent,
    IonToggle,
    NgTemplateOutlet,
    ProcessingActionDirective,
    SearchInputComponent,
    TranslatePipe,
  ],
  templateUrl: './chart-indicators.component.html',
  providers: [ChartModalService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartIndicatorsComponent {
  readonly indicators = input<readonly IndicatorCategory[]>([]);
  /**
   * Keyed by the indicator's place on the chart, unlike the defaults below, so several copies of
   * one indicator can stand side by side.
   */
  readonly selectedIndicatorsSettings = input.required<IndicatorMap>();
  /** By the indicator's id. */
  readonly defaultIndicatorSettings = input.required<ReadonlyMap<string, IndicatorSettings>>();
  /** An id. */
  readonly indicatorAdded = output<string>();
  /** The key of one on the chart. */
  readonly indicatorRemoved = output<string>();
  readonly indicatorRemoveAll = output();

  /**
   * Put before an indicator's id to form its translation key.
   */
  protected readonly names = 'chart.settings.indicators.list.';
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly chart = inject(ChartStoreService);
  /**
   * Counts as on until the store service has emitted.
   */
  protected readonly showDeals = toSignal(this.chart.showDeals$, { initialValue: true });
  protected readonly showOrders = toSignal(this.chart.showOrders$, { initialValue: true });
  private readonly texts = inject(TranslateService);
  private readonly api = inject(ChartApiService);
  private readonly modals = inject(ChartModalService);
  private readonly lifetime = inject(DestroyRef);

  /**
   * Sorted by key as text, so '10' comes before '2'. Map keys are unique, so the comparison needs
   * no case for equal ones.
   */
  protected readonly selected = computed(() => {
    const defaults = this.defaultIndicatorSettings();
    return [...this.selectedIndicatorsSettings()]
      .map(([key, settings]) => {
        // An indicator without a default to compare with counts as unmodified.
        const original = defaults.get(settings.w1);
        return { key, name: settings.x1, isModified: !!original && !areSameSettings(settings, original) };
      })
      .sort((a, b) => (a.key < b.key ? -1 : 1));
  });
  /**
   * How many rows share a name: the names A, A and B give A 2 and B 1.
   */
  protected readonly copiesCount = computed(() => {
    const counts = new Map<string, number>();
    for (const { name } of this.selected()) counts.set(name, (counts.get(name) ?? 0) + 1);
    return counts;
  });

  protected readonly searched = signal('');
  /** Nothing while nothing is searched for. */
  protected readonly found = computed(() => {
    // An empty text gives undefined and a search without hits an empty array, so the two can be
    // told apart. Spaces aren't trimmed and count as a search.
    const text = this.searched().toLowerCase();
    if (!text) return undefined;
    // The search runs over the translated name, not the id; both sides are in lower case, so case
    // doesn't matter.
    const nameOf = (id: string): string => this.texts.instant(this.names + id);
    return this.indicators()
      .flatMap((category) => category.indicators)
      .filter((id) => nameOf(id).toLowerCase().includes(text));
  });

  constructor() {
    const analytics = inject(ANALYTICS);
    // The first value of each stream is taken as the state found on opening, not as a click, and
    // is skipped.
    const clicks = [
      this.chart.showDeals$.pipe(
        skip(1),
        map((on) => (on ? 'deals_on' : 'deals_off')),
      ),
      this.chart.showOrders$.pipe(
        skip(1),
        map((on) => (on ? 'orders_on' : 'orders_off')),
      ),
    ];
    // `takeUntilDestroyed` without an argument needs an injection context, which the constructor
    // provides.
    merge(...clicks)
      .pipe(takeUntilDestroyed())
      .subscribe((name) => void analytics.logClick(name));
  }

  /**
   * `getUntilInitialized` emits again for each later chart, so `take(1)` keeps a new chart from
   * opening a second sheet. Both limits stand before `switchMap`: they end the wait for a chart,
   * not a sheet that is already open. This runs after construction, so the lifetime has to be
   * passed in.
   */
  protected readonly showSettings = (indicatorKey: string) =>
    this.api.getUntilInitialized().pipe(
      take(1),
      takeUntilDestroyed(this.lifetime),
      switchMap((chart) => {
        // the chart's own record changes with the chart
        const settings = structuredClone(chart.getIndicatorProperties(indicatorKey));
        return this.modals.showSettingsModal({ ...defaultModalOptions, props: { settings, indicatorKey } });
      }),
    );
}
