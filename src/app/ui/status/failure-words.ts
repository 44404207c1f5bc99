import { HttpErrorResponse } from '@angular/common/http';
import { ApiError } from '@core/errors/api-error';
import { CommandError } from '@core/errors/command-error';
import { isOutcomeUnknown, isRestFailure } from '@core/rest/unwrap-rest-response';
import { type Refusal, injectRefusalText } from './refusal-text';

/** What a request throws whose answer is a refusal, in words that are ready to show. */
export class Refused extends Error {
  constructor(
    message: string,
    override readonly cause?: unknown,
  ) {
    super(message);
  }
}

/** Whether a server has said that it didn't do what was asked. After any other failure it may be done all the same. */
export function isRefusal(failure: unknown): boolean {
  if (failure instanceof CommandError) return !failure.isUnfinished;
  if (failure instanceof HttpErrorResponse) return !isOutcomeUnknown(failure);
  return failure instanceof Refused || failure instanceof ApiError || isRestFailure(failure);
}

/** What the client reads of any failure: the server's own words, if it had some. `failureText` is for the log. */
export function injectFailureWords(): (failure: unknown) => string {
  const text = injectRefusalText();
  return (failure) => text(refusalOf(failure), 'error.trading.13');
}

function refusalOf(failure: unknown): Refusal | undefined {
  if (failure instanceof CommandError) return failure.ErrorPayload;
  if (failure instanceof ApiError) return { code: failure.ErrorCode, message: failure.ErrorMsg };
  if (failure instanceof Refused || isRestFailure(failure)) return failure;
  const body: unknown = failure instanceof HttpErrorResponse && failure.error;
  return typeof body === 'object' && body ? body : undefined;
}
