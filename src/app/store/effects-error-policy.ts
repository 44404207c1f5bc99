import { inject, type ErrorHandler, type Provider } from '@angular/core';
import { EFFECTS_ERROR_HANDLER, type EffectsErrorHandler } from '@ngrx/effects';
import { catchError, EMPTY, of, retry } from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { LOGGER } from '@core/tokens';

const RESTARTS = 1000;

/** An effect that fails is reported and listens again; one that does nothing but fail is given up in the end. */
function effectsErrorPolicy(): EffectsErrorHandler {
  const logger = inject(LOGGER);
  return (effect, errorHandler: ErrorHandler) =>
    effect.pipe(
      retry({
        count: RESTARTS,
        delay: (error: unknown) => {
          errorHandler.handleError(error);
          return of(true);
        },
      }),
      catchError((error: unknown) => {
        logger.error(`An effect stays off after ${RESTARTS} restarts: ${failureText(error)}`);
        return EMPTY;
      }),
    );
}

export const provideEffectsErrorPolicy = (): Provider => ({
  provide: EFFECTS_ERROR_HANDLER,
  useFactory: effectsErrorPolicy,
});
