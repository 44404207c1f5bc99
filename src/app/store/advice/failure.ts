import { throwIfEmpty } from 'rxjs';
import { adviceFailed, type AdviceRequest } from './actions';

class LostRequest extends Error {}

/** A request that the line took along ends without an answer. */
export const answered = <Answer>() =>
  throwIfEmpty<Answer>(() => new LostRequest('A request of the automated advice got no answer'));

export const failureOf = (request: AdviceRequest) => (error: unknown) =>
  adviceFailed({ request, isLost: error instanceof LostRequest });
