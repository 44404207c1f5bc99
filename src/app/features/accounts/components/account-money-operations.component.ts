/*
 * Offers the money actions of one account as a row of chips and hands the chosen one to the
 * facade. Which chips appear depends on the kind of session, and which can be used on the kind of
 * account. A tap is logged, then carried out, and further taps are ignored until it is done.
 */
import { ChangeDetectionStrategy, Component, ErrorHandler, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import { AccountType } from '@sdk/accounts/account';
import { IonIcon } from '@ui/elements/ion-icon';
import type { AccountListItem } from '../account-list';
import { MoneyActionType } from '../account-types';
import { AccountsFacadeService } from '../accounts-facade.service';

/** `isLk2` keeps a chip to one kind of session. */
const chips: readonly { id: MoneyActionType; label: string; isLk2?: boolean }[] = [
  { id: MoneyActionType.DEPOSIT, label: 'more.operations.deposit' },
  { id: MoneyActionType.WITHDRAW, label: 'more.operations.withdraw' },
  { id: MoneyActionType.TRANSACTIONS, label: 'components.app.page_history', isLk2: true },
  { id: MoneyActionType.TRANSFER, label: 'more.operations.transfer', isLk2: false },
];

@Component({
  selector: 'kx-account-money-operations',
  imports: [IonIcon, TranslatePipe],
  template: `
    @for (chip of chips(); track chip.id) {
      @let isDeposit = chip.id === deposit;
      <button
        type="button"
        class="flex h-touch flex-auto items-center -outline-offset-2 disabled:opacity-50"
        [class]="chip.id"
        [disabled]="isDemo() && !isDeposit"
        (click)="run(chip.id)"
      >
        <span
          class="flex h-9 flex-1 items-center justify-center gap-1.5 rounded-full border px-2 text-sm font-medium"
          [class]="isDeposit ? 'border-primary bg-primary text-white' : 'border-field bg-surface'"
        >
          <ion-icon aria-hidden="true" class="kx-icon kx-icon-sm max-[359px]:hidden" [src]="icons[chip.id]" />
          {{ chip.label | translate }}
        </span>
      </button>
    }
  `,
  host: { class: 'flex flex-wrap gap-x-2 px-4 pb-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountMoneyOperationsComponent {
  readonly account = input.required<AccountListItem>();
  /** Tells analytics on which screen a deposit began. */
  readonly analyticType = input<string>();

  private readonly facade = inject(AccountsFacadeService);
  private readonly analytics = inject(ANALYTICS);
  private readonly errors = inject(ErrorHandler);
  /**
   * Undefined until the session's kind is known. Until then only deposit and withdrawal are shown,
   * as they aren't tied to a session.
   */
  private readonly isLk2 = toSignal(this.facade.isLk2$);

  protected readonly icons = inject(COMMON_ICONS);
  protected readonly deposit = MoneyActionType.DEPOSIT;
  /**
   * On a demo account the template disables each chip but the deposit.
   */
  protected readonly isDemo = computed(() => this.account().type === AccountType.AT_DEMO_CFD);
  /**
   * A chip without `isLk2` stays in both cases. True adds the history to deposit and withdrawal,
   * false adds the transfer instead.
   */
  protected readonly chips = computed(() =>
    chips.filter(({ isLk2 }) => isLk2 === undefined || isLk2 === this.isLk2()),
  );

  private isRunning = false;

  protected async run(type: MoneyActionType): Promise<void> {
    // a double tap would open two pages, or two dialogs
    if (this.isRunning) return;
    // Set before anything is awaited, so a second tap finds it already true.
    this.isRunning = true;
    // A deposit with an `analyticType` of 'card' is logged as `deposit_card`. Without one, and for
    // the other actions, the type itself is logged.
    const place = type === this.deposit && this.analyticType();
    void this.analytics.logClick(place ? `deposit_${place}` : type);
    // A failure is handed to the error handler here and not thrown on, so the line that frees the
    // chips is still reached.
    await this.facade
      .moneyAction(this.account().id, type)
      .catch((failure: unknown) => this.errors.handleError(failure));
    this.isRunning = false;
  }
}
