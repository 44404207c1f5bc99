import { DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, throwIfEmpty } from 'rxjs';
import type { NotificationModel } from '@ui/status/notification.component';

export const REFUSED = 'components.login.ValidationErrorHeader';

/** A new one each time: a field marks itself when its error changes. */
export const unexpectedNotice = (): NotificationModel => ({
  severity: 'error',
  header: 'components.login.UnexpectedErrorHeader',
  text: 'components.login.UnexpectedErrorBody',
});

/**
 * The requests of a screen that asks for a code, and the notice of what went wrong; also of the few beside it that need
 * no code. Made where `inject` works.
 */
export class CodeCheck {
  readonly notice = signal<NotificationModel | undefined>(undefined);
  readonly isProcessing = signal(false);
  private readonly life = inject(DestroyRef);

  /** `failureNotice` words a request that failed or was lost. */
  constructor(private readonly failureNotice: (failure: unknown) => NotificationModel = unexpectedNotice) {}

  /** One at a time. `settle` acts on the answer and tells whether it ends the asking: then none follows. */
  run<Answer>(check: Observable<Answer>, settle: (answer: Answer) => boolean): void {
    if (this.isProcessing()) return;
    this.isProcessing.set(true);
    this.answerOf(check).subscribe({
      next: (answer) => this.isProcessing.set(settle(answer)),
      error: (failure: unknown) => {
        this.isProcessing.set(false);
        this.notice.set(this.failureNotice(failure));
      },
    });
  }

  /** Asks for a new code; only a failure shows. */
  resend(request: Observable<unknown>): void {
    this.answerOf(request).subscribe({
      error: (failure: unknown) => this.notice.set(this.failureNotice(failure)),
    });
  }

  private answerOf<Answer>(request: Observable<Answer>): Observable<Answer> {
    return request.pipe(throwIfEmpty(), takeUntilDestroyed(this.life));
  }
}
