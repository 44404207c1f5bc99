/*
 * Turns the answer or the error of a login into the shapes that are handed on: the client's
 * identity, a line for the log, a verdict on whether the server is in trouble, and the error for
 * the login screen. The functions keep no state.
 */
import { CommandError } from '@core/errors/command-error';
import { CaptchaNeededError, TwoFactorRestartError } from '@core/errors/login-errors';
import { ResultCode } from '@core/errors/result-code';
import type { IdentityInfo } from '@core/state/state';
import type { AuthorizeResponse } from '@sdk/users/login';

export interface LoginResult {
  result: boolean;
  /** Absent also when the client asked to start over. */
  error?: unknown;
}

/**
 * A code that is not listed here makes isServerInTrouble answer false, as does an error of another
 * class.
 */
const troubles: readonly number[] = [
  ResultCode.ERR_NETWORK,
  ResultCode.ERR_NOT_READY,
  ResultCode.ERR_NOT_INITIALIZED,
  ResultCode.ERR_TIMEOUT,
  ResultCode.ERR_BUSY,
  ResultCode.ERR_TOO_MANY_REQUESTS,
];

/**
 * Absent flags become false and an absent login an empty string.
 */
export const identityOf = ({ login, isGuest, shouldShowGuest, isLK2 }: AuthorizeResponse): IdentityInfo => ({
  login: login ?? '',
  isGuest: !!isGuest,
  shouldShowGuest: !!shouldShowGuest,
  isLK2: !!isLK2,
});

export function describeLoginError(error: unknown): string {
  const { Command, ErrorCode } = error instanceof CommandError ? error : { Command: '', ErrorCode: '' };
  return `Login error. CommandId: ${Command} ErrorCode: ${ErrorCode}`;
}

/** Such an answer says nothing about whoever wants to log in. */
export const isServerInTrouble = (error: unknown) =>
  error instanceof CommandError && troubles.includes(error.ErrorCode);

/** What the login screen gets to see of a failure. */
export function failureOf(error: unknown): Pick<LoginResult, 'error'> {
  // Starting over is no failure to show, so the error key is left out altogether.
  if (error instanceof TwoFactorRestartError) return {};
  const isCaptchaNeeded = error instanceof CommandError && error.ErrorCode === ResultCode.ERR_CAPTCHA_NEEDED;
  return { error: isCaptchaNeeded ? new CaptchaNeededError() : error };
}
