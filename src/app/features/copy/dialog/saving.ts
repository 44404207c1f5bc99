import { signal } from '@angular/core';
import type { Observable } from 'rxjs';
import { injectSendOnce } from '@ui/actions/send-once';
import { injectOwnModal } from '@ui/modal/own-modal';
import type { NotificationModel } from '@ui/status/notification.component';

/** What a dialog has sent to be saved, or nothing if that isn't known to be saved. */
export type Saved<Result> = Promise<Result | undefined>;

/**
 * The request of a dialog that saves, and the dialog's own way out. Make it where `inject` works. `onSend` gets a
 * promise of each outcome, since the client may leave the dialog before it is known.
 */
export class Saving<Result> {
  readonly notice = signal<NotificationModel | undefined>(undefined);
  /** From the request until its failure: after a success the dialog only closes. */
  readonly isBusy = signal(false);
  readonly ownModal = injectOwnModal();
  private isClosing = false;
  private readonly sendOnce = injectSendOnce();

  constructor(
    private readonly onSend: () => (saved: Saved<Result>) => void,
    private readonly failureHeader?: string,
  ) {}

  get isIdle(): boolean {
    return !this.isBusy() && !this.isClosing;
  }

  /** `name` is the translation key of what is saved. Gives false also if the client has left. */
  async send(
    name: string,
    request: Observable<unknown>,
    result: Result,
    onDone?: () => void,
  ): Promise<boolean> {
    this.isBusy.set(true);
    let saved: Result | undefined;
    const sending = this.sendOnce({
      name,
      request,
      done: 'tandix.request.done',
      onDone: () => {
        saved = result;
        onDone?.();
      },
    });
    this.onSend()(sending.then(() => saved));
    const outcome = await sending;
    if (!outcome) return false;
    if (outcome.state === 'done') return true;
    const header = this.failureHeader;
    this.notice.set({
      severity: 'error',
      text: 'utils.verbatim',
      textParams: { text: outcome.text },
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
