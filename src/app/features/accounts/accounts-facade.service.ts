/*
 * Reads the client's accounts from the store and turns what he does with them into store actions,
 * routes, browser pages or dialogs. Selecting, hiding and renaming end in a dispatch, and the
 * result comes back through the selectors, not as a return value. Money actions split by session:
 * with LK2, deposit and withdrawal stay in the app, pass an identity check and may switch the
 * account first; without it they open a member area page, as a transfer does in both kinds of
 * session. Methods that wait for the store before they navigate have to allow for the client
 * having gone elsewhere meanwhile.
 */
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { type Observable, combineLatest, defer, filter, firstValueFrom, of, switchMap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { fill } from '@core/codec/record';
import { answerOf } from '@core/network/answer-of';
import { TransactionType } from '@core/rest/codes';
import { CoreStoreService, IS_LK2_SESSION } from '@core/state/core-store.service';
import { selectOnce } from '@core/state/select-once';
import { Account } from '@sdk/accounts/account';
import { BrowserService } from '@shell/browser.service';
import { MemberAreaUrlBuilderService } from '@shell/member-area/member-area-url-builder.service';
import { accountIdAfterMoves, accountOnce } from '@store/accounts/account-once';
import {
  changeAccountShowMessage,
  changeCurrentAccount,
  loadStatistics,
  updateServerAccount,
} from '@store/accounts/actions';
import {
  selectCurrentAccount,
  selectCurrentAccountId,
  selectShownAccountId,
} from '@store/accounts/selectors';
import { resetTransactions } from '@store/transactions/actions';
import { selectAccountHasTransactions } from '@store/transactions/selectors';
import { selectCurrentUser } from '@store/user/selectors';
import { selectIdentityNotVerified } from '@store/verification/selectors';
import { injectPathWatch, injectWhileAwaited } from '@ui/actions/path-watch';
import { ModalSize } from '@ui/modal/modal-options';
import { ModalService } from '@ui/modal/modal.service';
import { accountForMoney, type AccountListItem, selectAccountList, toPick } from './account-list';
import { MoneyActionType } from './account-types';
import { AccountModalService } from './dialogs/account-modal.service';

/**
 * Maps each money action that can end in the browser to the method of the URL builder that makes
 * its address. The values stay literal through `as const`, so `moneyAction` can call the method by
 * name: 'deposit' leads to `generateDepositUrl`.
 */
const memberAreaPages = {
  deposit: 'generateDepositUrl',
  withdraw: 'generateWithdrawUrl',
  transfer: 'generateTransferUrl',
} as const;

/** How screens read and change the client's accounts. */
@Injectable({ providedIn: 'root' })
export class AccountsFacadeService {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly browser = inject(BrowserService);
  private readonly urls = inject(MemberAreaUrlBuilderService);
  private readonly modals = inject(ModalService);
  private readonly accountModalService = inject(AccountModalService);
  /**
   * Called at the start of a longer task; the `aborted` flag of its result is checked after the
   * waiting.
   */
  private readonly watchPath = injectPathWatch();
  private readonly whileAwaited = injectWhileAwaited();
  private readonly ready$ = inject(CoreStoreService).onceReady$;
  /**
   * The same list as in `accounts$`, as a signal, so that it can be read at one moment without
   * subscribing. It is falsy while the list is held back.
   */
  private readonly accountList = this.store.selectSignal(selectAccountList);

  readonly isLk2$ = inject(IS_LK2_SESSION);
  readonly currentAccountId$ = this.store.select(selectCurrentAccountId);
  readonly currentAccount$ = this.store.select(selectCurrentAccount);
  /** One account without figures keeps the whole list back: whoever needs it has them asked for once. */
  readonly accounts$ = defer(() => {
    // Runs anew for each subscriber because of `defer`, and isn't awaited: the list below is
    // followed at once. An empty list is truthy and passes `filter(Boolean)`; only a missing one
    // is held back.
    void this.askForMissingFigures();
    return this.store.select(selectAccountList).pipe(filter(Boolean));
  });

  /** It is the current one once its figures have come. */
  selectAccount(accountId: number): void {
    this.store.dispatch(changeCurrentAccount({ accountId }));
  }

  /**
   * Hands over just the id and the changed field, not the whole account. The same goes for a new
   * name.
   */
  updateAccountVisibility(id: number, hidden: boolean): void {
    this.update(fill(Account, { id, hidden }));
  }

  updateAccountName(id: number, name: string): void {
    this.update(fill(Account, { id, name }));
  }

  goToAccountDetails(): Promise<boolean> {
    return this.router.navigate([AppRoutes.ACCOUNTS, AppRoutes.ACCOUNTS_NEW_SUCCESS]);
  }

  /**
   * The kind of session decides which form opens, and `from` travels along as a query parameter.
   */
  async openRealAccount(from: string = AppRoutes.ACCOUNTS): Promise<boolean> {
    const isLk2 = await firstValueFrom(this.isLk2$);
    const form = isLk2 ? AppRoutes.LK2_TRADING_PLATFORM_SELECTION : AppRoutes.ACCOUNTS_NEW_REAL;
    return this.router.navigate([AppRoutes.ACCOUNTS, form], { queryParams: { from } });
  }

  /**
   * In an LK2 session deposit and withdrawal start from the account that is shown, not from
   * `accountId`. A caller that means another account has to enter it first, as
   * `depositToNewAccount` does.
   */
  async moneyAction(accountId: number, type: MoneyActionType): Promise<void> {
    if (type === MoneyActionType.TRANSACTIONS) {
      const queryParams = { from: AppRoutes.ACCOUNTS };
      await this.router.navigate([AppRoutes.ACCOUNTS, AppRoutes.TRANSACTIONS], { queryParams });
    } else if (type !== MoneyActionType.TRANSFER && (await firstValueFrom(this.isLk2$))) {
      await this.moveMoneyInApp(type);
    } else {
      await this.browser.openAnswer(this.urls[memberAreaPages[type]](String(accountId)));
    }
  }

  /** Moves the client to this account, and tells whether he got there: one without figures can't be entered. */
  async enterAccount(accountId: number): Promise<boolean> {
    // The switch is dispatched only when another account is shown, and the outcome is then read
    // from the store, not assumed. With 7 shown and 9 wanted, 9 is selected, and the answer is
    // true only if the id that comes back is 9.
    const shownId = await firstValueFrom(this.store.select(selectShownAccountId));
    if (shownId !== accountId) this.selectAccount(accountId);
    return (await firstValueFrom(accountIdAfterMoves(this.store))) === accountId;
  }

  async depositToNewAccount(accountId: number): Promise<void> {
    // Has to be taken before the account is entered. A client who leaves during the switch would
    // otherwise be pulled to the deposit from wherever he has gone.
    const left = this.watchPath();
    if ((await this.enterAccount(accountId)) && !left.aborted) {
      await this.moneyAction(accountId, MoneyActionType.DEPOSIT);
    }
  }

  /** Gives the account that the client has picked for a deposit or withdrawal. */
  openRealAccountSelectDialog(
    accounts: readonly AccountListItem[],
    selectedAccount: number | string,
    moneyActionType: TransactionType,
  ): Observable<AccountListItem | undefined> {
    const props = { moneyActionType, accounts: accounts.map(toPick), selectedAccount };
    // The dialog opens only after subscription and once the store has given the current user; the
    // user himself isn't passed on.
    return this.store.pipe(
      selectOnce(selectCurrentUser),
      switchMap(() => this.accountModalService.showAccountListModal({ size: ModalSize.TWENTY, props })),
    );
  }

  private async askForMissingFigures(): Promise<void> {
    // The list is looked at after this wait, not before it, so figures that arrive in the meantime
    // save the request. Without a current account nothing is asked for.
    const current = await answerOf(this.store.pipe(selectOnce(selectCurrentAccount)));
    // by now a login has brought the figures too, right after the accounts
    if (current && !this.accountList()) this.store.dispatch(loadStatistics({ accountIds: [] }));
  }

  /**
   * Holds the change until `ready$` emits and then dispatches it. Callers get no result to wait
   * for.
   */
  private update(account: Account): void {
    this.ready$.subscribe(() => this.store.dispatch(updateServerAccount({ account })));
  }

  private async moveMoneyInApp(type: TransactionType): Promise<void> {
    if (await firstValueFrom(this.store.select(selectIdentityNotVerified))) {
      return this.askForVerification(type);
    }
    // one that has just been opened may not be listed yet
    const listed$ = combineLatest([this.accounts$, this.store.select(selectShownAccountId)]).pipe(
      filter(([accounts, shownId]) => accounts.some(({ id }) => id === shownId)),
    );
    // Three outcomes are possible: a pair of list and shown id, null when there is no account at
    // all, and undefined when the stream gave no answer.
    const found = await answerOf(
      accountOnce(this.store).pipe(
        switchMap((account) => (account ? listed$ : of(null))),
        this.whileAwaited(),
      ),
    );
    // Must come before the next check, since null and undefined are both falsy: no answer ends the
    // task quietly, while having no account leads to the accounts screen.
    if (found === undefined) return;
    if (!found) return void (await this.router.navigate([AppRoutes.ACCOUNTS]));
    const [accounts, shownId] = found;
    const account = accountForMoney(accounts, shownId);
    if (!account) return;
    // `accountForMoney` may choose another account than the shown one. If 7 is shown and it gives
    // 9, the app moves to 9 before the screen opens.
    if (account.id !== shownId) await this.switchForTransaction(account.id);
    const screen = type === TransactionType.Deposit ? AppRoutes.DEPOSIT : AppRoutes.WITHDRAW;
    await this.router.navigate([AppRoutes.ACCOUNTS, AppRoutes.TRANSACTIONS, screen]);
  }

  private async askForVerification(type: TransactionType): Promise<void> {
    const texts = 'lk2.register.success.verify.ident';
    const info = {
      titleText: `${texts}.header`,
      descriptionText: type === TransactionType.Deposit ? `${texts}.desc` : `${texts}.withdrawdesc`,
      buttonText: `${texts}.button`,
      backBtnText: 'utils.back',
    };
    // Only a truthy answer leads to the verification steps; otherwise the client stays where he
    // is.
    if (await answerOf(this.modals.showInfoModal({ props: { info } }))) {
      await this.router.navigate([AppRoutes.VERIFICATION_STEPS]);
    }
  }

  /**
   * Clears the transactions before the switch, so that those of the previous account aren't taken
   * for the new one's. The promise resolves only when the store has transactions for this very id,
   * and the caller opens the money screen after that.
   */
  private async switchForTransaction(accountId: number): Promise<void> {
    this.store.dispatch(resetTransactions());
    this.selectAccount(accountId);
    this.store.dispatch(changeAccountShowMessage());
    await firstValueFrom(this.store.select(selectAccountHasTransactions(accountId)).pipe(filter(Boolean)));
  }
}
