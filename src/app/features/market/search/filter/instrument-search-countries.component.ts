/*
 * Lists the system's countries in a modal and marks those that a filter holds. The list keeps no
 * choice of its own: a tap calls the opener's `toggle`, which changes the filter, and the mark
 * follows once the `entries` signal gives the new choice. `showCountryList` is the way in for both
 * filters.
 */
import { ChangeDetectionStrategy, Component, type Signal, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COUNTRIES } from '@core/locale/country-provider';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';
import type { ModalOpener } from '@ui/modal/modal-opener';
import { ModalSize } from '@ui/modal/modal-options';
import { SheetHandleComponent } from '@ui/modal/sheet-handle.component';

/**
 * A signal rather than a plain list, so that an open modal sees what is chosen after it was
 * opened.
 */
type ChosenCountries = Signal<readonly { code: string }[]>;
/** Gets a filter's chip for the country, and whether the filter has it now. */
type CountryToggle = (
  country: { id: string; text: string; code: string; searchCode: string },
  isChosen: boolean,
) => void;

/** The countries that a filter can name: that of the search, and that of the calendar. */
@Component({
  selector: 'kx-instrument-search-countries',
  imports: [IonIcon, SheetHandleComponent, TranslatePipe],
  template: `
    <kx-sheet-handle />
    <h2 class="px-5 pb-2">{{ 'corp-events.header.selectcountries' | translate }}</h2>
    <div class="min-h-0 flex-1 overflow-auto pb-3">
      @for (country of countries; track country.code) {
        @let isChosen = chosen().has(country.code);
        <button
          type="button"
          class="flex min-h-12 w-full items-center gap-3 px-5 -outline-offset-2 active:bg-pressed"
          [attr.aria-pressed]="isChosen"
          (click)="toggle()(country, isChosen)"
        >
          <img
            alt=""
            class="size-6 rounded-full object-cover"
            [src]="'assets/flags/' + country.code + '.svg'"
          />
          <span class="flex-1">{{ country.text }}</span>
          @if (isChosen) {
            <ion-icon aria-hidden="true" class="kx-icon" color="primary" [src]="checkIcon" />
          }
        </button>
      }
    </div>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentSearchCountriesComponent {
  /**
   * An input that holds a signal, hence the double call `entries()()` below: the first gets the
   * signal, the second its list.
   */
  readonly entries = input.required<ChosenCountries>();
  readonly toggle = input.required<CountryToggle>();

  protected readonly checkIcon = inject(COMMON_ICONS).check;
  private readonly provider = inject(COUNTRIES);

  /**
   * Built once for each opened list. The name is looked up by the code in upper case and falls
   * back to the system's own name, while the flag file and the comparison with the chosen entries
   * use the code as it is. `searchCode` keeps the system's name, whatever the language of `text`.
   */
  protected readonly countries = Object.values(this.provider.getSystemCountries()).map(({ code, name }) => ({
    id: code,
    text: this.provider.getCountryName(code.toUpperCase()) ?? name,
    code,
    searchCode: name,
  }));
  /**
   * A set, since the template asks it about each country in the list.
   */
  protected readonly chosen = computed(() => new Set(this.entries()().map(({ code }) => code)));
}

/** The list stays open while countries are tapped. */
export const showCountryList = (opener: ModalOpener, entries: ChosenCountries, toggle: CountryToggle) =>
  opener.open({
    // The class is given directly, with no import to wait for, as it stands in this file.
    load: () => InstrumentSearchCountriesComponent,
    props: { entries, toggle },
    classes: ['kx-modal', ModalSize.EIGHTY],
    resultWhen: 'closed',
  });
