import { ErrorHandler, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { createSelector, Store } from '@ngrx/store';
import {
  distinctUntilChanged,
  exhaustMap,
  map,
  NEVER,
  type Observable,
  of,
  startWith,
  Subject,
  switchMap,
  take,
  tap,
  timer,
} from 'rxjs';
import { reportFailure } from '@core/errors/end-on-failure';
import { ConnectionStatus } from '@core/state/connection-status';
import { selectOnce } from '@core/state/select-once';
import { selectConnectionStatus } from '@core/state/selectors';
import { AccountType } from '@sdk/accounts/account';
import { changeCurrentAccount } from '@store/accounts/actions';
import { selectCurrentAccount } from '@store/accounts/selectors';
import type { IntendedOrder, OrderBlockReason } from '@store/instrument-rules/model';
import { selectOrderBlockReason } from '@store/instrument-rules/selectors';
import { selectPositions } from '@store/positions/selectors';
import { defaultModalOptions } from '@ui/modal/modal-options';
import type { NotificationModel } from '@ui/status/notification.component';
import { AccountModalService, AccountsFacadeService, MoneyActionType } from '@features/accounts';

/** What is being loaded is missing for a moment. */
const PATIENCE_MS = 1000;
/** A missing rule means that the instrument can't be traded at all, so a slow answer gets more time. */
const RULE_PATIENCE_MS = 5000;

export interface TradingBlock {
  readonly reason: OrderBlockReason;
  /** False while the reason may be no more than that the rule or the positions aren't loaded. */
  readonly isCertain: boolean;
  /** None while the client need not be told yet. */
  readonly notice?: NotificationModel;
}

const selectCircumstances = (order: IntendedOrder) =>
  createSelector(
    selectOrderBlockReason(order),
    selectCurrentAccount,
    selectPositions,
    selectConnectionStatus,
    (reason, account, positions, status) => ({
      reason,
      // on a netting account, what is held lifts a restriction
      lacksPositions: !!account?.nettingMode && !positions,
      isReady: status === ConnectionStatus.Ready,
    }),
  );

/** Tells why an order can't be placed, and offers the way out where there is one. Each screen provides its own. */
@Injectable()
export class TradingBlockService {
  private readonly store = inject(Store);
  private readonly errors = inject(ErrorHandler);
  private readonly accounts = inject(AccountsFacadeService);
  private readonly accountModals = inject(AccountModalService);
  private readonly actions = new Subject<'deposit' | 'change_account'>();

  constructor() {
    this.actions
      .pipe(
        exhaustMap((action) =>
          (action === 'deposit' ? this.openDeposit() : this.changeAccounts()).pipe(
            reportFailure(this.errors),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  blockOf(order: IntendedOrder): Observable<TradingBlock | undefined> {
    return this.store.select(selectCircumstances(order)).pipe(
      distinctUntilChanged((one, other) => JSON.stringify(one) === JSON.stringify(other)),
      switchMap(({ reason, lacksPositions, isReady }) => {
        if (!reason) return of(undefined);
        const block = { reason, isCertain: !reason.forever && !lacksPositions && isReady };
        const told = { ...block, notice: this.noticeOf(reason) };
        if (block.isCertain) return of(told);
        return (isReady ? timer(reason.forever ? RULE_PATIENCE_MS : PATIENCE_MS) : NEVER).pipe(
          map(() => told),
          startWith(block),
        );
      }),
    );
  }

  private noticeOf({ text, actionText, actionType }: OrderBlockReason): NotificationModel {
    return {
      severity: 'warn',
      text,
      actions: actionText && actionType ? [{ actionText, action: () => this.actions.next(actionType) }] : [],
    };
  }

  private openDeposit(): Observable<unknown> {
    return this.store.pipe(
      selectOnce(selectCurrentAccount),
      switchMap(({ id }) => this.accounts.moneyAction(id ?? 0, MoneyActionType.DEPOSIT)),
    );
  }

  /** Offers the real accounts, or the opening of one. */
  private changeAccounts(): Observable<unknown> {
    return this.accounts.accounts$.pipe(
      take(1),
      map((accounts) => accounts.filter(({ type }) => type === AccountType.AT_REAL_CFD)),
      switchMap((accounts) =>
        this.accountModals.firstAccountOf(
          accounts.length
            ? this.accountModals.showAccountSelectorModal({
                ...defaultModalOptions,
                props: {
                  accounts,
                  primaryText: 'orders.validations.wrong_account_to_trade_primary',
                  secondaryText: 'orders.validations.wrong_account_to_trade_secondary',
                },
              })
            : this.accountModals.showAccountCreationModal(defaultModalOptions),
        ),
      ),
      tap((accountId) => {
        if (accountId) this.store.dispatch(changeCurrentAccount({ accountId }));
      }),
    );
  }
}
