/*
 * Lets the client choose the account for a deposit or withdrawal, makes it the current one and
 * then hands over to the dialogs. The route's data fixes the kind of operation, which selects the
 * texts, the figures and the dialog to open. The chosen id starts from the store's shown account
 * and can be replaced by a pick; continuing first enters that account and goes on only if this
 * worked.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  inject,
  linkedSignal,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, type Observable, filter, from, switchMap, take, tap } from 'rxjs';
import type { TransactionType } from '@core/rest/codes';
import { decimalText } from '@core/text/number-text';
import { COMMON_ICONS } from '@core/tokens';
import { AccountType } from '@sdk/accounts/account';
import { changeAccountShowMessage } from '@store/accounts/actions';
import { selectShownAccountId } from '@store/accounts/selectors';
import { resetTransactions } from '@store/transactions/actions';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { IonIcon } from '@ui/elements/ion-icon';
import { PageComponent } from '@ui/page/page.component';
import { accountForMoney } from '../account-list';
import { AccountsFacadeService } from '../accounts-facade.service';
import { MoneyOperationsModalService } from './money-operations-modal.service';

const texts = {
  deposit: {
    header: 'lk2.transactions.deposit.header',
    account: 'lk2.transactions.common.account',
    method: 'lk2.transactions.common.method',
  },
  withdraw: {
    header: 'lk2.transactions.withdraw.header',
    account: 'lk2.transactions.withdraw.account',
    method: 'lk2.transactions.withdraw.method',
  },
};

/** The first step of a deposit or withdrawal, as its route's `type` says: the account and the method. */
@Component({
  selector: 'kx-money-start',
  imports: [
    BusyLabelComponent,
    IonButton,
    IonIcon,
    LocationBackComponent,
    PageComponent,
    ProcessingActionDirective,
    TranslatePipe,
  ],
  template: `
    <kx-page plain [heading]="texts.header">
      <kx-location-back back />

      <button
        class="kx-card flex items-center gap-2 px-4 py-3 text-left text-base"
        type="button"
        [class]="isInactive() ? 'text-medium' : 'text-dark'"
        [disabled]="action.isBusy()"
        [kxProcessingAction]="onAccountSelection"
      >
        <span class="flex-1">
          <span class="block text-sm text-medium">{{ texts.account | translate }}</span>
          @if (accountId(); as id) {
            <span class="mr-2 font-medium">#{{ id }}</span
            >&ngsp;<span>{{ figures() }}</span>
          }
        </span>
        <ion-icon aria-hidden="true" class="kx-icon text-medium" [src]="icons.dd" />
      </button>
      <div class="flex items-center gap-2 rounded-card border border-line px-4 py-3 text-medium">
        <span class="flex-1"
          ><span class="block text-sm">{{ texts.method | translate }}</span
          >Bank transfer</span
        >
        <ion-icon aria-hidden="true" class="kx-icon" [src]="icons.dd" />
      </div>
      <ion-button
        #action="kxProcessing"
        actions
        expand="block"
        [attr.data-testid]="type + '-continue-btn'"
        [kxProcessingAction]="continue"
      >
        <kx-busy-label label="components.login.Continue" [isBusy]="action.isBusy()" />
      </ion-button>
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MoneyStartComponent {
  private readonly store = inject(Store);
  private readonly facade = inject(AccountsFacadeService);
  private readonly transactionService = inject(MoneyOperationsModalService);
  /**
   * The continue action runs on a tap, outside the injection context, so takeUntilDestroyed() has
   * to be given this.
   */
  private readonly destroyRef = inject(DestroyRef);
  private readonly accounts = toSignal(this.facade.accounts$, { initialValue: [] });
  private readonly shownId = this.store.selectSignal(selectShownAccountId);
  /**
   * Undefined while the list is empty, as it is before the facade's first value. The template then
   * shows no number and both actions do nothing.
   */
  private readonly initialAccountId = computed(() => accountForMoney(this.accounts(), this.shownId())?.id);

  protected readonly icons = inject(COMMON_ICONS);
  /**
   * Read once from the snapshot, so it doesn't follow later changes of the route's data. It has to
   * stand above the texts, which are looked up by it.
   */
  protected readonly type: TransactionType = inject(ActivatedRoute).snapshot.data['type'];
  protected readonly texts = texts[this.type];
  /** A pick stays until another account becomes the current one. */
  protected readonly accountId = linkedSignal(this.initialAccountId);
  /**
   * This greys the text and no more. Whether a tap opens the selection is decided in
   * onAccountSelection, by the number of real accounts.
   */
  protected readonly isInactive = computed(() => this.type === 'deposit' && this.accounts().length < 2);
  /**
   * A deposit shows just the currency, a withdrawal the balance as well, such as "1 234.5 USD".
   * Undefined when the chosen id isn't in the list.
   */
  protected readonly figures = computed(() => {
    const account = this.accounts().find(({ id }) => id === this.accountId());
    return (
      account && (this.type === 'deposit' ? account.ccy : `${decimalText(account.balance)} ${account.ccy}`)
    );
  });

  /**
   * An arrow function in a field, because the template hands it to the directive as a value and a
   * plain method would lose its this. The observable lets the directive follow the work.
   */
  protected readonly onAccountSelection = (): Observable<unknown> => {
    const real = this.accounts().filter(({ type }) => type === AccountType.AT_REAL_CFD);
    const id = this.accountId();
    // With fewer than two real accounts there is nothing to choose between. EMPTY completes at
    // once, so the action ends without a dialog. Further on, an empty pick leaves the present
    // account as it is.
    if (!id || real.length < 2) return EMPTY;
    return this.facade.openRealAccountSelectDialog(real, String(id), this.type).pipe(
      take(1),
      tap((picked) => picked && this.accountId.set(picked.id)),
    );
  };

  /**
   * The id is taken at the tap and used throughout, and the filter stops the way if the choice has
   * changed by the time the account is entered. takeUntilDestroyed() stands before switchMap():
   * leaving the page while the account is being entered opens no dialog, but a dialog already
   * under way runs to its end, and the action stays busy as long.
   */
  protected readonly continue = (): Observable<unknown> => {
    const accountId = this.accountId();
    if (!accountId) return EMPTY;
    // Worked out before the account is entered, because the shown id may change on the way and the
    // later message still depends on the answer.
    const isSwitch = accountId !== this.shownId();
    // Staying on the shown account dispatches neither the reset nor the message.
    if (isSwitch) this.store.dispatch(resetTransactions());
    // what is made for another account would be in nobody's list
    return from(this.facade.enterAccount(accountId)).pipe(
      // a choice that was open at the tap may have ended since
      filter((isThere) => isThere && this.accountId() === accountId),
      takeUntilDestroyed(this.destroyRef),
      tap(() => isSwitch && this.store.dispatch(changeAccountShowMessage())),
      switchMap(() =>
        this.type === 'deposit'
          ? this.transactionService.proceedToDepositAmountDialog(String(accountId))
          : this.transactionService.proceedToWithdrawBankDetailsDialog(accountId),
      ),
    );
  };
}
