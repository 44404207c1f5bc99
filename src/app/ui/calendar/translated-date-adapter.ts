import { Injectable, inject } from '@angular/core';
import { NativeDateAdapter } from '@angular/material/core';
import { appLanguageOf } from '@core/locale/app-languages';
import { DateWriter } from '@core/text/date-writer';
import { dayjs } from '@core/text/dates';
import { APP_LANGUAGES } from '@core/tokens';
import { TranslateService } from '@ngx-translate/core';

const months = Array.from({ length: 12 }, (_, month) =>
  dayjs(new Date(2000, month)).format('MMMM').toLowerCase(),
);
// 2 January 2000 was a Sunday
const weekdays = Array.from({ length: 7 }, (_, day) => dayjs(new Date(2000, 0, 2 + day)));

/** Takes the names of months, weekdays and days from the app's translations. */
@Injectable()
export class TranslatedDateAdapter extends NativeDateAdapter {
  private readonly translations = inject(TranslateService);
  private readonly writer = inject(DateWriter);

  constructor() {
    super();
    // with its country: that decides on the first day of the week
    const language = inject(APP_LANGUAGES).get(appLanguageOf(this.translations.getCurrentLang() ?? 'en'));
    if (language) this.setLocale(`${language.localeId}-${language.flagId}`);
  }

  override format(date: Date, displayFormat?: unknown): string {
    return typeof displayFormat === 'string'
      ? this.writer.writePattern(dayjs(date), displayFormat)
      : date.toDateString();
  }

  /** As all other dates of the app: Thai has a count of its own. */
  override getYearName(date: Date): string {
    return String(date.getFullYear());
  }

  override getDateNames(): string[] {
    return Array.from({ length: 31 }, (_, index) => this.name(`dd.${index + 1}`));
  }

  /** The short names have texts of their own, which English writes out as well. */
  override getMonthNames(style: 'long' | 'short' | 'narrow'): string[] {
    return months.map((month) => this.name(`${style === 'long' ? 'full' : 'ccc'}.${month}`));
  }

  override getDayOfWeekNames(style: 'long' | 'short' | 'narrow'): string[] {
    return weekdays.map((day) => this.name(day.format(style === 'long' ? 'dddd' : 'dd')));
  }

  private name(key: string): string {
    return this.translations.instant('utils.' + key);
  }
}
