/*
 * Turns a date value into text by a named format or a free pattern. A value is first moved to the
 * wanted time zone, then written with dayjs's own Arabic names, or in any other language with
 * names looked up in the translations.
 */
import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { LocaleService } from '../locale/locale.service';
import { type DateValue, type Dayjs, dayjs } from './dates';

const formats = {
  default: 'DD.MM.YYYY',
  longDate: 'DD.MM.YYYY [-] HH:mm',
  monthAbrDate: 'DD MMM YYYY',
  monthDay: 'DD MMM',
  shortDate: 'DD.MM.YYYY',
  dateTime: 'DD.MM.YYYY HH:mm',
} as const;

export type DateFormat = keyof typeof formats;

/** Writes dates in the app's language; the names of months and weekdays come from its translations. */
@Injectable({ providedIn: 'root' })
export class DateWriter {
  private readonly translations = inject(TranslateService);
  private readonly locale = inject(LocaleService);

  write(value: DateValue | null | undefined, format = 'default', mode?: string): string {
    // Besides null and undefined, an empty string and the number 0 also count as no date.
    if (!value) return '';
    const moment = this.shift(dayjs(value), mode);
    // Arabic has no dateTime: it falls back to the default, as an unknown name does.
    const known = isFormat(format) && !(format === 'dateTime' && this.isArabic());
    return this.writePattern(moment, known ? formats[format] : formats.default);
  }

  writePattern(moment: Dayjs, pattern: string): string {
    return this.isArabic()
      ? moment.locale('ar').format(pattern)
      : moment.locale('en').format(this.withNames(pattern, moment));
  }

  private isArabic(): boolean {
    return this.translations.getCurrentLang() === 'ar';
  }

  /** "GMT" takes the server's time zone off, "LOCAL" the device's own; otherwise the device's time is written. */
  private shift(moment: Dayjs, mode: string | undefined): Dayjs {
    if (mode === 'GMT') {
      // Counted in minutes, so a zone of 5.5 hours takes off 330; a missing or unreadable zone
      // takes off nothing.
      return moment.subtract(60 * (Number(this.locale.getServerTimeZone()) || 0), 'minute');
    }
    return mode === 'LOCAL' ? moment.utc() : moment;
  }

  private withNames(pattern: string, moment: Dayjs): string {
    // Bracketed literals match first and go back unchanged, so letters inside them are never taken
    // for a month or day. A found name gets brackets itself, or dayjs would read its letters as
    // tokens.
    return pattern.replace(/\[[^\]]*\]|MMMM?|dddd|dd/g, (token) => {
      const key = nameKey(token, moment.locale('en'));
      return key ? `[${this.translations.instant(key)}]` : token;
    });
  }
}

function isFormat(name: string): name is DateFormat {
  // Own keys only, so an inherited name such as toString is no format.
  return Object.hasOwn(formats, name);
}

function nameKey(token: string, moment: Dayjs): string | undefined {
  // Keys are built from English names, January giving utils.ccc.january, hence the English locale
  // set by the caller.
  if (token === 'MMM') return 'utils.ccc.' + moment.format('MMMM').toLowerCase();
  if (token === 'MMMM') return 'utils.full.' + moment.format('MMMM').toLowerCase();
  return token.startsWith('d') ? 'utils.' + moment.format(token) : undefined;
}
