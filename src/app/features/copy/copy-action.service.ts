/*
 * Gathers the requests, dialogs, store actions and page changes behind copy trading. Requests that
 * save go straight to the trading commands, while those that read pass through ask, which holds
 * them until the core store is ready. The two option dialogs are opened with the current user's id
 * and agreement added to the caller's data. The methods that dispatch or navigate act as soon as
 * they are called.
 */
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { type Observable, defer, map, switchMap } from 'rxjs';
import { fromHexString } from '@core/codec/instance-ids';
import { fill } from '@core/codec/record';
import { CoreStoreService } from '@core/state/core-store.service';
import {
  type AccountListItem,
  AccountModalService,
  type AccountPreset,
  AccountsFacadeService,
  MoneyActionType,
  PositionAccountingModel,
} from '@features/accounts';
import { injectCommands } from '@sdk/inject-commands';
import { CopyTradeOfferListRequest, CopyTradeSubscription } from '@sdk/trading/copy-trade';
import { CopyTradeOfferStatus, CopyTradeStatus } from '@sdk/trading/enums';
import { TradingService } from '@sdk/trading/trading-service';
import { User } from '@sdk/users/user';
import { BrowserService } from '@shell/browser.service';
import { MemberAreaUrlBuilderService } from '@shell/member-area/member-area-url-builder.service';
import { changeCurrentAccount } from '@store/accounts/actions';
import { modifyUser } from '@store/user/actions';
import { selectCurrentUser } from '@store/user/selectors';
import { defaultModalOptions } from '@ui/modal/modal-options';
import { CopyModalService } from './copy-modal.service';
import type { SubscribeFormData } from './following/subscription';
import { type OfferFormData, createTradeAccountSetReq, createTradeOfferReq } from './offers/offer';

/** Only a hedging account can copy or be copied. */
const newAccountPreset: AccountPreset = {
  positionAccountingModel: PositionAccountingModel.Hedging,
  positionAccountingModelDisabled: true,
  accountTypeDisabled: true,
};

/**
 * What the screens of copy trading do. Nothing happens until a stream is subscribed, and a request that the line took
 * along ends without a value. Failures are the caller's to show.
 */
@Injectable({ providedIn: 'root' })
export class CopyActionService {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly trading = injectCommands(TradingService);
  private readonly copyModalService = inject(CopyModalService);
  private readonly accounts = inject(AccountsFacadeService);
  private readonly accountModals = inject(AccountModalService);
  private readonly memberArea = inject(MemberAreaUrlBuilderService);
  private readonly browser = inject(BrowserService);
  private readonly ready$ = inject(CoreStoreService).onceReady$;
  /**
   * Built from the store field, so it must stay below it: class fields are set in the order in
   * which they are written.
   */
  private readonly user = this.store.selectSignal(selectCurrentUser);

  createSubscription(request: CopyTradeSubscription) {
    return this.trading.tradingSetCopyTradeSubscription(request);
  }

  /**
   * Names only the pair of accounts and the new status, then takes the same path as a new
   * subscription.
   */
  unpauseSubscription(trader: number, investor: number) {
    return this.createSubscription(
      fill(CopyTradeSubscription, { trader, investor, status: CopyTradeStatus.Active }),
    );
  }

  saveTraderOffer(data: OfferFormData) {
    return this.trading.tradingSetCopyTradeOffer(createTradeOfferReq(data));
  }

  /**
   * Deleting is a save with the status Canceled. Only the three fields that identify the offer are
   * passed on; anything else in the form data is left out on purpose of the destructuring, so
   * edits made there are not saved along with it.
   */
  deleteTraderOffer({ id, alreadyExists, traderId }: OfferFormData) {
    return this.saveTraderOffer({ id, alreadyExists, traderId, status: CopyTradeOfferStatus.Canceled });
  }

  saveTraderAccount(data: OfferFormData) {
    return this.trading.tradingCopyTradeSetAccount(createTradeAccountSetReq(data));
  }

  /**
   * Takes several accounts in one request. The answer may hold offers of any status, so callers
   * that care about it must filter, as getActiveOffersDetails does.
   */
  getTradingOffers(accounts: number[]) {
    // only a record gets by without the page information
    return this.ask(this.trading.tradingGetCopyTradeOfferList(fill(CopyTradeOfferListRequest, { accounts })));
  }

