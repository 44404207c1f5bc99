import { ApiError } from '@core/errors/api-error';
import { failureText } from '@core/errors/command-error';
import { CaptchaNeededError } from '@core/errors/login-errors';

/** What the client reads of a login that failed: a translation key, or the server's own words. */
export function loginFailure(error: unknown): string | undefined {
  if (!error) return undefined;
  if (error instanceof ApiError) return error.ErrorMsg;
  if (error instanceof CaptchaNeededError) return 'components.login.captcha.needed';
  return failureText(error);
}
