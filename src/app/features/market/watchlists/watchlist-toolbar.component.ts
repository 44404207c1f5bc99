import { ChangeDetectionStrategy, Component, Injector, computed, inject } from '@angular/core';
import { type Action, Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import {
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  type Observable,
  type Subscription,
  switchMap,
  tap,
  using,
} from 'rxjs';
import type { InstrumentFeed } from '@core/state/state';
import { COMMON_ICONS } from '@core/tokens';
import type { Watchlist } from '@sdk/instruments/watchlist';
import { addSelected, removeSelected, setSelected } from '@store/search/actions';
import type { PickedInstrument } from '@store/search/model';
import {
  addWatchlistRow,
  applyWatchlistChanges,
  removeWatchlistRow,
  selectWatchlistId,
  sortUserWatchlist,
  watchlistGone,
  watchlistNotSaved,
} from '@store/watchlists/actions';
import { idOf, isUserWatchlistType } from '@store/watchlists/lists';
import {
  selectCurrentSystemWatchlistVariants,
  selectCurrentWatchlist,
  selectIsSystemWatchlistCurrent,
  selectLoadedWatchlists,
  selectSystemWatchlistTimeframe,
  selectUserWatchlistSort,
} from '@store/watchlists/selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { HeaderComponent } from '@ui/header/header.component';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import type { ModalListItem } from '@ui/modal/modal-list-item';
import { ModalService } from '@ui/modal/modal.service';
import { hasFeed, type InstrumentPick, pickedRow } from '../search/search-options';
import { showSearchWithChart } from '../search/search-with-chart';
import { rowsOf } from './quote-row';
import {
  buildTimeframeMenuItems,
  buildWatchlistMenuItems,
  timeframeIcon,
  timeframeMark,
} from './watchlist-menus';
import { WatchlistModalService } from './watchlist-modal.service';

type RowChange = (change: { wlId: string; symbolFeed: InstrumentFeed }) => Action;
type MarkChange = (change: { item: PickedInstrument }) => Action;

@Component({
  selector: 'kx-watchlist-toolbar',
  imports: [HeaderComponent, IconButtonComponent, ProcessingActionDirective, TranslatePipe],
  template: `
    <kx-header>
      <div class="flex items-center">
        <kx-icon-button label="watchlist.popup.lists" [icon]="icons.list" [kxProcessingAction]="chooseList" />
        <span class="flex-1"></span>
        @if (list(); as list) {
          @if (!isSystem()) {
            <kx-icon-button
              label="utils.options"
              [icon]="icons.settings"
              [kxProcessingAction]="showListMenu"
            />
          } @else if (list.duration) {
            <kx-icon-button
              iconClass="kx-icon-lg"
              [icon]="timeframeIcon()"
              [label]="('watchlist.popup.timeframe' | translate) + ' ' + timeframeMark()"
              [kxProcessingAction]="showTimeframeMenu"
            />
          }
          <kx-icon-button
            label="utils.search"
            [icon]="icons.search"
            [kxProcessingAction]="search"
            [kxProcessingData]="list"
          />
        }
      </div>
    </kx-header>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WatchlistToolbarComponent {
  protected readonly icons = inject(COMMON_ICONS);
  private readonly store = inject(Store);
  private readonly modals = inject(ModalService);
  private readonly dialogs = inject(WatchlistModalService);
  private readonly injector = inject(Injector);

  protected readonly list = this.store.selectSignal(selectCurrentWatchlist);
  protected readonly isSystem = this.store.selectSignal(selectIsSystemWatchlistCurrent);
  private readonly variants = this.store.selectSignal(selectCurrentSystemWatchlistVariants);
  private readonly timeframe = this.store.selectSignal(selectSystemWatchlistTimeframe);
  private readonly sort = this.store.selectSignal(selectUserWatchlistSort);
  protected readonly timeframeIcon = computed(() => timeframeIcon(this.icons, this.timeframe()));
  protected readonly timeframeMark = computed(() => timeframeMark(this.timeframe()));

  protected readonly chooseList = () => this.dialogs.showWatchlistSelection();

  protected readonly showTimeframeMenu = () =>
    this.pick(buildTimeframeMenuItems(this.icons, this.variants() ?? [])).pipe(
      tap((wlId) => this.store.dispatch(selectWatchlistId({ wlId }))),
    );

  protected readonly showListMenu = () =>
    this.pick(buildWatchlistMenuItems(this.icons, this.sort())).pipe(
      switchMap((choice) => {
        if (choice === 'edit') return this.dialogs.showWatchlistEdit();
        this.store.dispatch(sortUserWatchlist({ wlField: choice }));
        return EMPTY;
      }),
    );

  protected readonly search = (list: Watchlist) => {
    const opts = {
      defaultViewEnabled: true,
      popularViewEnabled: true,
      historyViewEnabled: true,
      actionsEnabled: isUserWatchlistType(list.type),
      removeLabel: list.name ?? '',
    };
    return using(
      () => this.markRowsOf(idOf(list)),
      () =>
        showSearchWithChart(this.injector, {
          props: { opts },
          onInstrumentSelected: (pick) => this.change(list, pick, addSelected, addWatchlistRow),
          onInstrumentRemoved: (pick) => this.change(list, pick, removeSelected, removeWatchlistRow),
        }),
    );
  };

  /** For as long as the search is open: a change may be lost, or come from another device. */
  private markRowsOf(wlId: string): Subscription {
    return this.store
      .select(selectLoadedWatchlists)
      .pipe(
        filter(Boolean),
        map((lists) => lists.get(wlId)),
        distinctUntilChanged(),
      )
      .subscribe((list) =>
        this.store.dispatch(setSelected({ items: list ? rowsOf(list).map(pickedRow) : [] })),
      );
  }

  private change(list: Watchlist, pick: InstrumentPick, mark: MarkChange, edit: RowChange): void {
    if (!hasFeed(pick)) return;
    const wlId = idOf(list);
    // a new connection is loading the lists again, or it was removed on another device
    if (idOf(this.list()) !== wlId)
      return this.store.dispatch(this.list() ? watchlistGone() : watchlistNotSaved());
    this.store.dispatch(mark({ item: pickedRow(pick) }));
    this.store.dispatch(edit({ wlId, symbolFeed: pick }));
    this.store.dispatch(applyWatchlistChanges());
  }

  private pick<Value>(items: readonly ModalListItem<Value>[]): Observable<Value> {
    return items.length ? this.modals.pick(items) : EMPTY;
  }
}
