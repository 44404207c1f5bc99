/*
 * Checks the code of a text message through the profile API and closes with true once it is
 * accepted. For each code submit builds one shared request and gives it to two parties: onCheck,
 * for the opener of the dialog, and sendOnce, whose outcome decides whether the dialog closes or
 * stays with a notice. A new code is requested through CodeCheck, whereas submit sets isProcessing
 * itself.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { type Observable, ReplaySubject, type ShareConfig, map, share } from 'rxjs';
import { ProfileApi } from '@core/rest/apis';
import { SmsCheckResult } from '@core/rest/codes';
import { isRestFailure, unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { LOGGER, REMOTE_CONFIG } from '@core/tokens';
import { injectSendOnce } from '@ui/actions/send-once';
import { injectClose } from '@ui/modal/own-modal';
import { Refused } from '@ui/status/failure-words';
import { refusalNotice } from '@ui/status/refusal-text';
import { CodeCheck, REFUSED } from '../code-check';
import { SmsComponent } from '../entry/sms.component';
import { VerificationFrameComponent } from './verification-frame.component';

const SMS_LENGTH = 'config.2fa-verification.sms.length.lk2';

/**
 * With no resets, one request serves all its subscribers: whoever subscribes later gets the stored
 * answer or error instead of sending the code a second time, and a subscriber that leaves doesn't
 * cancel it.
 */
const sentOnce: ShareConfig<true> = {
  connector: () => new ReplaySubject(1),
  resetOnComplete: false,
  resetOnError: false,
  resetOnRefCountZero: false,
};

/** Confirms whatever the personal area has held back for the code of a text message. */
@Component({
  selector: 'kx-sms-2fa-verification-modal',
  imports: [SmsComponent, VerificationFrameComponent],
  template: `
    <kx-verification-frame
      back="utils.back"
      description="memberArea.sms.description"
      header="memberArea.sms.header"
      [notice]="check.notice()"
    >
      <kx-sms
        [Error]="!isUnsent() && check.notice()"
        [length]="length()"
        [Processing]="check.isProcessing()"
        (generateCode)="resend()"
        (retryCode)="check.notice.set(undefined)"
        (submitCode)="submit($event)"
      />
    </kx-verification-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Sms2faVerificationModalComponent {
  private readonly profile = inject(ProfileApi);
  private readonly translations = inject(TranslateService);
  /** Gets each check as it is sent, and nothing once the client has read that it came to nothing. */
  readonly onCheck = input.required<(check?: Observable<true>) => void>();

  private readonly close = injectClose<true>();
  private readonly sendOnce = injectSendOnce();
  /**
   * Four digits hold until the remote setting arrives, and stay if it is missing, zero or fails to
   * load.
   */
  protected readonly length = signal(4);
  /** Nobody has found fault with the code. */
  protected readonly isUnsent = signal(false);
  /**
   * These words serve a failed resend; submit makes its own notice. A failure that isn't a REST
   * one passes null and leaves the wording to refusalNotice.
   */
  protected readonly check = new CodeCheck((failure) =>
    refusalNotice(REFUSED, isRestFailure(failure) ? failure.msg : null),
  );

  constructor() {
    const logger = inject(LOGGER);
    // The catch comes first, so a failed load ends in the same warning as a missing number.
    void inject(REMOTE_CONFIG)
      .getNumber(SMS_LENGTH)
      .catch(() => undefined)
      .then((length) =>
        length ? this.length.set(length) : logger.warn('Unable to get smsCodeLength from fb config'),
      );
  }

  protected resend(): void {
    this.check.resend(this.profile.resendSms().pipe(unwrapRestResponse()));
  }

  protected async submit(code: string | undefined): Promise<void> {
    if (!code) return this.close();
    if (this.check.isProcessing()) return;
    // Set before the first await, so a second tap finds the check running. The guard is made by
    // hand because this check doesn't go through run.
    this.check.isProcessing.set(true);
    const request = this.profile.checkSms({ checkSmsRequestBody: { code } }).pipe(
      unwrapRestResponse(),
      map(({ result }) => {
        // A wrong code arrives in a successful response, so it is thrown to become a failure for
        // both subscribers. Without a result there is no key to translate, and Refused gets none.
        if (result !== SmsCheckResult.Success) throw new Refused(result && this.translations.instant(result));
        return true as const;
      }),
      share(sentOnce),
    );
    // Handed over before the wait, so the opener holds the check even if the client leaves during
    // it.
    this.onCheck()(request);
    // whoever has asked for the code tells the outcome of a check that the client has left, or that was lost
    const outcome = await this.sendOnce({ request, isWeb: true, name: '', toast: () => undefined });
    if (!outcome) return;
    if (outcome.state === 'done') return this.close(true);
    // Closing without true leaves an unknown outcome undecided; the states below keep the dialog
    // open for another try.
    if (outcome.state === 'unknown') return this.close();
    this.onCheck()();
    this.check.isProcessing.set(false);
    // A code that was never sent can't be wrong: the notice still shows in the frame, but the
    // template keeps it from the code field.
    this.isUnsent.set(outcome.state === 'unsent');
    this.check.notice.set(refusalNotice(REFUSED, outcome.text));
  }
}
