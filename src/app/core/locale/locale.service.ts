import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class LocaleService {
  private serverTimeZone?: string;

  /** Hours from UTC, as the login's answer gave them; nothing before the first login. */
  getServerTimeZone(): string | undefined {
    return this.serverTimeZone;
  }

  setServerTimeZone(hours: string): void {
    this.serverTimeZone = hours;
  }
}
