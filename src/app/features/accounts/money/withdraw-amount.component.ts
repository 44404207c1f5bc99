/*
 * Asks how much to withdraw to the bank entered before, shows the fee and what is left after it,
 * and creates the withdrawal. Each allowed amount is sent off for a quote, and the fee lines and
 * the check against the free margin rest on that quote. The inherited send() does the rest, with
 * the margin check added to its notion of an invalid amount.
 */
import { ChangeDetectionStrategy, Component, ErrorHandler, computed, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, map, switchMap } from 'rxjs';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { decimalText } from '@core/text/number-text';
import { selectAccounts, selectAccountStats } from '@store/accounts/selectors';
import { sendAgain } from '@store/effects';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { EnterDirective } from '@ui/forms/enter.directive';
import { DetailComponent } from '@ui/lists/detail.component';
import { PageComponent } from '@ui/page/page.component';
import { ScrollToDirective } from '@ui/scroll/scroll-to.directive';
import { NotificationComponent } from '@ui/status/notification.component';
import { isAllowed, plainAmount, withdrawRule } from './amount';
import { AmountDialog } from './amount-dialog';
import { type WithdrawProposal, withdrawalOf } from './bank-details';
import { CustomAmountInputComponent } from './custom-amount-input.component';

@Component({
  selector: 'kx-withdraw-amount',
  imports: [
    BackButtonComponent,
    BusyLabelComponent,
    CustomAmountInputComponent,
    DetailComponent,
    EnterDirective,
    IonButton,
    NotificationComponent,
    PageComponent,
    ScrollToDirective,
    TranslatePipe,
  ],
  template: `
    <kx-page plain heading="lk2.transactions.withdraw.header">
      <kx-back-button back label="utils.back" (click)="close()" />
      @if (failure(); as notice) {
        <kx-notification [kxScrollTo]="true" [notification]="notice" />
      }
      <kx-custom-amount-input
        #field
        label="lk2.transactions.common.amount"
        [currency]="currency()"
        [invalid]="isInvalid()"
        [rule]="rule"
        (amount)="onAmount($event)"
        (kxEnter)="send()"
      >
        @if (most(); as most) {
          <div class="-mb-2 flex items-center justify-between gap-2">
            <p class="text-sm" [class]="isInvalid() ? 'text-danger' : 'text-medium'">
              @if (isAboveFreeMargin()) {
                {{
                  'lk2.transactions.bank.validatewithdraw' | translate: { amount: most, currency: currency() }
                }}
              } @else {
                {{ rule.min }} - {{ most }} {{ currency() }}
              }
            </p>
            <ion-button
              class="-mr-3 shrink-0"
              fill="clear"
              (click)="freeMargin()?.value && field.write(most)"
              >{{ 'lk2.transactions.bank.withdrawmax' | translate }}</ion-button
            >
          </div>
        }
      </kx-custom-amount-input>
      <div>
        <kx-detail [label]="('lk2.transactions.bank.processing' | translate) + ':'">{{
          'lk2.transactions.bank.processingtime' | translate
        }}</kx-detail>
        @for (line of lines(); track line.label) {
          <kx-detail [label]="(line.label | translate) + ':'">{{ line.text }}</kx-detail>
        }
      </div>
      <ion-button expand="block" [disabled]="isBlocked()" (click)="send()">
        <kx-busy-label label="lk2.transactions.bank.proceed" [isBusy]="isSending()" />
      </ion-button>
    </kx-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WithdrawAmountComponent extends AmountDialog {
  /**
   * Holds the account as well as the bank details, so the currency, the margin and the request all
   * follow from it.
   */
  readonly withdrawProposal = input.required<WithdrawProposal>();

  private readonly errors = inject(ErrorHandler);
  private readonly accounts = inject(Store).selectSignal(selectAccounts);
  private readonly stats = inject(Store).selectSignal(selectAccountStats);
  /** The last amount for which the server has named the fee. */
  private readonly lastQuoted = toSignal(
    toObservable(this.amount).pipe(
      switchMap((text) => (isAllowed(text, withdrawRule) ? this.askFee(text) : EMPTY)),
    ),
  );

  /** Nothing while another amount stands in the field. */
  private readonly quoted = computed(() => {
    // An amount that isn't allowed ends a pending request but emits nothing, so the last quote
    // lives on and has to be compared with the field. After a quote for "100", typing "1000" hides
    // it until the new fee arrives. Typing "100.0" leaves the signal at "100", so the quote still
    // stands.
    const quoted = this.lastQuoted();
    return quoted?.text === this.amount() ? quoted : undefined;
  });

  /**
   * From 30, with up to two decimals: "30.55" passes, "30.555" doesn't. The rule has no upper end
   * of its own; the free margin sets it in isInvalid().
   */
  protected readonly rule = withdrawRule;
  protected readonly late = {
    name: 'lk2.transactions.withdraw.confirmation',
    done: 'lk2.transactions.success.title',
  };
  /**
   * Empty until the account is found in the store, so the texts built with it never show
   * "undefined".
   */
  protected readonly currency = computed(
    () => this.accounts().get(this.withdrawProposal().account)?.currency ?? '',
  );
  protected readonly freeMargin = computed(
    () => this.stats().get(this.withdrawProposal().account)?.freeMargin,
  );
  /**
   * Shown as the upper end of the range and also written into the field by the button for the
   * most. The template checks the margin's value first, so a margin of zero or an unknown one
   * writes nothing.
   */
  protected readonly most = computed(() => decimalText(this.freeMargin()));
  protected readonly isAboveFreeMargin = computed(() => {
    const quoted = this.quoted();
    // False until the present amount has its quote. An unknown margin counts as unlimited, and the
    // full margin may be withdrawn: with 500 free, 500 passes and 500.01 doesn't.
    return !!quoted && quoted.amount > (this.freeMargin()?.value ?? Infinity);
  });
  /**
   * Both lines are there from the start and get their text with the quote, so the layout doesn't
   * jump. An amount of 100 with a fee of 2.5 gives "97.5": toFixed(4) makes "97.5000" of it, and
   * Number() drops the zeros again.
   */
  protected readonly lines = computed(() => {
    const quoted = this.quoted();
    const money = (figure: number) => `${decimalText(figure)} ${this.currency()}`;
    return [
      { label: 'lk2.transactions.withdraw.fee', text: quoted && money(quoted.fee) },
      // the difference of two large amounts is off in its last digits
      {
        label: 'lk2.transactions.withdraw.toreceive',
        text: quoted && money(Number((quoted.amount - quoted.fee).toFixed(4))),
      },
    ];
  });

  /**
   * The base class's isBlocked() calls this method, so the margin check also disables the button
   * and stops send(), not just colours the field.
   */
  protected override isInvalid(): boolean {
    return super.isInvalid() || this.isAboveFreeMargin();
  }

  /**
   * The amount has lost its blanks in send(). The account goes beside the body and not in it, as
   * text, since withdrawalOf() leaves it out.
   */
  protected create(amount: string) {
    const proposal = this.withdrawProposal();
    return this.wallet
      .createWithdraw({
        account: String(proposal.account),
        createWithdrawClientRequestBody: withdrawalOf(amount, proposal),
      })
      .pipe(unwrapRestResponse());
  }

  /**
   * Already a number, as the comparison with the shown id needs.
   */
  protected accountId(): number {
    return this.withdrawProposal().account;
  }

  /**
   * The text goes along with the answer so that the quote can be matched to the field, blanks
   * included, while the server gets the plain number: "1 000" is kept, "1000" is asked for.
   * Callers have to check the text first, or Number() could give NaN.
   */
  private askFee(text: string) {
    const value = plainAmount(text);
    // An error that reached toSignal() would be thrown again whenever lastQuoted is read, breaking
    // the whole dialog for want of a fee. The response is unwrapped before sendAgain(), so
    // failures raised by the unwrapping pass through it as well.
    return this.wallet.getWithdrawCommission({ value }).pipe(
      unwrapRestResponse(),
      sendAgain((failure) => this.errors.handleError(failure)),
      map(({ commission }) => ({ text, amount: Number(value), fee: Number(commission.value) })),
    );
  }
}
