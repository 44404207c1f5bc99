import { ErrorHandler, inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { type Action, Store } from '@ngrx/store';
import {
  concatMap,
  EMPTY,
  filter,
  map,
  merge,
  type Observable,
  type OperatorFunction,
  pairwise,
  switchMap,
  tap,
} from 'rxjs';
import { reportFailure } from '@core/errors/end-on-failure';
import { IndexedDbStorageService, IndexedDbStoreName } from '@core/storage/indexed-db-storage.service';
import { StorageService } from '@core/storage/storage.service';
import { APP_ENVIRONMENT } from '@core/tokens';
import { initChartIndicators } from '../charts/actions';
import { selectChartIndicators } from '../charts/selectors';
import {
  changedDocument,
  changedIndicators,
  type ConfigDocument,
  defaultConfigDocument,
  storedSettings,
} from './stored-settings';

type Change = (document: ConfigDocument) => ConfigDocument;

const laidOver =
  (change: Partial<ConfigDocument>): Change =>
  (document) =>
    changedDocument(document, change);

/** Each setting is written under its own key, and then into the document, which also holds the indicators. */
export const keepSettings$ = createEffect(
  () => {
    const actions = inject(Actions);
    const storage = inject(StorageService);
    const documents = inject(IndexedDbStorageService).getStorage(IndexedDbStoreName.CONFIG);
    const errors = inject(ErrorHandler);

    const settings = storedSettings(inject(APP_ENVIRONMENT)).map(({ key, types, change, inDocument }) =>
      actions.pipe(
        filter(({ type }) => types.includes(type)),
        inTurn(errors, (changes: readonly Action[]) =>
          storage.getItem(key).pipe(
            map((stored) => changes.reduce(change, stored)),
            concatMap((value) => storage.setItem(key, value).pipe(map(() => inDocument(value)))),
          ),
        ),
      ),
    );
    const store = inject(Store);
    const moved = new Map<string, string>();
    const indicators = actions.pipe(
      ofType(initChartIndicators),
      // what could not be read is still there for the next start
      switchMap(({ isUnread }) => (isUnread ? EMPTY : store.select(selectChartIndicators))),
      filter((all) => all !== null),
      // the first ones have just been read
      pairwise(),
      map(([before, now]): Change => (document) => ({
        ...document,
        chartIndicators: changedIndicators(document.chartIndicators, before, now, moved),
      })),
    );

    return merge(merge(...settings).pipe(map(laidOver)), indicators).pipe(
      inTurn(errors, (changes: readonly Change[]) =>
        documents.changeItem<ConfigDocument>('default', (document = defaultConfigDocument) =>
          changes.reduce((changed, change) => change(changed), document),
        ),
      ),
    );
  },
  { functional: true, dispatch: false },
);

/**
 * Does one piece of work after the other, each with all that has come meanwhile, so that a burst of changes is
 * written twice at most. What fails is reported and lost.
 */
function inTurn<Item, Result>(
  errors: ErrorHandler,
  work: (items: readonly Item[]) => Observable<Result>,
): OperatorFunction<Item, Result> {
  let waiting: Item[] = [];
  return (source) =>
    source.pipe(
      tap((item) => waiting.push(item)),
      concatMap(() => {
        const items = waiting;
        waiting = [];
        if (!items.length) return EMPTY;
        return work(items).pipe(reportFailure(errors));
      }),
    );
}
