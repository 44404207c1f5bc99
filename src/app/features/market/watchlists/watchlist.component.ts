/*
 * Shows the store's current watchlist and keeps its instruments and prices supplied. A list named
 * by the address is dispatched to the store as a choice, and the rows, name and id on the page
 * derive from whatever list the store then holds as current. One effect follows the page to load
 * instruments and hold prices; another follows the id to scroll up and log the view. The lists are
 * loaded when the connection is ready, and again on a retry.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  computed,
  effect,
  inject,
  input,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, asapScheduler, filter, map, observeOn, switchMap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { selectOnce } from '@core/state/select-once';
import { selectIsGuestSession } from '@core/state/selectors';
import type { InstrumentFeed } from '@core/state/state';
import { ANALYTICS } from '@core/tokens';
import { ConnectionAwareBase } from '@shell/lifecycle/connection-aware';
import { loadInstruments } from '@store/instruments/actions';
import { itemKey } from '@store/quotes/model';
import { QuoteHold } from '@store/quotes/quote-hold';
import { loadWatchlists, selectWatchlistId } from '@store/watchlists/actions';
import { selectWatchlistError } from '@store/watchlists/home-selectors';
import { idOf, isUserWatchlistType } from '@store/watchlists/lists';
import { watchlistDisplayName } from '@store/watchlists/model';
import { selectCurrentWatchlist, selectWatchlists } from '@store/watchlists/selectors';
import { ListStateComponent } from '@ui/lists/list-state.component';
import { ListEndDirective } from '@ui/scroll/list-end.directive';
import { scrollToTop } from '@ui/scroll/scroll-to-top';
import { ScrollDirective } from '@ui/scroll/scroll.directive';
import { retrying } from '@ui/status/error.component';
import { ToolbarComponent } from '@ui/tab-bar/toolbar.component';
import { VirtualRowDirective, VirtualRowsComponent } from '@ui/virtual-rows/virtual-rows.component';
import { openInstrument } from '../instrument/open-instrument';
import { rowsOf } from './quote-row';
import { WatchlistItemComponent } from './watchlist-item.component';
import { WatchlistToolbarComponent } from './watchlist-toolbar.component';

/** One list of instruments with their live prices. */
@Component({
  selector: 'kx-watchlist',
  imports: [
    ListEndDirective,
    ListStateComponent,
    ScrollDirective,
    ToolbarComponent,
    TranslatePipe,
    VirtualRowDirective,
    VirtualRowsComponent,
    WatchlistItemComponent,
    WatchlistToolbarComponent,
  ],
  templateUrl: './watchlist.component.html',
  host: { class: 'ion-page bg-surface' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WatchlistComponent extends ConnectionAwareBase {
  /** The list that the address names. */
  readonly id = input<string>();

  protected readonly route = AppRoutes.WATCHLISTS;
  protected readonly key = itemKey;
  protected readonly retry = retrying(() => this.onConnectionReady());
  private readonly router = inject(Router);
  private readonly analytics = inject(ANALYTICS);
  private readonly prices = new QuoteHold();
  private readonly box = viewChild<ElementRef<HTMLElement>>('box');
  private readonly isGuest = this.store.selectSignal(selectIsGuestSession);

  protected readonly isError = this.store.selectSignal(selectWatchlistError);
  /** Stays while a new connection loads the lists again. */
  private readonly list = toSignal(this.store.select(selectCurrentWatchlist).pipe(filter((list) => !!list)));
  /**
   * Being compared by value, it stays unchanged when the same list arrives with other rows, so the
   * list isn't entered again.
   */
  private readonly listId = computed(() => idOf(this.list()));
  /**
   * Undefined until the first list arrives. A new list object builds it anew, which also runs the
   * effect on the rows.
   */
  protected readonly page = computed(() => {
    const list = this.list();
    return (
      list && {
        rows: rowsOf(list),
        wlName: watchlistDisplayName(list),
        wlDescriptionLocalized: list.descriptionLocalized,
        isOwn: isUserWatchlistType(list.type),
      }
    );
  });

  constructor() {
    super();
    this.chooseListOfAddress();
    // Tracks the page alone: signals read during the dispatch or by the hold would otherwise run
    // this effect again. An empty list loads no instruments, but the hold is still given the empty
    // array in place of the former rows.
    effect(() => {
      const rows = this.page()?.rows ?? [];
      untracked(() => {
        if (rows.length) this.store.dispatch(loadInstruments({ symbols: rows.map(({ symbol }) => symbol) }));
        this.prices.replace(rows);
      });
    });
    // Tracks the id alone. The method also reads the list, the box and the guest flag, so without
    // untracked a sign-in or a change of rows would scroll up and log the view once more.
    effect(() => {
      if (this.listId()) untracked(() => this.enterList());
    });
  }

  protected override onConnectionReady(): void {
    this.store.dispatch(loadWatchlists());
  }

  protected onItemSelected(row: InstrumentFeed): void {
    void openInstrument(row, this.store, this.router, this.route);
  }

  /** Once: after that the client is free to choose another, and finds that one when he comes back. */
  private chooseListOfAddress(): void {
    // A step back or forward through the history keeps the store's choice. This has to be read
    // while the navigation is running, as it is null afterwards.
    if (this.router.currentNavigation()?.trigger === 'popstate') return;
    // This and takeUntilDestroyed need an injection context, hence the call from the constructor.
    // A new id drops the wait for the former one, and an id that isn't among the lists is ignored,
    // so the store's own pick stands.
    toObservable(this.id)
      .pipe(
        switchMap((wlId) =>
          wlId
            ? this.store.pipe(
                selectOnce(selectWatchlists),
                // after the store has made its pick
                observeOn(asapScheduler),
                filter((lists) => lists.has(wlId)),
                map(() => selectWatchlistId({ wlId })),
              )
            : EMPTY,
        ),
        takeUntilDestroyed(),
      )
      .subscribe((choice) => this.store.dispatch(choice));
  }

  /**
   * The scroll comes before the return, so own lists get it too, while only named lists of other
   * types are logged. A list called Forex is sent as Forex_nauth for a guest and Forex_auth
   * otherwise.
   */
  private enterList(): void {
    scrollToTop(this.box()?.nativeElement);
    const list = this.list();
    if (!list?.name || isUserWatchlistType(list.type)) return;
    void this.analytics.logScreenView(list.name, {
      wlname_auth_status: `${list.name}_${this.isGuest() ? 'nauth' : 'auth'}`,
    });
  }
}
