import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { EMPTY, catchError, firstValueFrom } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { answerOf } from '@core/network/answer-of';
import { pathOf } from '@core/path-of';
import { CopyTradeStatus } from '@sdk/trading/enums';
import { selectShownAccountId } from '@store/accounts/selectors';
import { loadTraderDetails } from '@store/copy/actions';
import type { TraderInvestorInfo } from '@store/copy/model';
import type { SendOnce } from '@ui/actions/send-once';
import { ApplicableAccountsService } from '../applicable-accounts.service';
import { CopyActionService } from '../copy-action.service';
import { CopyModalService } from '../copy-modal.service';
import { CopyStoreService } from '../copy-store.service';
import { type SubscribeFormData, settingsOf } from './subscription';

const { Unset } = CopyTradeStatus;

/**
 * What the buttons of a trader's card set off. A reload builds the card anew, so the flows live here and not in it.
 * Each ends with the trader's details loaded again if anything has changed.
 */
@Injectable({ providedIn: 'root' })
export class SubscriptionFlows {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly actionService = inject(CopyActionService);
  private readonly copyModalService = inject(CopyModalService);
  private readonly applicableAccounts = inject(ApplicableAccountsService);
  private readonly shown = inject(CopyStoreService).copyTraderInfo;
  private readonly currentAccountId = this.store.selectSignal(selectShownAccountId);

  subscribe(traderId: number, { accountId }: Pick<TraderInvestorInfo, 'accountId'>): Promise<void> {
    return this.openForm({ state: 'new', traderId, investorId: accountId, scope: false });
  }

  async changeAccountAndSubscribe(traderId: number, { minEquityUsd }: TraderInvestorInfo): Promise<void> {
    const accounts = await firstValueFrom(
      this.applicableAccounts.getSubscriptionApplicableAccounts(traderId),
    );
    const accountId = await firstValueFrom(
      accounts.length ? this.actionService.changeAccounts(accounts) : this.actionService.createNewAccount(),
    );
    if (!accountId) return;
    this.actionService.changeAccount(accountId);
    this.reload(traderId, accountId);
    const chosen = accounts.find(({ id }) => id === accountId);
    if (!chosen || chosen.equity.value < (minEquityUsd?.value ?? 0)) return;
    const subscriptions = await this.subscriptionsOf(traderId, accountId);
    // the form for a new one would replace the settings of an account that follows already, or may follow
    if (subscriptions && (subscriptions[0]?.status ?? Unset) === Unset)
      await this.subscribe(traderId, { accountId });
  }

  async edit(traderId: number, { accountId }: TraderInvestorInfo): Promise<void> {
    const subscription = (await this.subscriptionsOf(traderId, accountId))?.[0];
    await this.openForm({ state: 'edit', traderId, investorId: accountId, ...settingsOf(subscription) });
  }

  async pause(traderId: number, { accountId }: TraderInvestorInfo): Promise<void> {
    if (await firstValueFrom(this.copyModalService.showPauseModal(traderId, accountId)))
      this.renew(traderId, accountId);
  }

  /** Has no dialog to show its failure in, and so gives it back, ready to show, if the button still stands. */
  async unpause(
    traderId: number,
    { accountId }: TraderInvestorInfo,
    sendOnce: SendOnce,
  ): Promise<string | undefined> {
    const outcome = await sendOnce({
      name: 'tandix.subscribe.unpause',
      request: this.actionService.unpauseSubscription(traderId, accountId),
      done: 'tandix.request.done',
      onDone: () => this.renew(traderId, accountId),
    });
    return outcome && outcome.state !== 'done' ? outcome.text : undefined;
  }

  async unsubscribe(traderId: number, { accountId }: TraderInvestorInfo): Promise<void> {
    const hasEnded = await firstValueFrom(this.copyModalService.showUnsubscriptionModal(traderId, accountId));
    if (!hasEnded || !this.isStillAt(traderId, accountId)) return;
    await this.actionService.navigate([
      AppRoutes.COPY,
      AppRoutes.COPY_OVERVIEW,
      AppRoutes.COPY_SUBSCRIPTIONS,
    ]);
  }

  deposit(_traderId: number, { accountId }: TraderInvestorInfo): Promise<void> {
    return this.actionService.openDeposit(accountId);
  }

  reload(traderId: number, accountId: number): void {
    if (this.isShown(traderId)) this.store.dispatch(loadTraderDetails({ traderId, accountId }));
  }

  /** Nothing when it can't be had. */
  private subscriptionsOf(traderId: number, accountId: number) {
    return answerOf(
      this.actionService.getSubscriptionDetails(traderId, accountId).pipe(catchError(() => EMPTY)),
    );
  }

  private async openForm(data: SubscribeFormData): Promise<void> {
    if (!this.isShown(data.traderId)) return;
    if (await firstValueFrom(this.actionService.openSubscriptionOptions(data)))
      this.renew(data.traderId, data.investorId);
  }

  private renew(traderId: number, accountId: number): void {
    if (this.isStillAt(traderId, accountId)) this.reload(traderId, accountId);
  }

  /** When an answer comes late, the client may look at the trader with another account. */
  private isStillAt(traderId: number, accountId: number): boolean {
    const shownAccountId = this.shown()?.investorInfo.accountId ?? this.currentAccountId();
    return this.isShown(traderId) && shownAccountId === accountId;
  }

  /** When an answer comes late, the client may have gone on to another trader. */
  private isShown(traderId: number): boolean {
    return pathOf(this.router.url) === `/${AppRoutes.COPY_TRADER}/${traderId}`;
  }
}
