/*
 * Turns the rating's one filter list into chips, icon states and a search text, and sends the
 * client's changes back to it. The filter, the sort direction and the favourites flag live in
 * CopyStoreService; only isSearching is kept here, and it decides whether the search field exists
 * at all. Search, sorting and the removal of chips change the store first and ask for reloadRating
 * afterwards, so that order has to stay. The filter dialog reloads when it emits, and the
 * favourites button calls the store straight from the template.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import type { RatingFilterEntry } from '@store/copy/model';
import { ChipsFilterComponent } from '@ui/chips-filter/chips-filter.component';
import { EnterDirective } from '@ui/forms/enter.directive';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { SearchInputComponent } from '@ui/search-input/search-input.component';
import { CopyModalService } from '../copy-modal.service';
import { CopyStoreService } from '../copy-store.service';
import { MainHeaderComponent } from '../pages/main-header.component';
import { isAllPeriods, chipsOf, entryOf } from './filter-rules';

/** The header with the rating's tools: favourites, search, order, filter and its chips. */
@Component({
  selector: 'kx-rating-header',
  imports: [
    ChipsFilterComponent,
    EnterDirective,
    IconButtonComponent,
    MainHeaderComponent,
    SearchInputComponent,
    TranslatePipe,
  ],
  template: `
    @let favorites = storeService.ratingFavorites();
    @let ascends = storeService.ratingSort() === 1;
    <kx-main-header>
      <kx-icon-button
        label="tandix.filter.favorites"
        [iconClass]="favorites ? 'text-primary' : 'text-light'"
        [icon]="icons.heart"
        [pressed]="favorites"
        (click)="storeService.showFavoritesRating(!favorites)"
      />
      <kx-icon-button
        label="utils.search"
        [color]="searchText() ? 'primary' : 'medium'"
        [icon]="icons.search"
        (click)="isSearching.set(true)"
      />
      <kx-icon-button
        color="medium"
        [icon]="ascends ? icons.asc : icons.desc"
        [label]="ascends ? 'tandix.filter.sort.desc' : 'tandix.filter.sort.asc'"
        (click)="sort(ascends ? -1 : 1)"
      />
      <kx-icon-button
        label="tandix.filter.header"
        [color]="isFiltered() ? 'primary' : 'medium'"
        [icon]="isFiltered() ? icons.filter_marked : icons.filter"
        (click)="openFilterModal()"
      />
    </kx-main-header>
    @if (isSearching()) {
      <button
        type="button"
        class="fixed inset-0 z-20 bg-black/20"
        [attr.aria-label]="'utils.cancel' | translate"
        (click)="isSearching.set(false)"
      ></button>
      <kx-search-input
        #field
        class="absolute inset-x-4 bottom-1 z-20"
        [autofocus]="true"
        [placeholder]="'tandix.filter.search' | translate"
        (keydown.escape)="isSearching.set(false)"
        (kxEnter)="search(field.InputValue ?? '')"
      />
    }
    @if (active().length) {
      <div class="flex items-center gap-2 px-4">
        <kx-chips-filter class="min-w-0 flex-1" [filters]="chips()" (filterClear)="removeFilter($event)" />
        @if (chips().length > 2) {
          <button
            type="button"
            class="min-h-touch shrink-0 px-2 text-sm text-primary"
            (click)="removeAllFilters()"
          >
            {{ 'utils.clearall' | translate }}
          </button>
        }
      </div>
    }
  `,
  host: { class: 'relative block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RatingHeaderComponent {
  private readonly copyModalService = inject(CopyModalService);
  private readonly searchField = viewChild(SearchInputComponent);

  protected readonly storeService = inject(CopyStoreService);
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly isSearching = signal(false);
  /**
   * Built from the whole filter list, while the template shows the chip row only if active() has
   * entries. A list that holds nothing but an all-periods entry therefore shows no row.
   */
  protected readonly chips = computed(() => chipsOf(this.storeService.ratingFilter()));
  protected readonly active = computed(() =>
    this.storeService.ratingFilter().filter((entry) => !isAllPeriods(entry)),
  );
  /**
   * Splits the entries by their enabled flag: one enabled entry is enough to mark the filter icon,
   * while a search leaves that icon alone and colours the search icon through searchText.
   */
  protected readonly isFiltered = computed(() => this.active().some(({ enabled }) => enabled));
  /**
   * A search is an entry that isn't enabled but has a value. With { enabled: false, value: 'abc' }
   * in the list this gives 'abc'; with enabled entries alone it gives an empty string.
   */
  protected readonly searchText = computed(
    () => this.active().find(({ enabled, value }) => !enabled && value)?.value ?? '',
  );

  constructor() {
    // The field is created anew each time isSearching turns true, so the effect runs on its
    // appearance and puts the current search back into it.
    effect(() => {
      const field = this.searchField();
      // Untracked, so that only a new field triggers the effect. Were searchText a dependency, a
      // change of the filter would overwrite what the client is typing.
      if (field) untracked(() => (field.InputValue = this.searchText()));
    });
  }

  /**
   * Takes the text as an account number if Number() makes something other than zero of it, and as
   * a name otherwise: '12345' goes to account_id, 'abc' and '0' to strategy_name. The entry keeps
   * the text as typed.
   */
  protected search(text: string): void {
    this.isSearching.set(false);
    if (text) {
      const field = this.storeService
        .filterConfig()
        ?.fields.get(Number(text) ? 'account_id' : 'strategy_name');
      // Without a filter config, or without that field in it, the search box is already closed but
      // the filter stays as it was and nothing is reloaded.
      if (!field) return;
      this.storeService.updateFilters([entryOf(field, text)]);
    } else {
      // An empty search takes back the earlier one: it removes the active entries that aren't
      // enabled and leaves the enabled filters in force.
      this.storeService.removeFilters(this.active().filter(({ enabled }) => !enabled));
    }
    this.storeService.reloadRating();
  }

  /**
   * 1 is ascending, as the template's comparison with ratingSort() shows. The button passes the
   * opposite of the present direction.
   */
  protected sort(direction: 1 | -1): void {
    this.storeService.updateSorting(direction);
    this.storeService.reloadRating();
  }

  protected openFilterModal(): void {
    // Reloads once for each value the dialog's stream emits; if it completes without one, the
    // rating stays as it is.
    this.copyModalService.showRatingFilter().subscribe(() => this.storeService.reloadRating());
  }

  protected removeFilter(entry: RatingFilterEntry): void {
    this.storeService.removeFilter(entry);
    this.storeService.reloadRating();
  }

  /**
   * One change and one reload for the whole list, instead of a request for each chip.
   */
  protected removeAllFilters(): void {
    this.storeService.removeAllFilters();
    this.storeService.reloadRating();
  }
}
