import { authErrorTexts } from '@core/forms/auth-error-texts';

/** Why there is no form to open an account with. Texts are translation keys. */
export class OpeningError extends Error {
  constructor(
    readonly MainText: string,
    readonly SecondaryText: string,
    readonly RetryAction?: () => Promise<unknown>,
  ) {
    super(`${MainText} ${SecondaryText}`);
  }
}

export class OpeningUnexpectedError extends OpeningError {
  constructor() {
    super(authErrorTexts.unexpectedErrorMain, authErrorTexts.unexpectedErrorSecondary);
  }
}

const unsupported = [
  'components.register.unsupportedErr.main',
  'components.register.unsupportedErr.secondary',
] as const;

/** The server names no jurisdiction. */
export class OpeningUnsupportedError extends OpeningError {
  constructor() {
    super(...unsupported);
  }
}

/** In the client's jurisdiction accounts are opened on the web site alone. */
export class OpeningUnavailableError extends OpeningError {
  constructor() {
    super(...unsupported);
  }
}
