import { ChangeDetectionStrategy, Component, computed, effect, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { exhaustMap, type Observable, Subject } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { updateActiveInstrument } from '@core/state/actions';
import { selectActiveInstrument, selectIdentity } from '@core/state/selectors';
import type { InstrumentFeed } from '@core/state/state';
import type { InstrumentBrief } from '@sdk/instruments/instrument';
import { AuthService } from '@shell/session/auth.service';
import { selectFeeds } from '@store/feeds/selectors';
import { loadInstruments } from '@store/instruments/actions';
import { selectInstruments } from '@store/instruments/selectors';
import { QuoteHold } from '@store/quotes/quote-hold';
import { appendSearchHistory } from '@store/search/actions';
import { selectUserHistorySearchResults } from '@store/search/selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { HeaderComponent } from '@ui/header/header.component';
import { InstrumentInfoComponent } from '@ui/instrument/instrument-info.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';
import { defaultModalOptions } from '@ui/modal/modal-options';
import { SearchInputComponent } from '@ui/search-input/search-input.component';
import { ProfileHeaderComponent } from '@features/accounts/header';
import { ChartModalAction } from '../chart/chart-keys';
import { ChartStoreService } from '../chart/chart-store.service';
import { ChartModalService } from '../chart/modals/chart-modal.service';
import { captionOf } from '../instrument/instrument-caption';
import { InstrumentSearchModalService } from '../search/instrument-search-modal.service';
import { hasFeed } from '../search/search-options';
import { InstrumentPriceComponent } from './instrument-price.component';

const caption = (instrument: InstrumentBrief, feedId: number) => ({ ...captionOf(instrument), feedId });

/** Where the app begins: the ways to an instrument's chart. */
@Component({
  selector: 'kx-home-screen',
  imports: [
    HeaderComponent,
    InstrumentInfoComponent,
    InstrumentPriceComponent,
    IonButton,
    LoggerPopDirective,
    ProcessingActionDirective,
    ProfileHeaderComponent,
    SearchInputComponent,
    TranslatePipe,
  ],
  templateUrl: './home-screen.component.html',
  host: { class: 'ion-page' },
  providers: [ChartModalService, InstrumentSearchModalService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomeScreenComponent {
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  private readonly chart = inject(ChartStoreService);
  private readonly charts = inject(ChartModalService);
  private readonly search = inject(InstrumentSearchModalService);
  private readonly picks = new Subject<InstrumentFeed>();
  private readonly store = inject(Store);
  private readonly prices = new QuoteHold();

  protected readonly identity = this.store.selectSignal(selectIdentity);
  private readonly activeFeed = this.store.selectSignal(selectActiveInstrument);
  private readonly instruments = this.store.selectSignal(selectInstruments);
  private readonly feeds = this.store.selectSignal(selectFeeds);
  private readonly history = this.store.selectSignal(selectUserHistorySearchResults);

  protected readonly active = computed(() => {
    const active = this.activeFeed();
    const instrument = active && this.instruments().get(active.symbol);
    return instrument && caption(instrument, active.feedId);
  });
  /** Viewed before the active one, each on the first feed that has prices for the app. */
  protected readonly viewed = computed(() =>
    (this.history() ?? [])
      .filter(({ symbol }) => symbol !== this.activeFeed()?.symbol)
      .flatMap((instrument) => {
        const feedId = instrument.feedIds?.find((id) => this.feeds().has(id));
        return feedId === undefined ? [] : caption(instrument, feedId);
      }),
  );

  constructor() {
    this.picks
      .pipe(
        exhaustMap((pick) => this.showChart(pick)),
        takeUntilDestroyed(),
      )
      .subscribe();
    // their prices are found by what else is known of them
    this.store.dispatch(() => loadInstruments({ symbols: this.viewed().map(({ symbol }) => symbol) }));
    effect(() => {
      const active = this.active();
      this.prices.replace(active ? [active, ...this.viewed()] : this.viewed());
    });
  }

  protected readonly openSearchDialog = (): Observable<unknown> => {
    // on its way while the client types; a failure shows when the chart is wanted
    import('../chart/screen/chart-modal-wrapper.component').catch(() => undefined);
    return this.search.showInstrumentSearchModal({
      ...defaultModalOptions,
      onInstrumentViewed: (pick) => {
        if (hasFeed(pick)) this.picks.next(pick);
      },
    });
  };

  /** The chart lies over the results: closed, it leaves the client where he was. */
  private showChart(pick: InstrumentFeed): Observable<unknown> {
    this.chart.loadActiveInstrument(pick);
    return this.charts.showChartModal({
      ...defaultModalOptions,
      backButton: { text: 'instruments.search.results' },
      onModalAction: (action) => {
        if (action === ChartModalAction.CLOSE) this.charts.closeModal();
        else this.charts.closeModal(() => this.search.closeModal(() => this.openOrder()));
      },
    });
  }

  protected open({ symbol, feedId }: InstrumentFeed): void {
    this.store.dispatch(appendSearchHistory({ symbol }));
    this.store.dispatch(updateActiveInstrument({ instrumentFeed: { symbol, feedId } }));
    this.openChart();
  }

  protected openChart(): void {
    void this.router.navigate([`/${AppRoutes.CHART}/${AppRoutes.PATH_VIEW}`], {
      queryParams: { from: AppRoutes.HOME },
    });
  }

  private openOrder(): void {
    void this.router.navigate([`/${AppRoutes.ORDER}`], { queryParams: { from: AppRoutes.WATCHLISTS } });
  }

  protected logout(): void {
    this.auth.onLogout();
    void this.auth.navigateToAuthenticate();
  }
}
