/*
 * Asks how much to deposit and creates the deposit on the given account. Typed text and chips both
 * pass through the amount input, whose output feeds the base class's signal; validity, the
 * button's state and the notice follow from there. The button and Enter both end in the inherited
 * send(), which calls back into create() and accountId().
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { decimalText } from '@core/text/number-text';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { ChipsFilterComponent } from '@ui/chips-filter/chips-filter.component';
import { EnterDirective } from '@ui/forms/enter.directive';
import { PageComponent } from '@ui/page/page.component';
import { ScrollToDirective } from '@ui/scroll/scroll-to.directive';
import { NotificationComponent } from '@ui/status/notification.component';
import { depositRule } from './amount';
import { AmountDialog } from './amount-dialog';
import { CustomAmountInputComponent } from './custom-amount-input.component';

@Component({
  selector: 'kx-deposit-amount',
  imports: [
    BackButtonComponent,
    BusyLabelComponent,
    ChipsFilterComponent,
    CustomAmountInputComponent,
    EnterDirective,
    IonButton,
    NotificationComponent,
    PageComponent,
    ScrollToDirective,
    TranslatePipe,
  ],
  template: `
    <kx-page plain heading="lk2.transactions.deposit.header">
      <kx-back-button back label="utils.back" (click)="close()" />
      @if (failure(); as notice) {
        <kx-notification [kxScrollTo]="true" [notification]="notice" />
      }
      <kx-custom-amount-input
        #field
        currency="USD"
        label="lk2.transactions.deposit.amount.label"
        [invalid]="isInvalid()"
        [rule]="rule"
        (amount)="onAmount($event)"
        (kxEnter)="send()"
      >
        <p class="text-sm" [class]="isInvalid() ? 'text-danger' : 'text-medium'">
          {{
            (isInvalid() ? 'lk2.transactions.error.range' : 'lk2.transactions.deposit.range')
              | translate: range
          }}
        </p>
      </kx-custom-amount-input>
      <kx-chips-filter [filters]="chipsData" (filterSelected)="field.write($event.amount)" />
      <p class="text-sm text-medium">{{ 'lk2.transactions.deposit.duration' | translate }}</p>
      <ion-button
        data-testid="deposit-amount-submit-btn"
        expand="block"
        [disabled]="isBlocked()"
        (click)="send()"
      >
        <kx-busy-label label="components.login.Continue" [isBusy]="isSending()" />
      </ion-button>
    </kx-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DepositAmountComponent extends AmountDialog {
  /**
   * Text, as the request takes it; accountId() gives the number for comparisons.
   */
  readonly account = input.required<string>();

  /**
   * Whole sums from 10 to 10 000. "50.5" stays in the field as typed but is marked invalid, since
   * this rule has no place for a fraction. The base class reads the rule in its methods and not in
   * its constructor, where this field wouldn't be set yet.
   */
  protected readonly rule = depositRule;
  protected readonly late = {
    name: 'lk2.transactions.deposit.header',
    done: 'lk2.transactions.deposit.created',
  };
  /** In dollars, whatever the account's currency is. */
  protected readonly range = { min: depositRule.min, max: '10,000', currency: 'USD' };
  /**
   * The chip's amount is grouped text because field.write() shows it unchanged: 10_000 becomes "10
   * 000", passes the rule, which allows blanks, and is sent as "10000". A new chip has to lie
   * within the rule's range, or picking it would block the button.
   */
  protected readonly chipsData = [100, 1000, 5000, 10_000].map((id) => ({
    id,
    text: `${id} USD`,
    amount: decimalText(id),
    static: true,
  }));

  /**
   * The amount comes from send() with its blanks already removed. The response is unwrapped here
   * because the base class expects the bare transaction, whose id it checks.
   */
  protected create(amount: string) {
    return this.wallet
      .createDeposit({ account: this.account(), createDepositRequestBody: { amount } })
      .pipe(unwrapRestResponse());
  }

  /**
   * The base class compares this with the shown id by ===, so leaving it as text would keep each
   * new deposit out of the list.
   */
  protected accountId(): number {
    return Number(this.account());
  }
}
