/*
 * Turns what the client types, scrolls to and taps into store actions, and reads results, history
 * and popular lists back as signals. Text goes out through search(), and further pages through
 * findMore(); a retry or a change of filters repeats the current criteria through searchAgain(). A
 * tapped row leaves by one of three subjects that the opener may pass in, reduced to a symbol and
 * a feed id. The component doesn't navigate or edit a list itself.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { type Observable, Subject, tap } from 'rxjs';
import { COUNTRIES } from '@core/locale/country-provider';
import { selectIsCashAccount } from '@store/accounts/selectors';
import {
  appendSearchHistory,
  clearSearch,
  clearSearchHistory,
  refreshSelected,
  searchInstruments,
  searchMore,
} from '@store/search/actions';
import type { InstrumentSearchRow } from '@store/search/model';
import {
  selectHistorySearchResults,
  selectPopularSearchResults,
  selectSearchCriteria,
  selectSearchError,
  selectSearchFilter,
  selectSearchInProgress,
  selectSearchResults,
  selectSearchResultsBottomed,
} from '@store/search/selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { RecreateViewKeyDirective } from '@ui/elements/recreate-view-key.directive';
import { HeaderComponent, type HeaderIcon } from '@ui/header/header.component';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { defaultModalOptions } from '@ui/modal/modal-options';
import { ModalService } from '@ui/modal/modal.service';
import { SearchInputComponent } from '@ui/search-input/search-input.component';
import { ErrorComponent, retrying } from '@ui/status/error.component';
import { ChartApiService } from '../chart/engine/chart-api.service';
import { InstrumentSearchFilterModalComponent } from './filter/instrument-search-filter-modal.component';
import { InstrumentReadyListsComponent } from './instrument-ready-lists.component';
import { InstrumentSearchListComponent } from './instrument-search-list.component';
import { INSTRUMENT_SEARCH_ICONS, type InstrumentPick, type InstrumentSearchOptions } from './search-options';

/** Finds an instrument. What becomes of it is up to whoever opened the search, and hears of it by the relays. */
@Component({
  selector: 'kx-instrument-search',
  imports: [
    ErrorComponent,
    HeaderComponent,
    IconButtonComponent,
    InstrumentReadyListsComponent,
    InstrumentSearchListComponent,
    ProcessingActionDirective,
    RecreateViewKeyDirective,
    SearchInputComponent,
    TranslatePipe,
  ],
  templateUrl: './instrument-search.component.html',
  host: { class: 'ion-page bg-surface' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentSearchComponent {
  /**
   * An object that is passed in replaces this default whole and isn't merged with it: one without
   * popularViewEnabled turns the popular lists off.
   */
  readonly opts = input<InstrumentSearchOptions>({
    defaultViewEnabled: true,
    popularViewEnabled: true,
    historyViewEnabled: true,
  });
  readonly header = input<{ leftIcon?: HeaderIcon; rightIcon?: HeaderIcon }>({});
  /**
   * The default subjects have no listeners, so a pick sent to one is simply dropped and an opener
   * need pass only those it cares about. The input is read at each tap, so a subject set later
   * gets the picks from then on.
   */
  readonly instrumentSelected = input(new Subject<InstrumentPick>());
  readonly instrumentRemoved = input(new Subject<InstrumentPick>());
  readonly instrumentViewed = input(new Subject<InstrumentPick>());

  protected readonly icons = inject(INSTRUMENT_SEARCH_ICONS);
  private readonly modals = inject(ModalService);
  private readonly store = inject(Store);
  /**
   * Has to stand above the selectors built with it, since field initialisers run from top to
   * bottom.
   */
  private readonly countries = inject(COUNTRIES).getSystemCountries();
  private readonly filter = this.store.selectSignal(selectSearchFilter);
  private readonly isCashAccount = this.store.selectSignal(selectIsCashAccount);
  /**
   * Both selectors are built once, up front. When the kind of account changes, `popular` only
   * switches from one signal to the other.
   */
  private readonly popularLists = {
    cash: this.store.selectSignal(selectPopularSearchResults(this.countries, 'cash')),
    margin: this.store.selectSignal(selectPopularSearchResults(this.countries, 'margin')),
  };

  protected readonly inProgress = this.store.selectSignal(selectSearchInProgress);
  protected readonly isError = this.store.selectSignal(selectSearchError);
  protected readonly criteria = this.store.selectSignal(selectSearchCriteria);
  protected readonly retry = retrying(() => this.searchAgain());
  /**
   * Raw results, which `results` below filters. With [] and a search in progress the view gets
   * undefined; with three rows and a search in progress it keeps the three; once the search is
   * over, [] comes through as a real empty result.
   */
  private readonly found = this.store.selectSignal(selectSearchResults(this.countries));
  /** That the last search found nothing says nothing about the next one. */
  protected readonly results = computed(() =>
    this.inProgress() && !this.found()?.length ? undefined : this.found(),
  );
  protected readonly areAllFound = this.store.selectSignal(selectSearchResultsBottomed);
  protected readonly viewed = this.store.selectSignal(selectHistorySearchResults(this.countries));
  protected readonly popular = computed(() => this.popularLists[this.isCashAccount() ? 'cash' : 'margin']());
  /**
   * A missing filter and one of size 0 both count as unfiltered.
   */
  protected readonly isFiltered = computed(() => !!this.filter()?.size);

  constructor() {
    // most searches end at a chart
    inject(ChartApiService).loadEngine();
    // Registered here but dispatched only at teardown, so it goes out once, whichever way the
    // search is closed.
    inject(DestroyRef).onDestroy(() => this.store.dispatch(refreshSelected()));
  }

  /**
   * Null and the empty string both clear the search instead of looking for nothing.
   */
  protected search(text: string | null): void {
    this.store.dispatch(text ? searchInstruments({ searchCriteria: text }) : clearSearch());
  }

  protected findMore(): void {
    this.store.dispatch(searchMore());
  }

  /**
   * An arrow function in a field, so that it keeps `this` when handed over as a value. The search
   * is repeated for each value that the modal's observable emits, and only while the returned
   * observable is subscribed.
   */
  protected readonly chooseFilters = (): Observable<unknown> =>
    this.modals
      .showFullScreenModal({ ...defaultModalOptions, component: InstrumentSearchFilterModalComponent })
      .pipe(tap(() => this.searchAgain()));

  /**
   * Without criteria this still searches, with '', where search('') would clear. Filters can thus
   * be applied before anything is typed.
   */
  private searchAgain(): void {
    this.store.dispatch(searchInstruments({ searchCriteria: this.criteria() ?? '' }));
  }

  /**
   * The history is written first, because a listener may close the search as soon as it hears of
   * the pick. Only the symbol goes into the history action, not the feed.
   */
  protected view(row: InstrumentSearchRow): void {
    this.store.dispatch(appendSearchHistory({ symbol: row.instrument.ticker }));
    this.instrumentViewed().next(pickOf(row));
  }

  /**
   * The flag on the row picks the relay: a selected row goes to instrumentRemoved, any other to
   * instrumentSelected. The flag itself is left as it is.
   */
  protected act(row: InstrumentSearchRow): void {
    (row.selected ? this.instrumentRemoved() : this.instrumentSelected()).next(pickOf(row));
  }

  protected clearViewed(): void {
    this.store.dispatch(clearSearchHistory());
  }
}

/**
 * The feed id may be undefined when the app doesn't know the feed; it is passed on like that, and
 * listeners check it with hasFeed.
 */
const pickOf = ({ instrument, feed }: InstrumentSearchRow): InstrumentPick => ({
  symbol: instrument.ticker,
  feedId: feed.feedId,
});
