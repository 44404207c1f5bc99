/*
 * Provides what Material's calendar needs to speak the app's language and write its dates. A
 * component that lists these providers gets its own adapter and labels, created along with it.
 */
import { Injectable, type Provider, inject } from '@angular/core';
import { DateAdapter, MAT_DATE_FORMATS, MAT_RIPPLE_GLOBAL_OPTIONS } from '@angular/material/core';
import { MatDatepickerIntl } from '@angular/material/datepicker';
import { TranslateService } from '@ngx-translate/core';
import { TranslatedDateAdapter } from './translated-date-adapter';

/**
 * Plain patterns instead of the `Intl` options of the native adapter:
 * `TranslatedDateAdapter.format` hands strings to the app's date writer.
 */
const display = {
  dateInput: 'DD.MM.YYYY',
  monthYearLabel: 'MMMM YYYY',
  dateA11yLabel: 'D MMMM YYYY',
  monthYearA11yLabel: 'MMMM YYYY',
};

/** What a screen reader says of the calendar's buttons. */
@Injectable()
class TranslatedCalendarLabels extends MatDatepickerIntl {
  /**
   * `instant` reads the texts once, so the translations must be loaded by then. A later change of
   * language reaches the calendars created after it.
   */
  constructor() {
    super();
    const translations = inject(TranslateService);
    const text = (key: string): string => translations.instant('utils.calendar.' + key);
    this.prevMonthLabel = text('previous-month');
    this.nextMonthLabel = text('next-month');
    this.prevYearLabel = text('previous-year');
    this.nextYearLabel = text('next-year');
    this.prevMultiYearLabel = text('previous-years');
    this.nextMultiYearLabel = text('next-years');
    this.switchToMonthViewLabel = text('choose-date');
    this.switchToMultiYearViewLabel = text('choose-year');
  }
}

export const calendarProviders: Provider[] = [
  { provide: DateAdapter, useClass: TranslatedDateAdapter },
  { provide: MAT_DATE_FORMATS, useValue: { parse: { dateInput: display.dateInput }, display } },
  { provide: MAT_RIPPLE_GLOBAL_OPTIONS, useValue: { disabled: true } },
  { provide: MatDatepickerIntl, useClass: TranslatedCalendarLabels },
];
