import { HttpErrorResponse } from '@angular/common/http';
import { type OperatorFunction, map } from 'rxjs';
import { ErrorResponseCode } from './codes';
import type { RestEnvelope, RestFailure } from './operations';

/** What an answer brings; one that reports a failure becomes the stream's error, whole. */
export function unwrapRestResponse<Data>(): OperatorFunction<RestEnvelope<Data>, Data> {
  return map((answer) => {
    if (isRestFailure(answer)) throw answer;
    return answer.data;
  });
}

/** Whether a request that failed may have been carried out all the same: only a status of 4xx says that it wasn't. */
export const isOutcomeUnknown = (failure: unknown): boolean =>
  failure instanceof HttpErrorResponse && !(failure.status >= 400 && failure.status < 500);

export const isRestFailure = (answer: unknown): answer is RestFailure =>
  typeof answer === 'object' &&
  answer !== null &&
  'code' in answer &&
  answer.code === ErrorResponseCode.Error;
