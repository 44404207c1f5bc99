import { DestroyRef, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import type { Observable } from 'rxjs';
import { answerOf } from '@core/network/answer-of';
import { WalletApi } from '@core/rest/apis';
import { isOutcomeUnknown } from '@core/rest/unwrap-rest-response';
import type { PersonalTransaction } from '@core/rest/wallet';
import { addTransaction } from '@store/transactions/actions';
import { unexpectedFailure } from '@ui/forms/server-errors';
import { injectClose } from '@ui/modal/own-modal';
import type { NotificationModel } from '@ui/status/notification.component';
import { type AmountRule, isAllowed, plainAmount } from './amount';

/** "Try again" could move the money twice. */
const unknownOutcome: NotificationModel = { ...unexpectedFailure, text: 'utils.outcome-unknown' };

/** A dialog that asks for an amount and closes with the transaction made of it. */
export abstract class AmountDialog {
  protected abstract readonly rule: AmountRule;

  protected readonly wallet = inject(WalletApi);
  protected readonly close = injectClose<PersonalTransaction>();
  protected readonly amount = signal('');
  protected readonly failure = signal<NotificationModel | undefined>(undefined);
  protected readonly isSending = signal(false);
  private readonly store = inject(Store);
  private readonly life = inject(DestroyRef);

  protected abstract create(amount: string): Observable<PersonalTransaction>;
  /** Whether this failure goes without a banner. */
  protected abstract isQuiet(failure: unknown): boolean;

  /** The client went back before the answer came: the transaction exists all the same. */
  protected onLateAnswer(transaction: PersonalTransaction): void {
    this.store.dispatch(addTransaction({ transaction }));
  }

  protected isInvalid(): boolean {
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
    if (this.isSending() || this.isBlocked()) return;
    this.isSending.set(true);
    this.failure.set(undefined);
    try {
      const transaction = await answerOf(this.create(plainAmount(this.amount())));
      if (transaction && this.life.destroyed) return this.onLateAnswer(transaction);
      // still busy while it slides out, or a second tap would make a second one
      if (transaction) return this.close(transaction);
    } catch (failure) {
      if (!this.isQuiet(failure)) {
        this.failure.set(isOutcomeUnknown(failure) ? unknownOutcome : unexpectedFailure);
      }
    }
    this.isSending.set(false);
  }
}
