/*
 * Stands between the calendar's screens and the NgRx store: state comes out as signals, and
 * changes go in as actions. It keeps no state of its own, so the header, the list and the filter
 * dialog all see the same values. Reloading and loading more carry no kind, order or filter, so
 * these have to be updated before the call.
 */
import { Injectable, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import * as Events from '@store/events/actions';
import {
  type CorpEventsFilterEntry,
  CorporateEventFilterKind,
  type CorporateEventKind,
  type SortDirection,
} from '@store/events/model';
import {
  selectCorpEventsBottomed,
  selectCorpEventsCollection,
  selectCorpEventsError,
  selectCorpEventsFilter,
  selectCorpEventsFilterByType,
  selectCorpEventsKind,
  selectCorpEventsSort,
} from '@store/events/selectors';

/** What the screens of the calendar read and change. A change of the filter drops the rows and loads none. */
@Injectable({ providedIn: 'root' })
export class CorporateEventsStoreService {
  private readonly store = inject(Store);

  readonly kind = this.store.selectSignal(selectCorpEventsKind);
  readonly sort = this.store.selectSignal(selectCorpEventsSort);
  readonly collection = this.store.selectSignal(selectCorpEventsCollection);
  readonly collectionBottomed = this.store.selectSignal(selectCorpEventsBottomed);
  readonly error = this.store.selectSignal(selectCorpEventsError);

  /**
   * May be missing, in which case the public list of filters is empty.
   */
  private readonly filter = this.store.selectSignal(selectCorpEventsFilter);
  /** A fresh array each time. */
  readonly filters = computed(() => [...(this.filter()?.values() ?? [])]);
  /**
   * Read as a single entry that may be absent; its id is needed to replace or remove it.
   */
  readonly period = this.store.selectSignal(selectCorpEventsFilterByType(CorporateEventFilterKind.DATE));
  readonly countries = this.store.selectSignal(
    selectCorpEventsFilterByType(CorporateEventFilterKind.COUNTRY),
  );
  readonly instruments = this.store.selectSignal(
    selectCorpEventsFilterByType(CorporateEventFilterKind.INSTRUMENT),
  );

  loadCorporateEvents(kind: CorporateEventKind): void {
    this.store.dispatch(Events.loadCorporateEvents({ kind }));
  }

  reloadCorporateEvents(): void {
    this.store.dispatch(Events.reloadCorporateEvents());
  }

  loadMoreCorporateEvents(): void {
    this.store.dispatch(Events.loadMoreCorporateEvents());
  }

  /** Another kind drops the rows. */
  updateCorporateEventsKind(kind: CorporateEventKind): void {
    // Naming the kind that is already set dispatches nothing and so keeps the rows.
    if (kind !== this.kind()) this.store.dispatch(Events.updateCorporateEventsKind({ kind }));
  }

  /**
   * Sets the direction alone; the caller asks for the reload afterwards.
   */
  updateSorting(sort: SortDirection): void {
    this.store.dispatch(Events.updateCorporateEventsSorting({ sort }));
  }

  /**
   * An upsert goes by id: an entry with a known id takes the place of the old one, and a new id
   * adds another filter.
   */
  updateFilters(filters: readonly CorpEventsFilterEntry[]): void {
    this.store.dispatch(Events.updateCorporateEventsFilter({ action: 'upsert', filters }));
  }

  /**
   * Only the ids matter, so whole filter entries can be passed as they are.
   */
  removeFilters(filters: readonly { id: string }[]): void {
    this.store.dispatch(Events.updateCorporateEventsFilter({ action: 'delete', filters }));
  }

  removeAllFilters(): void {
    this.store.dispatch(Events.clearCorporateEventsFilter());
  }
}
