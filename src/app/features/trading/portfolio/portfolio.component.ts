/*
 * Frames the three lists of the current account with its figures and the segments that switch
 * between them. It loads positions and orders for the lists, again whenever the account or the
 * sorting changes, while the router outlet shows the one chosen. Live figures are sampled on a
 * timer instead of following each change of the store. `blockState` is held here, so that `select`
 * can collapse the figures on the way to the history.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, RouterLink, RouterOutlet } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { combineLatest, filter, interval, map, startWith, switchMap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { selectOnce } from '@core/state/select-once';
import {
  selectCurrentAccountId,
  selectCurrentAccountLiveStats,
  selectHasNoAccount,
} from '@store/accounts/selectors';
import { loadOrders } from '@store/orders/actions';
import { loadPositions } from '@store/positions/actions';
import { selectSortingCurrent } from '@store/sorting/selectors';
import { EmptyComponent } from '@ui/status/empty.component';
import { ToolbarComponent } from '@ui/tab-bar/toolbar.component';
import { historyRoute, ordersRoute, positionsRoute } from '../common/portfolio-paths';
import { againAtReady } from './again-at-ready';
import { HistorySumsComponent } from './history-sums.component';
import { type BlockState, LiveStatsComponent } from './live-stats.component';
import { PortfolioToolbarComponent } from './portfolio-toolbar.component';
import { StatsLoadingComponent } from './stats-loading.component';

/** Figures that changed with every price could not be read. */
const SAMPLE_MS = 300;

/** What the current account is worth, over one of its three lists. */
@Component({
  selector: 'kx-portfolio',
  imports: [
    EmptyComponent,
    HistorySumsComponent,
    IonButton,
    IonSegment,
    IonSegmentButton,
    LiveStatsComponent,
    PortfolioToolbarComponent,
    RouterLink,
    RouterOutlet,
    StatsLoadingComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './portfolio.component.html',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PortfolioComponent {
  private readonly router = inject(Router);
  private readonly store = inject(Store);

  protected readonly baseRoute = AppRoutes.PORTFOLIO;
  protected readonly accounts = `/${AppRoutes.ACCOUNTS}`;
  protected readonly historyRoute = historyRoute;
  /**
   * The routes have no leading slash: `select` puts one in front, and `selectedRoute` cuts it off.
   * The address '/a/b?x=1' thus becomes 'a/b', ready to be compared with them.
   */
  protected readonly segments = [
    { route: positionsRoute, label: 'components.app.page_positions' },
    { route: ordersRoute, label: 'components.app.page_orders' },
    { route: historyRoute, label: 'components.app.page_history' },
  ];

  /** The address without its query. */
  protected readonly selectedRoute = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      startWith(null),
      map(() => this.router.url.slice(1).replace(/[?#;].*/, '')),
    ),
    { requireSync: true },
  );

  protected readonly hasNoAccount = this.store.selectSignal(selectHasNoAccount);
  protected readonly blockState = signal<BlockState>('initial');
  /**
   * Undefined until the first stats arrive. Then startWith gives a value at once, and each tick
   * reads the store again. The signal itself serves as the mapping function: it ignores the tick
   * and returns the latest stats. If these are still the same object, the resulting signal does
   * not notify, so a quiet account causes no redraw.
   */
  protected readonly liveStats = toSignal(
    this.store.pipe(
      selectOnce(selectCurrentAccountLiveStats),
      switchMap(() => interval(SAMPLE_MS).pipe(startWith(0))),
      map(this.store.selectSignal(selectCurrentAccountLiveStats)),
    ),
  );

  constructor() {
    // Nothing is loaded before there is an account id, as the filter holds back a missing one.
    // takeUntilDestroyed stands last, so that it also ends what the operator before it has
    // subscribed to.
    combineLatest([
      this.store.select(selectSortingCurrent),
      this.store.select(selectCurrentAccountId).pipe(filter(Boolean)),
    ])
      .pipe(againAtReady(this.store), takeUntilDestroyed())
      .subscribe(([sortBy, accountId]) => {
        // The positions are requested without the sorting, yet a change of it loads them again
        // too, since both requests share this stream.
        this.store.dispatch(loadPositions({ accountId }));
        this.store.dispatch(loadOrders(accountId, sortBy));
      });
  }

  protected select(route: unknown): void {
    // 'initial' collapses the figures without the pause that 'down' would have. Between positions
    // and orders the block stays as it is.
    if (route === historyRoute) this.blockState.set('initial');
    void this.router.navigate([`/${String(route)}`]);
  }
}
