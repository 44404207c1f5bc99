/*
 * Lists the history of the chosen period and loads it page by page. Period, sorting and account
 * together produce a request, which is kept and dispatched for the first page; further pages and
 * retries reuse it. The rows come back through store selectors, not from the dispatch. One failure
 * flag serves two places: the whole list gives way to an error when the first load fails, while
 * the paged rows are told of it when a later page does.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { combineLatest, filter } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { getPeriodStartTime } from '@core/period-kind';
import { ANALYTICS } from '@core/tokens';
import { selectCurrentAccountId } from '@store/accounts/selectors';
import { type HistoryRequest, loadHistory, loadMoreHistory } from '@store/history/actions';
import type { HistoryItem } from '@store/history/history-item';
import { type HistoryPeriod, HistorySortKind, isComplete } from '@store/history/model';
import * as History from '@store/history/selectors';
import { resetSorting, setupHistorySorting } from '@store/sorting/actions';
import { selectSortingCurrent } from '@store/sorting/selectors';
import { ListStateComponent } from '@ui/lists/list-state.component';
import { offerSorting } from '@ui/lists/offer-sorting';
import { retrying } from '@ui/status/error.component';
import { VirtualRowDirective } from '@ui/virtual-rows/virtual-rows.component';
import { activateInstrumentOf } from '../../common/activate-instrument';
import { againAtReady } from '../again-at-ready';
import { HistoryItemComponent } from './history-item.component';
import { PagedRowsComponent } from './paged-rows.component';

/**
 * Pairs of sort kind and label key. The const assertion keeps them as exact tuples rather than
 * arrays of mixed values.
 */
const sortFields = [
  [HistorySortKind.TIME, 'sorting.fields.time'],
  [HistorySortKind.MONEY, 'positions.dialog.netProfit'],
  [HistorySortKind.INSTRUMENT, 'sorting.fields.instrument'],
] as const;

/**
 * A chosen range goes before the period type, and each bound falls back by itself. A range from
 * 100 to 200 gives exactly those; without a range, the start is computed from the period type and
 * the end is null. A bound of 0 is kept, as only null and undefined fall back.
 */
const buildHistoryFilter = ({ periodType, range }: HistoryPeriod): HistoryRequest['req'] => ({
  fromCloseTime: range?.from ?? getPeriodStartTime(periodType),
  toCloseTime: range?.to ?? null,
});

/** Closed trades, transfers and payments of the chosen period. */
@Component({
  selector: 'kx-history-list',
  imports: [HistoryItemComponent, ListStateComponent, PagedRowsComponent, VirtualRowDirective],
  template: `
    <kx-list-state
      emptySecondaryText="history.period.empty.subheader"
      emptyText="history.empty.header"
      [error]="error()"
      [errorModel]="retry"
      [rows]="items()"
    >
      <ng-template>
        @let rows = items() ?? [];
        <kx-paged-rows
          [hasFailed]="hasFailed()"
          [isComplete]="isComplete()"
          [items]="rows"
          [key]="id"
          (more)="fetchMore()"
        >
          <ng-template [kxVirtualRow]="rows" let-item>
            @if (item.isTrade()) {
              <button
                type="button"
                class="block w-full border-b border-line bg-surface -outline-offset-2 hover:bg-ground active:bg-pressed"
                (click)="onItemClick(item)"
              >
                <kx-history-item [trade]="item" />
              </button>
            } @else {
              <kx-history-item class="border-b border-line bg-surface" [trade]="item" />
            }
          </ng-template>
        </kx-paged-rows>
      </ng-template>
    </kx-list-state>
  `,
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HistoryListComponent {
  private readonly router = inject(Router);
  private readonly store = inject(Store);
  private readonly bottomed = this.store.selectSignal(History.selectHistoryBottomed);
  /** What the first page was asked with. */
  private request?: HistoryRequest;

  protected readonly items = this.store.selectSignal(History.selectHistoryItems);
  protected readonly hasFailed = this.store.selectSignal(History.selectHistoryError);
  /**
   * Serves here only to tell, along with the items, whether a first load has succeeded.
   */
  private readonly sum = this.store.selectSignal(History.selectTradesSum);
  /** A later page that is refused leaves the rows where they are. */
  protected readonly error = computed(() => this.hasFailed() && !(this.items() && this.sum()));
  /**
   * Asks for the first page again, with the request last kept.
   */
  protected readonly retry = retrying(() => this.load());
  /**
   * The call inside is to the imported function, not to this field of the same name.
   */
  protected readonly isComplete = computed(() => isComplete(this.bottomed()));
  /**
   * The key by which the paged rows tell items apart. An arrow function, as it is handed over
   * uncalled in the template.
   */
  protected readonly id = ({ trackId }: HistoryItem) => trackId;

  constructor() {
    void inject(ANALYTICS).logScreenView('History List');
    // Clears what another list may have left in the shared sorting before this one offers its own
    // fields.
    this.store.dispatch(resetSorting());
    offerSorting(sortFields, History.selectHistorySorting, setupHistorySorting);
    // Nothing is requested until there is a period, a sorting and an account id other than 0. From
    // then on a change in any of them loads the first page anew, and so does a connection that
    // becomes ready again.
    combineLatest([
      this.store.select(History.selectHistoryPeriod),
      this.store.select(selectSortingCurrent).pipe(filter(Boolean)),
      // a client who has just moved to another account may be here before its figures are
      this.store.select(selectCurrentAccountId).pipe(filter(Boolean)),
    ])
      .pipe(againAtReady(this.store), takeUntilDestroyed())
      .subscribe(([period, sortBy]) => {
        // The account isn't part of the request; its change only triggers the reload. Building the
        // filter here, on each emission, also computes the period's start afresh after a
        // reconnection.
        this.request = { req: buildHistoryFilter(period), sortBy };
        this.load();
      });
  }

  private load(): void {
    // Does nothing before the first request exists, for instance while the account is still
    // unknown.
    if (this.request) this.store.dispatch(loadHistory(this.request));
  }

  protected fetchMore(): void {
    // Uses the very request of the first page, so that the next rows continue the same period and
    // order. Rebuilding it here could move the period's start between pages.
    if (this.request) this.store.dispatch(loadMoreHistory(this.request));
  }

  protected onItemClick(trade: HistoryItem): void {
    // Makes the trade's instrument the active one before its dialog opens. The template offers
    // this click for trades only; other entries are drawn without a button.
    this.store.dispatch(activateInstrumentOf(trade));
    void this.router.navigate([`/${AppRoutes.HISTORY_DIALOG}`, trade.id]);
  }
}
