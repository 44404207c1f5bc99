import { inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { type Observable, catchError, filter, firstValueFrom, map, of, takeUntil } from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { answerOf } from '@core/network/answer-of';
import { ConnectionStatus } from '@core/state/connection-status';
import { CoreStoreService } from '@core/state/core-store.service';
import { injectOwnModal } from '@ui/modal/own-modal';
import type { NotificationModel } from '@ui/status/notification.component';

/** Sends a request that changes something, once. Gives null for a success, else what to tell the client. */
export function injectSendOnce(): (request: Observable<unknown>) => Promise<string | null> {
  const status$ = inject(CoreStoreService).connectionStatus$;
  const translations = inject(TranslateService);
  const lost$ = status$.pipe(filter((status) => status !== ConnectionStatus.Ready));
  return async (request) => {
    if ((await firstValueFrom(status$)) !== ConnectionStatus.Ready)
      return translations.instant('tandix.request.offline');
    const outcome$ = request.pipe(
      takeUntil(lost$),
      map(() => null),
      catchError((error: unknown) => of(failureText(error))),
    );
    const outcome = await answerOf(outcome$);
    return outcome === undefined ? translations.instant('utils.outcome-unknown') : outcome;
  };
}

/** What a dialog has sent to be saved, or nothing once that has failed. */
export type Outcome<Result> = Promise<Result | undefined>;

/**
 * The request of a dialog that saves, and the dialog's own way out. Make it where `inject` works. `onSend` gets each
 * outcome before it is known, since the client may leave the dialog meanwhile.
 */
export class Saving<Result> {
  readonly notice = signal<NotificationModel | undefined>(undefined);
  /** From the request until its failure: after a success the dialog only closes. */
  readonly isBusy = signal(false);
  readonly ownModal = injectOwnModal();
  private isClosing = false;
  private readonly sendOnce = injectSendOnce();

  constructor(
    private readonly onSend: () => (outcome: Outcome<Result>) => void,
    private readonly failureHeader?: string,
  ) {}

  get isIdle(): boolean {
    return !this.isBusy() && !this.isClosing;
  }

  async send(request: Observable<unknown>, result: Result): Promise<boolean> {
    this.isBusy.set(true);
    const failure = this.sendOnce(request);
    this.onSend()(failure.then((text) => (text === null ? result : undefined)));
    const text = await failure;
    if (text === null) return true;
    const header = this.failureHeader;
    this.notice.set({
      severity: 'error',
      text: 'utils.verbatim',
      textParams: { text },
      ...(header && { header }),
    });
    this.isBusy.set(false);
    return false;
  }

  /** Closes this dialog, whatever lies over it. */
  close(): void {
    this.isClosing = true;
    void this.ownModal()?.dismiss();
  }

  /** Also when it is closed from outside, no key may send any more. */
  watchClosing(): void {
    this.ownModal()?.addEventListener('ionModalWillDismiss', () => (this.isClosing = true));
  }
}
