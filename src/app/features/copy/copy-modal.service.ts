/*
 * Opens the dialogs of copy trading and gives back what came of them. Dialogs that save get an
 * onSend callback, through which they hand over their result when they send; once the opener
 * reports the end, that result is passed on in place of the dialog's own. The account picker needs
 * no such detour, since the value it closes with is the answer.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, defer, switchMap } from 'rxjs';
import type { AccountListItem } from '@features/accounts';
import type { CopyTradeSubscription } from '@sdk/trading/copy-trade';
import { ModalOpener, type ModalRequest } from '@ui/modal/modal-opener';
import { slidingPage } from '@ui/modal/modal-options';
import type { Saved } from './dialog/saving';
import type { StopKind } from './following/stop-following.component';
import type { SubscribeFormData } from './following/subscription';
import type { OfferFormData, OfferPart, OfferResult } from './offers/offer';

/**
 * Each entry is a function, so the code of a dialog is fetched only when it is opened and stays
 * out of the bundle that loads first.
 */
const dialogs = {
  subscribe: () => import('./following/subscribe.component').then((file) => file.SubscribeComponent),
  stop: () => import('./following/stop-following.component').then((file) => file.StopFollowingComponent),
  offer: () => import('./offers/offer-wizard.component').then((file) => file.OfferWizardComponent),
  edit: () => import('./offers/offer-edit.component').then((file) => file.OfferEditComponent),
  filter: () => import('./rating/rating-filter.component').then((file) => file.RatingFilterComponent),
  accounts: () =>
    import('./offers/commission-account-selector.component').then(
      (file) => file.CommissionAccountSelectorComponent,
    ),
};

/** The dialogs of copy trading. Each answers once: with what it saved, or with nothing. */
@Injectable({ providedIn: 'root' })
export class CopyModalService {
  private readonly opener = inject(ModalOpener);

  showSubscriptionModal(subscribeFormData: SubscribeFormData) {
    return this.saving<CopyTradeSubscription>(dialogs.subscribe, { subscribeFormData }, 'closed');
  }

  /**
   * The trader comes first and the investor second. Both are plain numbers, so the compiler won't
   * notice a swapped pair.
   */
  showPauseModal = (traderId: number, investorId: number) => this.stop('pause', traderId, investorId);
  showUnsubscriptionModal = (traderId: number, investorId: number) =>
    this.stop('unsubscribe', traderId, investorId);

  showOfferModal(offerFormData: OfferFormData) {
    return this.saving<OfferResult>(dialogs.offer, { offerFormData }, 'closing');
  }

  showTraderOfferEditModal(part: OfferPart, offerFormData: OfferFormData) {
    return this.saving<OfferResult>(dialogs.edit, { part, offerFormData }, 'closing');
  }

  /**
   * Goes to the opener directly with classes of its own, without the sliding page that the other
   * dialogs share.
   */
  showCommissionAccountsModal(accounts: readonly AccountListItem[]) {
    return this.opener.open<AccountListItem>({
      load: dialogs.accounts,
      props: { accounts },
      classes: ['kx-modal', 'accounts-list-bottom'],
      resultWhen: 'closing',
    });
  }

  /** Answers once it is gone: a bound that was being typed counts when its field loses the focus. */
  showRatingFilter = () => this.fullScreen<never>(dialogs.filter, {}, 'closed');

  /**
   * Pausing and unsubscribing share one component; the kind tells it which of the two to do.
   */
  private stop(kind: StopKind, traderId: number, investorId: number) {
    return this.saving<CopyTradeSubscription>(dialogs.stop, { kind, traderId, investorId }, 'closed');
  }

  /** However the client leaves: what is sent by then counts, and so its answer is waited for. */
  private saving<Result>(
    load: ModalRequest['load'],
    props: ModalRequest['props'],
    resultWhen: ModalRequest['resultWhen'],
  ): Observable<Result | undefined> {
    // Gives each subscription a result of its own. Without it a second opening of the same stream
    // could answer with what the first one had saved.
    return defer(() => {
      let result: Saved<Result> | undefined;
      // Called again, it replaces the earlier result, so the last one sent counts. If it is never
      // called, the answer is undefined.
      const onSend = (saved: Saved<Result>) => (result = saved);
      // The callback is added after the props, so none of them can displace it. The result is read
      // only when the opener emits, and the async function makes the stream wait for it if it is
      // still a pending promise.
      return this.fullScreen(load, { ...props, onSend }, resultWhen).pipe(switchMap(async () => result));
    });
  }

  private fullScreen<Result>(
    load: ModalRequest['load'],
    props: ModalRequest['props'],
    resultWhen: ModalRequest['resultWhen'],
  ): Observable<Result | undefined> {
    // The shared options come first, so the values given here win over them.
    return this.opener.open({ ...slidingPage, load, props, resultWhen });
  }
}
