import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { COUNTRIES } from '@core/locale/country-provider';
import { COMMON_ICONS } from '@core/tokens';
import { type InstrumentSearchFilterEntry, InstrumentSearchFilterKind } from '@store/search/model';
import { SheetHandleComponent } from '@ui/modal/sheet-handle.component';
import { InstrumentSearchFilterService } from './instrument-search-filter.service';

const { COUNTRY } = InstrumentSearchFilterKind;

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
          (click)="isChosen ? service.removeFilters([country]) : service.updateFilters([country])"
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
  protected readonly service = inject(InstrumentSearchFilterService);
  protected readonly checkIcon = inject(COMMON_ICONS).check;
  private readonly provider = inject(COUNTRIES);

  protected readonly countries = Object.values(this.provider.getSystemCountries()).map(
    ({ code, name }) =>
      ({
        id: code,
        type: COUNTRY,
        text: this.provider.getCountryName(code.toUpperCase()) ?? name,
        code,
        searchCode: name,
      }) satisfies InstrumentSearchFilterEntry,
  );
  private readonly entries = toSignal(this.service.filterByType$(COUNTRY), { requireSync: true });
  protected readonly chosen = computed(() => new Set(this.entries().map(({ code }) => code)));
}
