/*
 * Stands between the filter screens and the search filter in the store. Reading goes through
 * selectors and writing through actions, with no copy kept here, so whoever subscribes sees a
 * change made by any other user of the service.
 */
import { Injectable, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import type { Observable } from 'rxjs';
import { clearSearchFilter, updateSearchFilter } from '@store/search/actions';
import type {
  ChosenFilters,
  InstrumentSearchFilterEntry,
  InstrumentSearchFilterKind,
} from '@store/search/model';
import { selectSearchFilter, selectSearchFilterByType } from '@store/search/selectors';

/** What narrows the search for instruments. The client need not confirm: each change holds at once. */
@Injectable({ providedIn: 'root' })
export class InstrumentSearchFilterService {
  private readonly store = inject(Store);

  readonly filters$ = this.store.select(selectSearchFilter);

  /**
   * The result's type follows the kind asked for.
   */
  filterByType$<Kind extends InstrumentSearchFilterKind>(kind: Kind): Observable<ChosenFilters[Kind]> {
    return this.store.select(selectSearchFilterByType(kind));
  }

  /**
   * Entries that are not named here stay in the filter.
   */
  updateFilters(filters: readonly InstrumentSearchFilterEntry[]): void {
    this.store.dispatch(updateSearchFilter({ action: 'upsert', filters }));
  }

  /**
   * The id is enough, so callers may pass whole entries or bare `{ id }` objects.
   */
  removeFilters(filters: readonly Pick<InstrumentSearchFilterEntry, 'id'>[]): void {
    this.store.dispatch(updateSearchFilter({ action: 'delete', filters }));
  }

  removeAllFilters(): void {
    this.store.dispatch(clearSearchFilter());
  }
}
