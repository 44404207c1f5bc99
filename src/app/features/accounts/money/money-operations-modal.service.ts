/*
 * Chains the money dialogs, each waiting for the result of the one before. A deposit takes one
 * dialog, a withdrawal two: the bank details and then the amount. Either way the resulting
 * transaction leads to its details page, and a missing result stops the chain without navigating.
 */
import { Injectable, type Type, inject } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import type { PersonalTransaction } from '@core/rest/wallet';
import { ModalOpener, type ModalRequest } from '@ui/modal/modal-opener';
import type { WithdrawProposal } from './bank-details';
import { DepositAmountComponent } from './deposit-amount.component';
import { TransactionSuccessModalComponent } from './transaction-success-modal.component';
import { WithdrawAmountComponent } from './withdraw-amount.component';
import { WithdrawBankComponent } from './withdraw-bank.component';

/**
 * The details page in show() lies under this route too, so a change here moves both.
 */
export const historyRoute = [AppRoutes.ACCOUNTS, AppRoutes.TRANSACTIONS];

/** Leads through the dialogs of a deposit or withdrawal. One that is left without a result ends the way. */
@Injectable({ providedIn: 'root' })
export class MoneyOperationsModalService {
  private readonly opener = inject(ModalOpener);
  private readonly router = inject(Router);

  async proceedToDepositAmountDialog(account: string): Promise<void> {
    await this.show(await this.open(DepositAmountComponent, { account }));
  }

  async proceedToWithdrawBankDetailsDialog(account: number): Promise<void> {
    // Another dialog follows this one, so its result is asked for at 'closed' and not at the
    // default 'closing'.
    const withdrawProposal = await this.open<WithdrawProposal>(WithdrawBankComponent, { account }, 'closed');
    if (withdrawProposal) await this.show(await this.open(WithdrawAmountComponent, { withdrawProposal }));
  }

  async proceedToSuccess(): Promise<void> {
    // Leaving without an answer gives undefined, which leads home just as false does.
    const wantsHistory = await this.open<boolean>(TransactionSuccessModalComponent);
    await this.router.navigate(wantsHistory ? historyRoute : [AppRoutes.HOME]);
  }

  private async show(transaction: PersonalTransaction | undefined): Promise<void> {
    if (!transaction) return;
    await this.router.navigate([...historyRoute, 'info', transaction.id], { queryParams: { mode: 'new' } });
  }

  /**
   * The type of the result is the caller's word alone: nothing ties it to what the component
   * really closes with. firstValueFrom rejects when the opener completes without a value, so a
   * dialog left without a result has to come through as undefined.
   */
  private open<Result>(
    component: Type<unknown>,
    props?: Record<string, unknown>,
    resultWhen: ModalRequest['resultWhen'] = 'closing',
  ): Promise<Result | undefined> {
    return firstValueFrom(
      this.opener.open<Result>({
        load: () => component,
        props,
        classes: ['kx-modal', 'full-screen'],
        resultWhen,
      }),
    );
  }
}
