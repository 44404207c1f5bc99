// The form comes together with what follows it: a script that is missing after the deed would cost a new client his
// password.
export { EmailVerificationComponent } from '../verification/email-verification.component';
export { CredentialsComponent } from './credentials.component';
export { RegisterWrapperComponent } from './register-wrapper.component';
export { WelcomeComponent } from './welcome.component';
