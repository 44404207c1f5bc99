import { type Signal, computed, inject, signal } from '@angular/core';
import { type Deed, type Outcome, Sender, injectSendOnce } from '@ui/actions/send-once';

const OPENING = 'account opening';

interface Opening {
  /** While any form's account is being opened, and after a success for as long as this form is still there. */
  readonly isBusy: Signal<boolean>;
  /** Does nothing while it is busy. */
  send<Answer>(deed: Deed<Answer>): Promise<Outcome<Answer> | undefined>;
}

/** For a form that opens accounts: they are opened one at a time, also by a client who has left and come back. */
export function injectOpening(): Opening {
  const { underWay } = inject(Sender);
  const sendOnce = injectSendOnce();
  const isSending = signal(false);
  const isBusy = computed(() => isSending() || underWay().has(OPENING));
  return {
    isBusy,
    async send(deed) {
      if (isBusy()) return undefined;
      isSending.set(true);
      const outcome = await sendOnce({ ...deed, subject: OPENING });
      if (outcome?.state !== 'done') isSending.set(false);
      return outcome;
    },
  };
}
