import type { ErrorHandler } from '@angular/core';
import { EMPTY, type MonoTypeOperatorFunction, catchError } from 'rxjs';
import type { Logger } from '../log/logger.service';
import { failureText } from './command-error';

/** Writes a failure to the log. */
export const toLog = (logger: Logger) => (failure: unknown) => logger.error(failureText(failure));

const endAfter = <Value>(tell: (failure: unknown) => void): MonoTypeOperatorFunction<Value> =>
  catchError((failure: unknown) => {
    tell(failure);
    return EMPTY;
  });

/** A failure goes to the log, and the stream ends like that of a lost request. */
export const logFailure = <Value>(logger: Logger) => endAfter<Value>(toLog(logger));

/** The same for a failure that the app's error handler is to hear of. */
export const reportFailure = <Value>(errors: ErrorHandler) =>
  endAfter<Value>((failure) => errors.handleError(failure));
