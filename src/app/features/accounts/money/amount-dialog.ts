/*
 * Carries an amount from the field to the server and closes with the transaction that comes back.
 * Subclasses supply the rule, the request and the account; this class keeps the typed amount, the
 * failure notice and the busy flag as signals for their templates. Typing goes through onAmount(),
 * sending through send(), which leaves the dialog open when no transaction came of it.
 */
import { inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import type { Observable } from 'rxjs';
import { WalletApi } from '@core/rest/apis';
import type { PersonalTransaction } from '@core/rest/wallet';
import { selectShownAccountId } from '@store/accounts/selectors';
import { addTransaction } from '@store/transactions/actions';
import { type Deed, injectSendOnce } from '@ui/actions/send-once';
import { failureNotice } from '@ui/forms/server-errors';
import { injectClose } from '@ui/modal/own-modal';
import type { NotificationModel } from '@ui/status/notification.component';
import { type AmountRule, isAllowed, plainAmount } from './amount';

/** A dialog that asks for an amount and closes with the transaction made of it. */
export abstract class AmountDialog {
  protected abstract readonly rule: AmountRule;
  /** What a client reads who has left before the answer came. */
  protected abstract readonly late: Pick<Deed<unknown>, 'name' | 'done'>;

  protected readonly wallet = inject(WalletApi);
  protected readonly close = injectClose<PersonalTransaction>();
  protected readonly amount = signal('');
  protected readonly failure = signal<NotificationModel | undefined>(undefined);
  protected readonly isSending = signal(false);
  private readonly sendOnce = injectSendOnce();
  private readonly store = inject(Store);
  private readonly shownId = this.store.selectSignal(selectShownAccountId);

  protected abstract create(amount: string): Observable<PersonalTransaction>;
  protected abstract accountId(): number;

  protected isInvalid(): boolean {
    // An empty field isn't marked as wrong, though isBlocked() still keeps it from being sent.
    return !!this.amount() && !isAllowed(this.amount(), this.rule);
  }

  protected isBlocked(): boolean {
    return !this.amount() || this.isInvalid();
  }

  protected onAmount(text: string): void {
    this.amount.set(text);
    this.failure.set(undefined);
  }

  protected async send(): Promise<void> {
    // Enter calls send() without passing the button, whose disabled state doesn't cover a running
    // request either, so both conditions are checked here.
    if (this.isSending() || this.isBlocked()) return;
    this.isSending.set(true);
    this.failure.set(undefined);
    const outcome = await this.sendOnce({
      request: this.create(plainAmount(this.amount())),
      isWeb: true,
      // An answer counts as a transaction only with a non-zero id, which the details route is
      // built from later.
      isWhole: ({ id }) => !!id,
      onDone: (transaction) => this.list(transaction),
      ...this.late,
    });
    // still busy while it slides out
    if (outcome?.state === 'done') return this.close(outcome.answer);
    // Without a 'done' outcome the dialog stays open with its amount, so the client can send once
    // more.
    this.isSending.set(false);
    if (outcome?.text) this.failure.set(failureNotice(outcome.text));
  }

  /** The client may be on another account by now, whose list it is then. */
  private list(transaction: PersonalTransaction): void {
    if (this.accountId() === this.shownId()) this.store.dispatch(addTransaction({ transaction }));
  }
}
