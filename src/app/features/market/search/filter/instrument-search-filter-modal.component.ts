/*
 * Lets the client narrow the instrument search by category, country and copy trading. It holds no
 * draft: the signals read the chosen filters from the store through
 * `InstrumentSearchFilterService`, and each handler writes back through the same service, after
 * which the chips and marks follow. Closing the modal therefore neither applies nor undoes
 * anything.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { AppService } from '@core/app.service';
import { stopEvent } from '@core/stop-event';
import { COMMON_ICONS } from '@core/tokens';
import { InstrumentCategory } from '@sdk/instruments/instrument';
import { type InstrumentSearchFilterEntry, InstrumentSearchFilterKind } from '@store/search/model';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { ChipsFilterComponent, type FilterChip } from '@ui/chips-filter/chips-filter.component';
import { IonIcon } from '@ui/elements/ion-icon';
import { ModalOpener } from '@ui/modal/modal-opener';
import { injectClose } from '@ui/modal/own-modal';
import { PageComponent } from '@ui/page/page.component';
import { showCountryList } from './instrument-search-countries.component';
import { InstrumentSearchFilterService } from './instrument-search-filter.service';

const { CATEGORY, COUNTRY, TANDIX } = InstrumentSearchFilterKind;

/**
 * The entries are made once and carry fixed ids, by which the store's choice is matched to a chip
 * and a filter is removed again. The order here is the order of the chips.
 */
const categories = [
  InstrumentCategory.CATEGORY_FOREX,
  InstrumentCategory.CATEGORY_STOCK,
  InstrumentCategory.CATEGORY_FUTURE,
  InstrumentCategory.CATEGORY_PRECIOUS_METALS,
  InstrumentCategory.CATEGORY_ETF,
  InstrumentCategory.CATEGORY_INDEX,
  InstrumentCategory.CATEGORY_OIL,
].map(
  (category) =>
    ({
      id: `instruments-category-${category}`,
      type: CATEGORY,
      text: `instruments.category.${category}`,
      category,
    }) satisfies InstrumentSearchFilterEntry,
);
/**
 * Switching on and off must use the same id, so both take this one entry.
 */
const copyTradingEntry = { id: 'instruments-copy-trading', type: TANDIX, value: true } as const;

interface CategoryChip extends FilterChip {
  /** None stands for all categories. */
  entry?: (typeof categories)[number];
}

@Component({
  selector: 'kx-instrument-search-filter-modal',
  imports: [
    BackButtonComponent,
    ChipsFilterComponent,
    IonIcon,
    IonToggle,
    PageComponent,
    ProcessingActionDirective,
    TranslatePipe,
  ],
  templateUrl: './instrument-search-filter-modal.component.html',
  host: { class: 'ion-page bg-surface' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentSearchFilterModalComponent {
  protected readonly service = inject(InstrumentSearchFilterService);
  protected readonly icons = inject(COMMON_ICONS);
  /**
   * Read once, when the modal is created; copy trading is offered for this jurisdiction alone.
   */
  protected readonly offersCopyTrading = inject(AppService).getJurisdiction() === 'BZ';
  private readonly closeModal = injectClose();
  private readonly opener = inject(ModalOpener);

  protected readonly filters = toSignal(this.service.filters$);
  /**
   * `requireSync` relies on the store giving its current state on subscription. It keeps undefined
   * out of the type, so the signal can be handed to the country list as it is.
   */
  protected readonly countries = toSignal(this.service.filterByType$(COUNTRY), { requireSync: true });
  protected readonly copyTrading = toSignal(this.service.filterByType$(TANDIX));
  /**
   * For categories the choice is a list of ids, not of whole entries.
   */
  private readonly chosenIds = toSignal(this.service.filterByType$(CATEGORY), { requireSync: true });
  /**
   * Wrapped as objects, the form in which `removeFilters` takes them.
   */
  protected readonly chosenCategories = computed(() => this.chosenIds().map((id) => ({ id })));
  /**
   * The first chip has no `entry` and is selected exactly when no category is chosen. With two
   * categories chosen, those two chips are selected and the first is not.
   */
  protected readonly categories = computed((): CategoryChip[] => [
    { text: 'tandix.filter.time.all', static: true, selected: !this.chosenIds().length },
    ...categories.map((entry) => ({
      text: entry.text,
      static: true,
      selected: this.chosenIds().includes(entry.id),
      entry,
    })),
  ]);

  /**
   * `selected` is the chip's state before the change. A selected category is removed; another is
   * added beside those already chosen. The chip for all removes the chosen categories but leaves
   * countries and copy trading, and does nothing when it is selected already.
   */
  protected toggleCategory({ entry, selected }: CategoryChip): void {
    if (selected && entry) this.service.removeFilters([entry]);
    else if (entry) this.service.updateFilters([entry]);
    else if (!selected) this.service.removeFilters(this.chosenCategories());
  }

  /**
   * An arrow field, so that it keeps `this` when it is passed on as a value. Removing needs just
   * the country's id, while adding must also say which kind of filter it is.
   */
  protected readonly chooseCountries = (): Observable<unknown> =>
    showCountryList(this.opener, this.countries, (country, isChosen) =>
      isChosen
        ? this.service.removeFilters([country])
        : this.service.updateFilters([{ ...country, type: COUNTRY }]),
    );

  protected switchCopyTrading(isOn: boolean): void {
    if (isOn) this.service.updateFilters([copyTradingEntry]);
    else this.service.removeFilters([copyTradingEntry]);
  }

  /**
   * Clears one group: just the entries handed in are removed, and the other filters stay.
   */
  protected reset(event: Event, entries: readonly Pick<InstrumentSearchFilterEntry, 'id'>[]): void {
    stopEvent(event);
    this.service.removeFilters(entries);
  }

  /**
   * Unlike `reset`, this empties the whole filter, whatever its kinds.
   */
  protected resetAll(event: Event): void {
    stopEvent(event);
    this.service.removeAllFilters();
  }

  protected close(event: Event): void {
    stopEvent(event);
    this.closeModal();
  }
}
