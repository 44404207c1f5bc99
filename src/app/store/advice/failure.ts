import { throwIfEmpty } from 'rxjs';
import { CommandError } from '@core/errors/command-error';
import { adviceFailed, type AdviceRequest } from './actions';

class LostRequest extends Error {}

/** A request that the line took along ends without an answer. */
export const answered = <Answer>() =>
  throwIfEmpty<Answer>(() => new LostRequest('A request of the automated advice got no answer'));

export const isChange = (request: AdviceRequest) => request === 'start' || request === 'close';

export const failureOf = (request: AdviceRequest) => (error: unknown) => {
  const mayBeDone = isChange(request) && error instanceof CommandError && error.isUnfinished;
  return adviceFailed({ request, isLost: error instanceof LostRequest || mayBeDone });
};
