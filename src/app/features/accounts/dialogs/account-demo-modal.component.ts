/*
 * Asks the client to confirm a new demo account, sends the request and deals with its outcome.
 * Success makes the new account the chosen one and leads to its details; failure leaves a message
 * that stays. In both cases the dialog then closes, while without an outcome it remains open.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import type { Outcome } from '@ui/actions/send-once';
import { injectClose } from '@ui/modal/own-modal';
import type { ToastData } from '@ui/toast/toast-data';
import { ToastService } from '@ui/toast/toast.service';
import { AccountsFacadeService } from '../accounts-facade.service';
import { AccountOpeningService } from '../opening/account-opening.service';
import { injectOpening } from '../opening/send-opening';

@Component({
  selector: 'kx-account-demo-modal',
  imports: [BusyLabelComponent, IonButton, TranslatePipe],
  template: `
    <div class="flex flex-col gap-2 overflow-auto p-6">
      <h2 class="text-xl">{{ 'accounts.demo-new.modal.header' | translate }}</h2>
      <p class="mb-3 text-medium">{{ 'accounts.demo-new.modal.body' | translate }}</p>
      <ion-button expand="block" (click)="openDemoAccount()">
        <kx-busy-label label="accounts.modal.create-demo-acc" [isBusy]="opening.isBusy()" />
      </ion-button>
      <ion-button expand="block" fill="clear" (click)="close()">{{ 'utils.cancel' | translate }}</ion-button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountDemoModalComponent {
  private readonly facade = inject(AccountsFacadeService);
  private readonly accountOpeningService = inject(AccountOpeningService);
  private readonly toasts = inject(ToastService);
  private readonly translations = inject(TranslateService);
  protected readonly close = injectClose();
  protected readonly opening = injectOpening();

  protected async openDemoAccount(): Promise<void> {
    const outcome = await this.opening.send({
      request: this.accountOpeningService.createDemoAccount(),
      // An answer without an account number can't count as success, because the number is needed
      // to select the account.
      isWhole: ({ number }) => !!number,
      name: 'accounts.demo-new.unexpected-err',
      // Makes the message from an outcome that `send` passes in, so here success needs a text too,
      // although `openDemoAccount` itself shows a message only for a failure.
      toast: (late) => this.toastOf(late),
    });
    if (!outcome) return;
    if (outcome.state === 'done') {
      // Selected before the move, so the switch is already under way when the details open.
      this.facade.selectAccount(Number(outcome.answer.number));
      await this.facade.goToAccountDetails();
    } else {
      this.toasts.showMessage({ payload: { ...this.toastOf(outcome), sticky: true }, isOutcome: true });
    }
    // Comes after the awaited navigation, so the dialog covers the old screen until the details
    // are there.
    this.close();
  }

  /**
   * Turns an outcome into a message: the header alone for success, and for anything else the
   * general error with the outcome's own text as detail. `instant` looks the texts up at the
   * moment of the call.
   */
  private toastOf(outcome: Outcome<unknown>): ToastData {
    const text = (key: string): string => this.translations.instant(`accounts.demo-new.${key}`);
    return outcome.state === 'done'
      ? { severity: 'success', summary: text('success-header') }
      : { severity: 'error', summary: text('unexpected-err'), detail: outcome.text };
  }
}
