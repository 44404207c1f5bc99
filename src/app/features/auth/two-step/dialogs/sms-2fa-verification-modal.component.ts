import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { ProfileApi } from '@core/rest/apis';
import { SmsCheckResult } from '@core/rest/codes';
import { isRestFailure, unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { LOGGER, REMOTE_CONFIG } from '@core/tokens';
import { injectClose } from '@ui/modal/own-modal';
import { refusalNotice } from '@ui/status/refusal-text';
import { CodeCheck, REFUSED } from '../code-check';
import { SmsComponent } from '../entry/sms.component';
import { VerificationFrameComponent } from './verification-frame.component';

const SMS_LENGTH = 'config.2fa-verification.sms.length.lk2';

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
        [Error]="check.notice()"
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
  private readonly close = injectClose<true>();
  protected readonly length = signal(4);
  protected readonly check = new CodeCheck((failure) =>
    refusalNotice(REFUSED, isRestFailure(failure) ? failure.msg : null),
  );

  constructor() {
    const logger = inject(LOGGER);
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

  protected submit(code: string | undefined): void {
    if (!code) return this.close();
    const request = this.profile.checkSms({ checkSmsRequestBody: { code } }).pipe(unwrapRestResponse());
    this.check.run(request, ({ result }) => {
      const isAccepted = result === SmsCheckResult.Success;
      if (isAccepted) this.close(true);
      else this.check.notice.set(refusalNotice(REFUSED, result && this.translations.instant(result)));
      return isAccepted;
    });
  }
}
