/*
 * Lists accounts in a sheet and closes it with the one that is tapped. The chosen account is
 * marked by colour, icon and `aria-current`. For a withdrawal each row shows its balance,
 * otherwise only the chosen row shows its currency.
 */
import { ChangeDetectionStrategy, Component, inject, input, numberAttribute } from '@angular/core';
import type { TransactionType } from '@core/rest/codes';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';
import { injectClose } from '@ui/modal/own-modal';
import { SheetHandleComponent } from '@ui/modal/sheet-handle.component';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import type { AccountListItem } from '../account-list';

/** Picks the account of a deposit or a withdrawal. */
@Component({
  selector: 'kx-account-withdraw-select',
  imports: [DecimalPipe, IonIcon, SheetHandleComponent],
  template: `
    <kx-sheet-handle />
    <div class="min-h-0 flex-1 overflow-auto pb-3">
      @for (account of accounts(); track account.id) {
        @let isChosen = account.id === selectedAccount();
        <button
          type="button"
          class="flex min-h-12 w-full items-center gap-3 px-5 -outline-offset-2 active:bg-pressed"
          [attr.aria-current]="isChosen"
          [class]="isChosen ? 'font-medium text-primary' : 'text-medium'"
          (click)="close(account)"
        >
          <ion-icon aria-hidden="true" class="kx-icon" [class.invisible]="!isChosen" [src]="mark" />
          <span class="flex-1">#{{ account.id }}</span>
          @if (moneyActionType() === 'withdraw') {
            <span class="font-normal text-medium">{{ account.balance | kxDecimal }} {{ account.ccy }}</span>
          } @else if (isChosen) {
            <span>{{ account.ccy }}</span>
          }
        </button>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountWithdrawSelectComponent {
  /**
   * Affects only what stands at the right of a row; the choice itself works the same for each
   * type.
   */
  readonly moneyActionType = input.required<TransactionType>();
  readonly accounts = input.required<readonly AccountListItem[]>();
  /**
   * Turned into a number because the template compares it with `account.id` by `===`: the text
   * '12' becomes 12 and matches. Text that is no number becomes NaN, which equals no id, so no row
   * is marked.
   */
  readonly selectedAccount = input(0, { transform: numberAttribute });

  /**
   * Present in each row and merely invisible where not chosen, so the numbers stay aligned.
   */
  protected readonly mark = inject(COMMON_ICONS).blue_li;
  /**
   * Hands back the whole list item, not just its id.
   */
  protected readonly close = injectClose<AccountListItem>();
}
