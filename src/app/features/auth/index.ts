// What other features take from the way in. The dialogs themselves load when they are opened.
export { CaptchaComponent } from './captcha/captcha.component';
export { PasswordStrengthComponent } from './password/password-strength.component';
export { RegistrationByOriginDirective } from './registration-by-origin.directive';
export { CodeCheck, unexpectedNotice } from './two-step/code-check';
export { SmsComponent } from './two-step/entry/sms.component';
export { TotpGeneratorService, totpTokenSettings } from './two-step/totp-generator.service';
export { TwoStepVerificationService } from './two-step/two-step-verification.service';
export { VerificationModalService } from './two-step/verification-modal.service';
export { KycResult } from './verification/launcher';
export { SumsubService } from './verification/sumsub.service';
