/*
 * Lists the given accounts in a sheet and closes it with the one that is pressed, so the opener
 * receives the whole item and not just its id.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { injectClose } from '@ui/modal/own-modal';
import { AccountListComponent, type AccountListItem } from '@features/accounts';
import { SheetHandleComponent } from '@ui/modal/sheet-handle.component';

/** Asks for the account that an offer's commissions go to. */
@Component({
  selector: 'kx-commission-account-selector',
  imports: [AccountListComponent, SheetHandleComponent],
  template: `
    <kx-sheet-handle />
    <kx-account-list
      class="min-h-0 overflow-auto p-4 text-sm"
      [accounts]="accounts()"
      (accountAction)="close($event)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CommissionAccountSelectorComponent {
  readonly accounts = input.required<readonly AccountListItem[]>();
  /**
   * Its type argument has to match what the list emits, as the template passes the event straight
   * on.
   */
  protected readonly close = injectClose<AccountListItem>();
}
