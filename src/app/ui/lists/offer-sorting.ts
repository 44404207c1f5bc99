import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Action, type Selector, Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { switchMap, withLatestFrom } from 'rxjs';
import { selectOnce } from '@core/state/select-once';
import { selectCurrentAccount } from '@store/accounts/selectors';
import type { SortItem } from '@store/sorting/actions';

/**
 * Tells the sort menu how a list can be sorted: by fields of its records, each with the key of its name. To be
 * called where services can be injected.
 */
export function offerSorting(
  fields: readonly (readonly [field: number, key: string])[],
  selectCurrent: Selector<object, number>,
  setup: (sorting: { items: readonly SortItem[]; current: number }) => Action,
): void {
  const store = inject(Store);
  const translations = inject(TranslateService);
  store
    .pipe(
      selectOnce(selectCurrentAccount),
      switchMap(({ currency }) =>
        translations.get(
          fields.map(([, key]) => key),
          { accountCurrency: currency },
        ),
      ),
      withLatestFrom(store.select(selectCurrent)),
      takeUntilDestroyed(),
    )
    .subscribe(([texts, current]: [Record<string, string>, number]) => {
      const items = fields.map(([field, key]) => ({ field, text: texts[key] ?? key }));
      store.dispatch(setup({ items, current }));
    });
}
