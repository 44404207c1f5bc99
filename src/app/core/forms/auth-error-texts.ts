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

/** The two lines of an error block: nothing is offered where the client lives. */
export const unsupportedTexts = [
  'components.register.unsupportedErr.main',
  'components.register.unsupportedErr.secondary',
] as const;
