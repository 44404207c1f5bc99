/*
 * Turns the copy trading state of the store into signals for reading, and the wishes of the
 * screens into actions. The loads of the rating take the current account at the moment of the call
 * and do nothing without one. Filters change by upserting or deleting entries, while the period is
 * an entry that is only replaced. Marking a favorite is the one change here that asks the server
 * first and touches the store after the answer.
 */
import { Injectable, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { failureText } from '@core/errors/command-error';
import { LOGGER } from '@core/tokens';
import { ArrangementService } from '@sdk/arrangement/arrangement-service';
import { injectCommands } from '@sdk/inject-commands';
import { selectCurrentAccountId } from '@store/accounts/selectors';
import * as Copy from '@store/copy/actions';
import { ALL_RATING_PERIOD, FilterValueType, type RatingFilterEntry, periodEntry } from '@store/copy/model';
import {
  selectCopyError,
  selectCopyFilterConfig,
  selectCopyTrader,
  selectRatingFavoritesOnly,
  selectRatingFilter,
  selectRatingSort,
} from '@store/copy/selectors';

/** What the screens of copy trading read from the store, and what takes more than one action to change. */
@Injectable({ providedIn: 'root' })
export class CopyStoreService {
  private readonly store = inject(Store);
  private readonly arrangement = injectCommands(ArrangementService);
  private readonly logger = inject(LOGGER);

  readonly currentAccountId = this.store.selectSignal(selectCurrentAccountId);
  readonly error = this.store.selectSignal(selectCopyError);
  readonly filterConfig = this.store.selectSignal(selectCopyFilterConfig);
  readonly ratingFilter = this.store.selectSignal(selectRatingFilter);
  readonly ratingSort = this.store.selectSignal(selectRatingSort);
  readonly ratingFavorites = this.store.selectSignal(selectRatingFavoritesOnly);
  readonly copyTraderInfo = this.store.selectSignal(selectCopyTrader);

  periodName(key: string | null | undefined): string {
    // Gives an empty text while the filter config is not there yet, and also for a key that the
    // config doesn't hold.
    return this.filterConfig()?.periods.get(key ?? '')?.name ?? '';
  }

  reloadRating(): void {
    const accountId = this.currentAccountId();
    // Without an account nothing is dispatched, so a screen may call this before the accounts are
    // there.
    if (accountId) this.store.dispatch(Copy.loadRating({ accountId }));
  }

  /** After a change, unless the client has gone on to another account by then. */
  reloadStrategy(accountId: number): void {
    if (accountId === this.currentAccountId()) this.store.dispatch(Copy.loadStrategy({ accountId }));
  }

  showFavoritesRating(favoritesOnly: boolean): void {
    const accountId = this.currentAccountId();
    if (accountId) this.store.dispatch(Copy.loadFavoritesRating({ accountId, favoritesOnly }));
  }

  updateSorting(sort: 1 | -1): void {
    this.store.dispatch(Copy.updateRatingSorting({ sort }));
  }

  updateFilters(filters: readonly RatingFilterEntry[]): void {
    this.store.dispatch(Copy.updateRatingFiltering({ action: 'upsert', filters }));
  }

  removeFilters(filters: readonly { id: string }[]): void {
    this.store.dispatch(Copy.updateRatingFiltering({ action: 'delete', filters }));
  }

  /** A period is never removed: it gives way to all periods. */
  removeFilter(entry: RatingFilterEntry): void {
    if (entry.type === FilterValueType.DATE) this.choosePeriod(ALL_RATING_PERIOD);
    else this.removeFilters([entry]);
  }

  removeAllFilters(): void {
    this.store.dispatch(Copy.clearRatingFiltering());
    // Comes after the clearing, so that the clearing can't take the entry for all periods away
    // again.
    this.choosePeriod(ALL_RATING_PERIOD);
  }

  choosePeriod(period: string): void {
    // The entry is built with the filter config as it is at this moment, which may still be
    // undefined.
    this.updateFilters([periodEntry(period, this.filterConfig())]);
  }

  favTheTrader(traderId: number, accountId: number, isFavorite: boolean): void {
    this.arrangement.arrangementCopyTradeSetFavorite({ accountId, traderId, isFavorite }).subscribe({
      next: () => {
        // by now the page may show another trader or account, or the answer to an earlier tap
        const { traderInfo: trader, investorInfo: investor } = this.copyTraderInfo() ?? {};
        // With no trader loaded both sides are undefined, which equals no id, so the answer is
        // dropped.
        const isStillShown = trader?.traderId === traderId && investor?.accountId === accountId;
        // The action carries no value, so it may go out only while the shown flag differs from the
        // wanted one. If true was asked for twice, the first answer turns false into true and the
        // second finds nothing left to change.
        if (isStillShown && trader.isFavorite !== isFavorite) this.store.dispatch(Copy.toggleTraderFav());
      },
      // Nothing was changed ahead of the answer, so a failure leaves nothing to take back.
      error: (error: unknown) => this.logger.error(`Favorite Flag Set Error: ${failureText(error)}`),
    });
  }
}
