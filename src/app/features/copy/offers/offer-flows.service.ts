/*
 * Gathers the starting data for the dialogs that create an offer or change a part of it. The flows
 * wait for the store or the server, build a partial offer whose flags tell the form which fields
 * to show and check, and open the modal. Its answer is unwrapped to an account id, and closing
 * without one gives undefined. The picture lookup is shared with the wizard, which needs it again
 * when the account changes.
 */
import { Injectable, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { filter, firstValueFrom } from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { LOGGER } from '@core/tokens';
import { AccountType } from '@sdk/accounts/account';
import { CopyTradeOfferStatus } from '@sdk/trading/enums';
import { selectAccounts, selectSettledAccount } from '@store/accounts/selectors';
import type { TraderInfo } from '@store/copy/model';
import { CopyActionService } from '../copy-action.service';
import { CopyModalService } from '../copy-modal.service';
import { type OfferFormData, type OfferPart, canProvideSignals, noCommission, offerToEdit } from './offer';

/**
 * Fetches what an offer's dialog begins with, and opens it. Each flow gives the trader's account when something was
 * saved. An edit whose data can't be fetched is rejected, and opens nothing.
 */
@Injectable({ providedIn: 'root' })
export class OfferFlows {
  private readonly store = inject(Store);
  private readonly actionService = inject(CopyActionService);
  private readonly copyModalService = inject(CopyModalService);
  private readonly logger = inject(LOGGER);
  private readonly accounts = this.store.selectSignal(selectAccounts);

  async create(): Promise<number | undefined> {
    // Until the store gives a settled account, the promise stays pending and no dialog opens.
    const account = await firstValueFrom(this.store.select(selectSettledAccount).pipe(filter(Boolean)));
    const isReal = account.type === AccountType.AT_REAL_CFD;
    const picture = isReal ? await this.pictureOf(account.id!) : undefined;
    // The status is left out only when the picture request has failed. An account that is not real
    // has no picture at all, and undefined !== false holds, so it gets Active; a failed request
    // gives userpicVisible: false, and the spread adds nothing.
    const offer: OfferFormData = {
      ...noCommission,
      ...picture,
      traderId: account.id,
      canProvideSignals: canProvideSignals(account),
      ...(picture?.userpicVisible !== false && { status: CopyTradeOfferStatus.Active }),
    };
    return (await firstValueFrom(this.actionService.openOfferOptions(offer)))?.result ?? undefined;
  }

  async editDetails({ traderId, userpicUrl, userHash }: TraderInfo): Promise<number | undefined> {
    const { strategy, strategyDesc } = await firstValueFrom(
      this.actionService.getTraderAccountDetails(traderId),
    );
    // The picture comes from the TraderInfo passed in, so it needs no request of its own.
    return this.edit('details', {
      traderId,
      strategyName: strategy,
      strategyDesc,
      userpicVisible: true,
      userpicUrl,
      userHash,
    });
  }

  async editPrimaryConditions(traderId: number): Promise<number | undefined> {
    const offers = await firstValueFrom(this.actionService.getActiveOffersDetails(traderId));
    return this.edit('primary', offerToEdit(traderId, offers));
  }

  async editSecondaryConditions(traderId: number): Promise<number | undefined> {
    const { minEquityUsd, commissionAccountId } = await firstValueFrom(
      this.actionService.getTraderAccountDetails(traderId),
    );
    // No scheme is set here, so conditionsRules leaves the account unchecked and tests the minimum
    // deposit.
    return this.edit('secondary', {
      traderId,
      subscriptionConfirmationRequired: true,
      minDeposit: minEquityUsd,
      minDepositRequired: true,
      commissionAccountId,
      commissionAccountName: this.accounts().get(commissionAccountId ?? 0)?.name,
      commissionAccountIdRequired: true,
      commissionAccountIdDisabled: true,
    });
  }

  /** A picture that can't be had is left out. */
  async pictureOf(accountId: number): Promise<OfferFormData> {
    try {
      const { userpicUrl, userpicSeed } = await firstValueFrom(
        this.actionService.getTraderClientDetails(accountId),
      );
      return { userpicVisible: true, userpicUrl, userHash: userpicSeed };
    } catch (error) {
      this.logger.error(failureText(error));
      // Says more than that there is no picture: create takes this false as the sign to leave out
      // the status.
      return { userpicVisible: false };
    }
  }

  /**
   * The last step turns a null result into undefined, so callers have a single value for "nothing
   * saved".
   */
  private async edit(part: OfferPart, offer: OfferFormData): Promise<number | undefined> {
    return (
      (await firstValueFrom(this.copyModalService.showTraderOfferEditModal(part, offer)))?.result ?? undefined
    );
  }
}
