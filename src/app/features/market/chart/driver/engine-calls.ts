import { ErrorHandler, inject } from '@angular/core';

/** Calls the engine. What it refuses is reported, and the next call is made all the same. */
export function engineCalls(): (call: () => void) => void {
  const errors = inject(ErrorHandler);
  return (call) => {
    try {
      call();
    } catch (failure) {
      errors.handleError(failure);
    }
  };
}
