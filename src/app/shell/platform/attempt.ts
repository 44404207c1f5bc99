import { inject } from '@angular/core';
import { failureText } from '@core/errors/command-error';
import { LOGGER } from '@core/tokens';

/** Gives a way to call a plugin or a library such that its failure is logged, and answers with nothing. */
export function injectAttempt() {
  const logger = inject(LOGGER);
  return async <Result>(prefix: string, call: () => Promise<Result>): Promise<Result | undefined> => {
    try {
      return await call();
    } catch (error) {
      logger.error(`${prefix} ${failureText(error)}`);
      return undefined;
    }
  };
}
