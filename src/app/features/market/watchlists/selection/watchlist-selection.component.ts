/*
 * Shows the client's and the broker's watchlists as two trees, built by one shared operator from
 * lists in the store. Choosing, removing, creating and folding all go out as actions, and the
 * trees are built anew when their lists emit. The only state held here is whether the screen is in
 * its editing mode.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { filter, map, tap } from 'rxjs';
import { fill } from '@core/codec/record';
import { selectOnce } from '@core/state/select-once';
import { COMMON_ICONS } from '@core/tokens';
import { Watchlist } from '@sdk/instruments/watchlist';
import {
  collapseCategory,
  createWatchlist,
  expandCategory,
  removeWatchlist,
  selectWatchlistId,
} from '@store/watchlists/actions';
import { idOf } from '@store/watchlists/lists';
import {
  selectCurrentWatchlist,
  selectExpandedCategories,
  selectSystemWatchlistsForTimeframe,
  selectUserWatchlists,
} from '@store/watchlists/selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { LoggedInUserDirective } from '@ui/elements/logged-in-user.directive';
import { ExpansionComponent } from '@ui/expansion/expansion.component';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { injectClose } from '@ui/modal/own-modal';
import { PageComponent } from '@ui/page/page.component';
import { WatchlistModalService } from '../watchlist-modal.service';
import { buildWatchlistTree } from './watchlist-tree';
import { WlSelectionItemComponent } from './wl-selection-item.component';

/** All lists as a tree: the client's own, then the broker's. */
@Component({
  selector: 'kx-watchlist-selection',
  imports: [
    BackButtonComponent,
    ExpansionComponent,
    IconButtonComponent,
    LoggedInUserDirective,
    NgTemplateOutlet,
    PageComponent,
    ProcessingActionDirective,
    WlSelectionItemComponent,
  ],
  templateUrl: './watchlist-selection.component.html',
  styleUrl: './watchlist-selection.component.css',
  host: { class: 'ion-page bg-surface' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WatchlistSelectionComponent {
  protected readonly icons = inject(COMMON_ICONS);
  private readonly store = inject(Store);
  private readonly texts = inject(TranslateService);
  private readonly close = injectClose();
  private readonly dialogs = inject(WatchlistModalService);

  protected readonly isEditing = signal(false);
  private readonly current = this.store.selectSignal(selectCurrentWatchlist);
  protected readonly currentId = computed(() => idOf(this.current()));

  private readonly expanded = this.store.selectSignal(selectExpandedCategories);
  /**
   * Has to stand above both trees, because toSignal subscribes while the fields are being
   * initialised. The names are translated and the open categories read at the moment the lists
   * emit; neither is tracked, so folding a category doesn't rebuild the tree by itself.
   */
  private readonly toTree = map((lists: readonly (readonly [string, Watchlist])[]) =>
    buildWatchlistTree(lists, (key) => this.texts.instant(key), this.expanded()),
  );
  /**
   * Undefined until the lists are there. An empty array passes the filter, so a client without
   * lists of his own gets an empty tree and not an endless wait.
   */
  protected readonly ownRows = toSignal(
    this.store.select(selectUserWatchlists).pipe(
      filter((lists) => !!lists),
      this.toTree,
    ),
  );
  protected readonly systemRows = toSignal(
    this.store.pipe(selectOnce(selectSystemWatchlistsForTimeframe), this.toTree),
  );

  /**
   * While editing, the first call only ends the editing; the next one closes the screen.
   */
  protected back(): void {
    if (this.isEditing()) this.isEditing.set(false);
    else this.close();
  }

  /**
   * Nothing is handed back through close(): the choice reaches the rest of the app through the
   * store alone.
   */
  protected onWatchlistChange(wlId: string): void {
    this.close();
    this.store.dispatch(selectWatchlistId({ wlId }));
  }

  /**
   * Leaves the screen open and in editing mode, so that several lists can be removed in a row.
   */
  protected removeWl(wlId: string): void {
    this.store.dispatch(removeWatchlist({ wlId }));
  }

  /**
   * Keeps the state of the category in the store, where the next build of a tree picks it up.
   */
  protected toggleExpanded(isOpen: boolean, category: string): void {
    this.store.dispatch(isOpen ? expandCategory({ category }) : collapseCategory({ category }));
  }

  /**
   * An arrow function in a field, so that it keeps `this` when passed as a value. A cancelled
   * dialog gives no name and is filtered out, so nothing is created. The list is created only
   * while the returned observable is subscribed.
   */
  protected readonly openWlCreateDialog = () =>
    this.dialogs.showNameDialog().pipe(
      filter((name) => !!name),
      tap((name) => this.store.dispatch(createWatchlist({ watchlist: fill(Watchlist, { name }) }))),
    );
}
