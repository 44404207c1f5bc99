/** Translation keys, so that every form has the same words for the same failure. */
export const authErrorTexts = {
  // of an error block
  unexpectedErrorMain: 'components.register.unxpectedErr.main',
  unexpectedErrorSecondary: 'components.register.unxpectedErr.secondary',
  // of a banner
  unexpectedErrorHeader: 'components.register.unxpectedErr.main',
  unexpectedErrorText: 'components.register.unxpectedErr.secondary',
  authenticationErrorHeader: 'components.login.AuthenticationErrorHeader',
  wrongCredentialsHeader: 'components.login.WrongCredentialsHeader',
  wrongCredentialsText: 'components.login.WrongCredentials',
} as const;
