import { HttpErrorResponse } from '@angular/common/http';
import { ApiError } from '@core/errors/api-error';
import { CommandError } from '@core/errors/command-error';
import { ResultCode } from '@core/errors/result-code';
import { authErrorTexts } from '@core/forms/auth-error-texts';
import { AuthorizationResult } from '@core/rest/codes';
import { dayjs } from '@core/text/dates';
import type { NotificationModel } from '@ui/status/notification.component';
import { type Refusal, type RefusalText, refusalNotice } from '@ui/status/refusal-text';

const { authenticationErrorHeader, unexpectedErrorText, wrongCredentialsHeader, wrongCredentialsText } =
  authErrorTexts;

const wrongCredentials: readonly number[] = [
  ResultCode.ERR_SECURITY,
  ResultCode.ERR_NOT_FOUND,
  ResultCode.ERR_MANDATORY_FIELD,
  ResultCode.ERR_ACCESS_DENIED,
];

/** The banner of a login that failed; none where the trading server refused for a reason that nobody expects. */
export function loginFailure(error: unknown, refusalText: RefusalText): NotificationModel | undefined {
  if (error instanceof CommandError) {
    if (!wrongCredentials.includes(error.ErrorCode)) return undefined;
    const last = error.ErrorPayload.fieldErrors?.at(-1);
    return refusalNotice(wrongCredentialsHeader, refusalText(last, wrongCredentialsText));
  }
  if (error instanceof ApiError) {
    return error.ErrorCode === AuthorizationResult.TemporaryBlocked
      ? blockNotice(error.ErrorPayload)
      : refusalNotice(authenticationErrorHeader, error.ErrorMsg);
  }
  // its message is an address and a status
  if (error instanceof HttpErrorResponse) {
    return { severity: 'error', header: authenticationErrorHeader, text: unexpectedErrorText };
  }
  // the app's own errors have a translation key for a message
  if (error instanceof Error)
    return { severity: 'error', header: authenticationErrorHeader, text: error.message };
  const { message, msg }: Refusal = Object(error);
  return refusalNotice(authenticationErrorHeader, msg || message);
}

function blockNotice(payload: unknown): NotificationModel {
  const until = Number(Object(payload).blocked_until);
  return {
    severity: 'error',
    header: 'components.login.TemporaryBlockedHeader',
    ...(until
      ? {
          text: 'components.login.TemporaryBlockedBody',
          // colons in the date too: it is written so
          textParams: { blocked_until: dayjs(until).format('DD:MM:YYYY - HH:mm') },
        }
      : { text: 'components.login.TemporaryBlockedOpenEnd' }),
  };
}

/** The banner of the attempts that are left, where the failure tells of them. `reset` leads to a new password. */
export function loginAttempts(error: unknown, reset: () => void): NotificationModel | undefined {
  if (!(error instanceof CommandError)) return undefined;
  const { showAttemptsWarning, attemptsRemaining: count } = error.ErrorPayload;
  if (count === 0) return { severity: 'error', text: 'components.login.RemAttemptsError' };
  if (!showAttemptsWarning || !count) return undefined;
  return {
    severity: 'warn',
    text: 'components.login.RemAttemptsWarning',
    textParams: { count },
    actions: [{ actionText: 'components.login.ForgotPassword', action: reset }],
  };
}
