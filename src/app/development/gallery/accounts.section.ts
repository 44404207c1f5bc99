/*
 * Shows one button per account dialog and, below them, what the opened dialog reports. A click
 * calls the entry's show, whose observable goes to open; that subscribes and writes each value and
 * the end into heard. The buttons appear only once the accounts signal holds at least one account.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { type Observable, map } from 'rxjs';
import type { TransactionType } from '@core/rest/codes';
import { defaultModalOptions } from '@ui/modal/modal-options';
import { AccountModalService, AccountsFacadeService, PositionAccountingModel } from '@features/accounts';

const preset = {
  leverage: '1:50',
  positionAccountingModel: PositionAccountingModel.Hedging,
  positionAccountingModelDisabled: true,
};

/** The dialogs that other screens open, with the accounts of whoever is logged in. */
@Component({
  selector: 'kx-gallery-accounts',
  imports: [IonButton],
  template: `
    @if (accounts().length) {
      <div class="flex flex-wrap gap-2">
        @for (dialog of dialogs; track dialog.name) {
          <ion-button fill="outline" size="small" (click)="open(dialog.show())">{{ dialog.name }}</ion-button>
        }
      </div>
      <output class="mt-3 block text-sm text-medium">{{ heard() }}</output>
    } @else {
      <p class="text-medium">They need a client's login.</p>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountsSection {
  private readonly service = inject(AccountModalService);
  private readonly facade = inject(AccountsFacadeService);
  protected readonly accounts = toSignal(this.facade.accounts$, { initialValue: [] });
  protected readonly heard = signal('');

  /**
   * Each show is a function, so the accounts are read at the click and not when the component is
   * built. The template tracks entries by name, so names must stay unique.
   */
  protected readonly dialogs = [
    {
      name: 'Selector',
      show: () =>
        this.service.showAccountSelectorModal({
          ...defaultModalOptions,
          props: {
            accounts: this.accounts(),
            primaryText: 'Choose an account',
            secondaryText: 'Copying needs one that hedges.',
            newAccountModel: preset,
          },
        }),
    },
    {
      name: 'Creation',
      show: () =>
        this.service.showAccountCreationModal({ ...defaultModalOptions, props: { formData: preset } }),
    },
    { name: 'Account of a deposit', show: () => this.pick('deposit') },
    { name: 'Account of a withdrawal', show: () => this.pick('withdraw') },
  ];

  /**
   * Clears the last report first, so a dialog that ends without a choice leaves just "ended".
   */
  protected open(reports: Observable<number | undefined>): void {
    this.heard.set('');
    reports.subscribe({
      next: (accountId) => {
        // Replaces the text, so only the latest value stays: account 12 and then the end read "12,
        // ended".
        this.heard.set(`${accountId ?? 'nothing'}, `);
        // The dialog is closed from here once a value has arrived.
        this.service.closeAccountsModal();
      },
      complete: () => this.heard.update((text) => text + 'ended'),
    });
  }

  /**
   * Preselects the first account, passing its id as text, and reduces the chosen account to its
   * id, so that open can treat all four dialogs alike. No account chosen becomes undefined, shown
   * as "nothing".
   */
  private pick(type: TransactionType): Observable<number | undefined> {
    return this.facade
      .openRealAccountSelectDialog(this.accounts(), String(this.accounts()[0]?.id), type)
      .pipe(map((account) => account?.id));
  }
}
