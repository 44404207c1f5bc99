/*
 * Takes the code of a text message and has LoginCheck verify it for the given device. A refusal
 * goes into one notice that both the frame and the code field read, and a retry clears it. Asking
 * for a new code runs beside this and doesn't touch isProcessing.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { SmsComponent } from '../entry/sms.component';
import { TwoStepVerificationService } from '../two-step-verification.service';
import { LoginCheck } from './login-check';
import { VerificationFrameComponent } from './verification-frame.component';

@Component({
  selector: 'kx-sms-verification-modal',
  imports: [SmsComponent, VerificationFrameComponent],
  template: `
    <kx-verification-frame
      description="memberArea.sms.description"
      guestLink
      header="memberArea.sms.header"
      [notice]="check.notice()"
    >
      <kx-sms
        [Error]="check.notice()"
        [length]="length()"
        [Processing]="check.isProcessing()"
        (generateCode)="check.resend(twoStep.regenerateSMS(deviceId()))"
        (retryCode)="check.notice.set(undefined)"
        (submitCode)="submit($event)"
      />
    </kx-verification-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SmsVerificationModalComponent {
  readonly deviceId = input.required<string | null>();
  readonly length = input.required<number>();

  protected readonly twoStep = inject(TwoStepVerificationService);
  protected readonly check = new LoginCheck();

  protected submit(code: string | undefined): void {
    // Closes without an answer, and the server isn't asked.
    if (!code) return this.check.close();
    // The fallback wording serves the first error in the list; an empty list gives the notice of
    // an unexpected error instead.
    this.check.verify(this.twoStep.verifySMS(this.deviceId(), code), (errors) =>
      this.check.refuse(errors, 'components.login.SMSValidationWrongCode'),
    );
  }
}
