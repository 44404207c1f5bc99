/*
 * Turns the error that ended a request into `adviceFailed`, counting as lost also a change that
 * the server may have carried out.
 */
import { CommandError } from '@core/errors/command-error';
import { LostRequest } from '../effects';
import { adviceFailed, type AdviceRequest } from './actions';

export const isChange = (request: AdviceRequest) => request === 'start' || request === 'close';

export const failureOf = (request: AdviceRequest) => (error: unknown) => {
  // An unfinished load has changed nothing, so it doesn't count here.
  const mayBeDone = isChange(request) && error instanceof CommandError && error.isUnfinished;
  return adviceFailed({ request, isLost: error instanceof LostRequest || mayBeDone });
};
