import { Injectable, inject } from '@angular/core';
import { Device } from '@capacitor/device';
import { type Observable, catchError, defer, map, of, tap } from 'rxjs';
import { PHONE } from '../phone';
import { WindowRef } from '../window-ref';
import { loadLanguage } from './language-files';
import { isSupported } from './supported-locales';

/** The app's language, and the trading server's time zone. */
@Injectable({ providedIn: 'root' })
export class LocaleService {
  private readonly phone = inject(PHONE);
  private readonly navigator = inject(WindowRef).NativeWindow.navigator;

  readonly defaultLocale = 'en';
  private locale = this.defaultLocale;
  private unsupportedLocale: string | undefined;
  private serverTimeZone: string | undefined;

  /** The phone's language at first, then whatever the client chooses. */
  getLocale(): string {
    return this.locale;
  }

  setLocale(code: string): void {
    this.locale = code;
  }

  /** The phone's language when the app does not speak it: the client is then offered a choice. */
  isLocaleUnsupported(): string | undefined {
    return this.unsupportedLocale;
  }

  /** Takes over the phone's language; emits it, or "en", once. */
  registerDeviceLocale(): Observable<string> {
    return this.deviceLanguage().pipe(
      map((language) => language.split('-')[0] ?? ''),
      tap((code) => (this.unsupportedLocale = (!isSupported(code) && code) || undefined)),
      map((code) => (isSupported(code) ? code : this.defaultLocale)),
      tap((code) => this.setLocale(code)),
    );
  }

  /** Before a date is written in the app's language. */
  registerSupportedLocale(): Promise<void> {
    return loadLanguage(this.locale);
  }

  /** Hours from UTC, as the login's answer gave them; nothing before the first login. */
  getServerTimeZone(): string | undefined {
    return this.serverTimeZone;
  }

  setServerTimeZone(hours: string): void {
    this.serverTimeZone = hours;
  }

  /** In minutes; 0 while the server's time zone is not known. */
  getLocalVsServerOffset(): number {
    const hours = Number(this.serverTimeZone);
    return hours ? -new Date().getTimezoneOffset() - 60 * hours : 0;
  }

  getIntlDateTimeInfo(): Intl.ResolvedDateTimeFormatOptions {
    return Intl.DateTimeFormat().resolvedOptions();
  }

  private deviceLanguage(): Observable<string> {
    if (!this.phone.isNative) return of(this.navigator.language);
    return defer(() => Device.getLanguageCode()).pipe(
      map(({ value }) => value),
      catchError(() => of('')),
    );
  }
}
