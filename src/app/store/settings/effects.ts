import { ErrorHandler, inject } from '@angular/core';
import { Actions, createEffect } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { catchError, concatMap, EMPTY, filter, map, merge, mergeMap, type Observable, skip } from 'rxjs';
import { IndexedDbStorageService, IndexedDbStoreName } from '@core/storage/indexed-db-storage.service';
import { StorageService } from '@core/storage/storage.service';
import { APP_ENVIRONMENT } from '@core/tokens';
import { selectChartIndicators } from '../charts/selectors';
import { type ConfigDocument, defaultConfigDocument, storedSettings } from './stored-settings';

/** Changes of one setting wait for each other: each starts from what the one before has written. */
export const keepSettings$ = createEffect(
  () => {
    const actions = inject(Actions);
    const storage = inject(StorageService);
    const changeDocument = configDocument();
    const reported = reportFailure();
    const settings = storedSettings(inject(APP_ENVIRONMENT)).map(({ key, types, change, inDocument }) =>
      actions.pipe(
        filter(({ type }) => types.includes(type)),
        concatMap((action) =>
          storage.getItem(key).pipe(
            map((stored) => change(stored, action)),
            concatMap((value) => storage.setItem(key, value).pipe(map(() => inDocument(value)))),
            reported,
          ),
        ),
      ),
    );
    return merge(...settings).pipe(mergeMap((change) => changeDocument(change).pipe(reported)));
  },
  { functional: true, dispatch: false },
);

export const keepIndicators$ = createEffect(
  () => {
    const changeDocument = configDocument();
    const reported = reportFailure();
    return inject(Store)
      .select(selectChartIndicators)
      .pipe(
        filter((indicators) => indicators !== null),
        // the first ones have just been read
        skip(1),
        map((indicators) => [...indicators].map(([key, settings]) => ({ key, settings }))),
        mergeMap((chartIndicators) => changeDocument({ chartIndicators }).pipe(reported)),
      );
  },
  { functional: true, dispatch: false },
);

function configDocument() {
  const store = inject(IndexedDbStorageService).getStorage(IndexedDbStoreName.CONFIG);
  return (change: Partial<ConfigDocument>) =>
    store.changeItem<ConfigDocument>('default', (document = defaultConfigDocument) => ({
      ...document,
      ...change,
    }));
}

/** What can't be stored is lost with the run; the next change is stored again. */
function reportFailure() {
  const errors = inject(ErrorHandler);
  return <Value>(work: Observable<Value>): Observable<Value> =>
    work.pipe(
      catchError((error: unknown) => {
        errors.handleError(error);
        return EMPTY;
      }),
    );
}
