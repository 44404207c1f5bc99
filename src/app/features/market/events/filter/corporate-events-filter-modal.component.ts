/*
 * Lets the user narrow the calendar by period, countries and instruments. Choices go straight into
 * the shared store service, so the dialog holds no draft and closing it neither confirms nor
 * undoes them. A ready period is turned into dates here, while own dates, countries and
 * instruments are chosen in further dialogs. Both ways of choosing a period end in the same
 * private method, which keeps a single date entry.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { filter, tap } from 'rxjs';
import { stopEvent } from '@core/stop-event';
import { dayjs } from '@core/text/dates';
import { COMMON_ICONS } from '@core/tokens';
import {
  CorporateEventFilterKind,
  CorporateEventPeriod,
  type DateRange,
  rangeOf,
  rangeText,
} from '@store/events/model';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { ChipsFilterComponent } from '@ui/chips-filter/chips-filter.component';
import { IonIcon } from '@ui/elements/ion-icon';
import { injectClose } from '@ui/modal/own-modal';
import { PageComponent } from '@ui/page/page.component';
import { InstrumentSearchModalService } from '../../search/instrument-search-modal.service';
import { CorporateEventsStoreService } from '../corporate-events-store.service';
import { CorporateEventsModalService } from './corporate-events-modal.service';
import { FilterOrderPipe } from './filter-order.pipe';
import { readyPeriods } from './periods';

/** Narrows the calendar. Whoever opens it loads the events again when it closes. */
@Component({
  selector: 'kx-corporate-events-filter-modal',
  imports: [
    BackButtonComponent,
    ChipsFilterComponent,
    FilterOrderPipe,
    IonButton,
    IonIcon,
    PageComponent,
    ProcessingActionDirective,
    TranslatePipe,
  ],
  templateUrl: './corporate-events-filter-modal.component.html',
  host: { class: 'ion-page bg-surface' },
  providers: [CorporateEventsModalService, InstrumentSearchModalService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CorporateEventsFilterModalComponent {
  protected readonly storeService = inject(CorporateEventsStoreService);
  protected readonly readyPeriods = readyPeriods;
  protected readonly other = CorporateEventPeriod.OTHER;
  private readonly icons = inject(COMMON_ICONS);
  private readonly dialogs = inject(CorporateEventsModalService);
  /**
   * Called without a result, as the choices are already in the store.
   */
  private readonly closeModal = injectClose();
  private readonly texts = inject(TranslateService);

  /** None while the upcoming events are shown. */
  protected readonly period = computed(() => this.storeService.period()?.dates.type);

  /**
   * The entries are the signals themselves and not their present values, so the template has to
   * call them and follows later changes.
   */
  protected readonly pickers = [
    {
      title: 'corp-events.header.selectcountries',
      icon: this.icons.dd,
      entries: this.storeService.countries,
      open: () => this.dialogs.showCountryList(),
    },
    {
      title: 'corp-events.header.selectinstruments',
      icon: this.icons.search,
      entries: this.storeService.instruments,
      open: () => this.dialogs.showInstrumentSearchModal(),
    },
  ];

  /**
   * Choosing the current period again does nothing, which spares the rows that a filter change
   * would drop. The range is worked out from the moment of the tap and stored as dates, so it
   * doesn't move along as time passes.
   */
  protected choosePeriod({ period, text }: (typeof readyPeriods)[number]): void {
    if (period !== this.period()) this.setPeriod(period, rangeOf(period, dayjs()), text);
  }

  /**
   * A calendar closed without a range changes nothing, and the earlier period stays. Unlike a
   * ready period, a range is stored even when own dates were already chosen, because the dates
   * themselves may differ.
   */
  protected readonly chooseDates = () =>
    this.dialogs.showCalendarModal().pipe(
      filter((range) => !!range),
      tap((range) => {
        // Looked up when the range is picked, and the finished text is stored with the entry.
        // Another language chosen later doesn't rewrite it.
        const from = this.texts.instant('utils.from-dateformat');
        const to = this.texts.instant('utils.to-dateformat');
        this.setPeriod(this.other, range, rangeText(range, { from, to }));
      }),
    );

  /**
   * With no period set nothing is dispatched, so the rows aren't dropped without need.
   */
  protected resetPeriod(): void {
    const entry = this.storeService.period();
    if (entry) this.storeService.removeFilters([entry]);
  }

  /**
   * Clears the period, the countries and the instruments together and leaves the dialog open.
   */
  protected resetAll(event: Event): void {
    stopEvent(event);
    this.storeService.removeAllFilters();
  }

  protected close(event: Event): void {
    stopEvent(event);
    this.closeModal();
  }

  private setPeriod(type: CorporateEventPeriod, range: DateRange, text: string): void {
    // Keeping the id makes the upsert replace the period. Going from a ready period to own dates
    // thus leaves one date entry and not two; a new id is made only when there was none.
    const id = this.storeService.period()?.id ?? crypto.randomUUID();
    this.storeService.updateFilters([
      { id, type: CorporateEventFilterKind.DATE, text, dates: { type, range } },
    ]);
  }
}
