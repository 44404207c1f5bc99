/*
 * Lists accounts as rows that can be tapped, marks the selected one and passes a tap on to the
 * host. The menu of an editable account lies beside the row's button and not inside it, so opening
 * it doesn't count as choosing the account.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { AccountListItem } from '../account-list';
import { AccountActionsComponent } from './account-actions.component';
import { AccountInfoComponent } from './account-info.component';

@Component({
  selector: 'kx-account-list',
  imports: [AccountActionsComponent, AccountInfoComponent],
  template: `
    <ul class="kx-card overflow-hidden">
      @for (account of accounts(); track account.id) {
        @let isSelected = account.id === selectedAccount();
        <li
          class="flex items-center border-l-4 border-b-line not-last:border-b"
          [class]="isSelected ? 'border-l-primary bg-primary-wash' : 'border-l-transparent'"
        >
          <button
            type="button"
            class="min-w-0 flex-1 py-3 pr-4 pl-3 -outline-offset-2 active:bg-pressed"
            [attr.aria-pressed]="isSelected"
            (click)="accountAction.emit(account)"
          >
            <kx-account-info [account]="account" />
          </button>
          @if (account.editable) {
            <kx-account-actions [account]="account" />
          }
        </li>
      }
    </ul>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountListComponent {
  /**
   * Rows are tracked by account id, so ids must be unique within the list.
   */
  readonly accounts = input.required<readonly AccountListItem[]>();
  /**
   * May be left out, and then no row is marked.
   */
  readonly selectedAccount = input<number>();
  /**
   * Gives the whole account, and also for a row that is selected already.
   */
  readonly accountAction = output<AccountListItem>();
}
