import type { TwoFactorMethod } from '../two-factor-method';

/** A second-factor dialog wants the login to start again from its first step. */
export class TwoFactorRestartError extends Error {}

export class CaptchaNeededError extends Error {}

/** A second factor of the trading server's login failed. The message is a translation key. */
export class AuthMethodError extends Error {
  constructor(
    message: string,
    readonly AuthMethod: TwoFactorMethod,
  ) {
    super(message);
  }
}

/** A second factor of the personal area. */
export class TwoFactorError extends Error {
  override readonly name = 'TwoFactorError';
}

export class TwoFactorFailedError extends TwoFactorError {
  constructor() {
    super('2fa failed');
  }
}

export class UnsupportedTwoFactorMethodError extends TwoFactorError {
  constructor(method: string) {
    super(`Unsupported 2fa method: ${method}`);
  }
}
