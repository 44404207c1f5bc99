import { ErrorHandler, type Provider, inject } from '@angular/core';
import { META_REDUCERS, type MetaReducer } from '@ngrx/store';
import { appError, logsError } from '@core/state/actions';

/** What reporting an error dispatches: to report their failures too would never end. */
const reports: readonly string[] = [appError.type, logsError.type];

/** A reducer that throws would end the store for good. The action is lost instead, and the error reported. */
function reducerErrorPolicy(): MetaReducer {
  const errors = inject(ErrorHandler);
  return (reducer) => (state, action) => {
    try {
      return reducer(state, action);
    } catch (error) {
      if (!reports.includes(action.type)) errors.handleError(error);
      return state;
    }
  };
}

export const provideReducerErrorPolicy = (): Provider => ({
  provide: META_REDUCERS,
  useFactory: reducerErrorPolicy,
  multi: true,
});