  /**
   * Of three offers that are active, canceled and planned, the first and the third remain. An
   * answer without a list gives undefined, not an empty list, so callers have to allow for both.
   */
  getActiveOffersDetails(accountId: number) {
    const { Active, Planned } = CopyTradeOfferStatus;
    return this.getTradingOffers([accountId]).pipe(
      map(({ offers }) => offers?.filter(({ status }) => status === Active || status === Planned)),
    );
  }

  getTraderClientDetails(accountId: number) {
    return this.ask(this.trading.tradingCopyTradeGetClient({ accountId }));
  }

  getTraderAccountDetails(accountId: number) {
    return this.ask(this.trading.tradingCopyTradeGetAccount({ accountId }));
  }

  getSubscriptionDetails(trader: number, investor: number) {
    return this.ask(this.trading.tradingGetCopyTradeSubscriptions({ trader, investor }));
  }

  /**
   * The ids in the answer are account numbers; ApplicableAccountsService keeps only those of its
   * candidates that are among them.
   */
  getInvestorAccountsForSubscription(traderId: number) {
    return this.ask(this.trading.tradingCopyTradeGetPotentialInvestors({ traderId }));
  }

  /**
   * Deferred so that the user is read when the dialog is opened, not when the stream is made. The
   * agreement is spread last and so replaces any userId or copyTradeAgreed in the given data.
   */
  openSubscriptionOptions(data: SubscribeFormData) {
    return defer(() => this.copyModalService.showSubscriptionModal({ ...data, ...this.agreement() }));
  }

  openOfferOptions(data: OfferFormData) {
    return defer(() => this.copyModalService.showOfferModal({ ...data, ...this.agreement() }));
  }

  /** Gives the new account's number, or nothing. */
  createNewAccount(): Observable<number | undefined> {
    // The form starts from the hedging preset with its accounting model and account type locked,
    // so the client can't end up with an account that is of no use here.
    return this.accountModals.firstAccountOf(
      this.accountModals.showAccountCreationModal({
        ...defaultModalOptions,
        props: { formData: newAccountPreset },
      }),
    );
  }

  /** Gives the number of the account that was picked or opened, or nothing. */
  changeAccounts(
    accounts: readonly AccountListItem[] = [],
    primaryText = 'tandix.validations.change-acc-modal-primary',
    secondaryText = 'tandix.validations.change-acc-modal-secondary',
  ): Observable<number | undefined> {
    // The same preset goes along for the case that the client opens a new account instead of
    // picking one. Without a list the selector gets an empty one.
    const props = { accounts, primaryText, secondaryText, newAccountModel: newAccountPreset };
    return this.accountModals.firstAccountOf(
      this.accountModals.showAccountSelectorModal({ ...defaultModalOptions, props }),
    );
  }

  /**
   * Dispatches at once and returns nothing; there is no stream to subscribe to.
   */
  changeAccount(accountId: number): void {
    this.store.dispatch(changeCurrentAccount({ accountId }));
  }

  /**
   * This and the next two are arrow fields, so they keep their `this` when they are handed over as
   * plain callbacks.
   */
  openDeposit = (accountId: number) => this.accounts.moneyAction(accountId, MoneyActionType.DEPOSIT);
  openTransfer = (accountId: number) =>
    this.browser.openAnswer(this.memberArea.generateTransferUrl(String(accountId)));
  openPersonalInfo = () => this.browser.openAnswer(this.memberArea.generatePersonalInfoUrl());

  navigate(commands: readonly string[]): Promise<boolean> {
    return this.router.navigate(commands);
  }

  /**
   * Takes the id as the hex text that agreement gives to the dialogs and turns it back into the
   * binary form of the user record. Only the id and the flag are set here.
   */
  updateUserTradeAgreement(userId: string, copyTradeAgreed: boolean): void {
    this.store.dispatch(modifyUser({ user: fill(User, { id: fromHexString(userId), copyTradeAgreed }) }));
  }

  /**
   * Without a user the id is undefined and the agreement counts as not given. It reads the signal
   * at the time of the call, so each opening sees the latest state.
   */
  private agreement() {
    const user = this.user();
    return { userId: user?.id?.toHexString(), copyTradeAgreed: !!user?.copyTradeAgreed };
  }

  /**
   * The request is built by the caller but subscribed to only when ready$ emits, so nothing is
   * sent before that. This relies on the commands being cold, as the class comment promises.
   */
  private ask<Answer>(request: Observable<Answer>): Observable<Answer> {
    return this.ready$.pipe(switchMap(() => request));
  }
}
