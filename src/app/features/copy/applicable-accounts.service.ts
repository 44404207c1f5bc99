/*
 * Works out which real CFD accounts of the client fit for following a trader or for making an
 * offer. The selector joins the list items with the two copy flags of the stored accounts. Both
 * public methods then pass a local test and a question for the server to narrowed, which takes one
 * snapshot of the accounts, filters it and lets the answer cut it down further.
 */
import { Injectable, InjectionToken, inject } from '@angular/core';
import { Store, createSelector } from '@ngrx/store';
import { type Observable, defaultIfEmpty, filter, map, of, switchMap, take } from 'rxjs';
import { logFailure } from '@core/errors/end-on-failure';
import { LOGGER } from '@core/tokens';
import { type AccountListItem, AccountsFacadeService, selectAccountList, toPick } from '@features/accounts';
import { AccountType } from '@sdk/accounts/account';
import { selectAccounts } from '@store/accounts/selectors';
import { CopyActionService } from './copy-action.service';

export interface ApplicableAccount extends AccountListItem {
  /**
   * This flag and the next are false when the account is not found among the stored ones, so such
   * an account is never a candidate.
   */
  canCreateOffer: boolean;
  canSubscribe: boolean;
}

/** The accounts that an alert offers to switch to: its host knows for what. */
export const APPLICABLE_ACCOUNTS = new InjectionToken<{
  getApplicableAccounts(traderId: number): Observable<readonly ApplicableAccount[]>;
}>('copy_get-applicable-accounts_token');

/** Hidden and netting ones too; none until all accounts have their figures. */
export const selectRealAccounts = createSelector(selectAccountList, selectAccounts, (items, accounts) =>
  items
    ?.filter(({ type }) => type === AccountType.AT_REAL_CFD)
    .map((item): ApplicableAccount => ({
      ...toPick(item),
      canCreateOffer: !!accounts.get(item.id)?.canProvideCopyTradeSignal,
      canSubscribe: !!accounts.get(item.id)?.canReceiveCopyTradeSignal,
    })),
);

/** Which of the client's accounts may follow or offer. Where the server doesn't answer, the app's own rules decide. */
@Injectable({ providedIn: 'root' })
export class ApplicableAccountsService {
  private readonly store = inject(Store);
  private readonly accounts = inject(AccountsFacadeService);
  private readonly actionService = inject(CopyActionService);
  private readonly logger = inject(LOGGER);

  /**
   * A trader's account can't follow itself, so it is left out before the server is asked. Of the
   * candidates 5, 7 and 9, an answer with the ids 7 and 12 leaves only 7. An answer without ids
   * leaves none: an empty list is a value too, so the fallback to the candidates doesn't apply.
   */
  getSubscriptionApplicableAccounts(traderId: number): Observable<ApplicableAccount[]> {
    return this.narrowed(
      ({ id, canSubscribe }) => canSubscribe && id !== traderId,
      (candidates) =>
        this.actionService
          .getInvestorAccountsForSubscription(traderId)
          .pipe(map(({ ids }) => candidates.filter(({ id }) => ids?.includes(id)))),
    );
  }

  /**
   * Drops the accounts for which the server lists an offer, whatever its status: of 5 and 7, an
   * offer on 7 leaves 5. An answer without offers keeps all candidates. Without candidates no
   * request is made.
   */
  getOfferApplicableAccounts(accountId?: number): Observable<ApplicableAccount[]> {
    return this.narrowed(
      ({ id, canCreateOffer }) => canCreateOffer && id !== accountId,
      (candidates) =>
        candidates.length
          ? this.actionService
              .getTradingOffers(candidates.map(({ id }) => id))
              .pipe(
                map(({ offers }) =>
                  candidates.filter(({ id }) => !offers?.some((offer) => offer.accountId === id)),
                ),
              )
          : of([]),
    );
  }

  private narrowed(
    fits: (account: ApplicableAccount) => boolean,
    askServer: (candidates: ApplicableAccount[]) => Observable<ApplicableAccount[]>,
  ): Observable<ApplicableAccount[]> {
    // The filter waits while the selector gives undefined, but lets an empty list through. After
    // take(1) later changes of the accounts neither ask the server again nor change the result.
    // The candidates stand in when the answer ends without a value.
    return this.accounts.accounts$.pipe(
      switchMap(() => this.store.select(selectRealAccounts)),
      filter(Boolean),
      take(1),
      map((accounts) => accounts.filter((account) => !account.hidden && !account.netting && fits(account))),
      switchMap((candidates) =>
        askServer(candidates).pipe(logFailure(this.logger), defaultIfEmpty(candidates)),
      ),
    );
  }
}
