import { UserFacingError } from '@core/errors/user-facing-error';
import { authErrorTexts, unsupportedTexts } from '@core/forms/auth-error-texts';

/** Why there is no form to open an account with. */
export class OpeningError extends UserFacingError {}

export class OpeningUnexpectedError extends OpeningError {
  constructor() {
    super(authErrorTexts.unexpectedErrorMain, authErrorTexts.unexpectedErrorSecondary);
  }
}

/** The server names no jurisdiction. */
export class OpeningUnsupportedError extends OpeningError {
  constructor() {
    super(...unsupportedTexts);
  }
}

/** In the client's jurisdiction accounts are opened on the web site alone. */
export class OpeningUnavailableError extends OpeningError {
  constructor() {
    super(...unsupportedTexts);
  }
}
