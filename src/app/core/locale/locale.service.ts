import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class LocaleService {
  readonly defaultLocale = 'en';
  private locale = this.defaultLocale;
  private serverTimeZone?: string;

  getLocale(): string {
    return this.locale;
  }

  setLocale(code: string): void {
    this.locale = code;
  }

  /** Hours from UTC, as the login's answer gave them; nothing before the first login. */
  getServerTimeZone(): string | undefined {
    return this.serverTimeZone;
  }

  setServerTimeZone(hours: string): void {
    this.serverTimeZone = hours;
  }
}
