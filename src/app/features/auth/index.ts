// What other features take from the way in. The dialogs themselves load when they are opened.
export { PasswordStrengthComponent } from './password/password-strength.component';
export { injectRepetitionCheck } from './password/repeated-password';
export { TotpGeneratorService } from './two-step/totp-generator.service';
export { VerificationModalService } from './two-step/verification-modal.service';
export { KycResult } from './verification/launcher';
export { SumsubService } from './verification/sumsub.service';
