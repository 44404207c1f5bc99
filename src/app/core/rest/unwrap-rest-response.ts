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

export const isRestFailure = (answer: unknown): answer is RestFailure =>
  typeof answer === 'object' &&
  answer !== null &&
  'code' in answer &&
  answer.code === ErrorResponseCode.Error;
