/*
 * Decides whether the cookie notice is due, opens it after a short delay and stores when it was
 * shown. The steps form one chain: read the stored time and the network status, wait, learn the
 * kind of session, open the dialog, save. Nothing is saved unless the dialog yields its result, so
 * a chain that stops early leaves the notice due for the next call.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, delay, filter, forkJoin, map, switchMap, take } from 'rxjs';
import { Network } from '@core/phone';
import { injectIsRestrictedOrigin } from '@core/restricted-origin';
import { IS_LK2_SESSION } from '@core/state/core-store.service';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { ModalOpener } from '@ui/modal/modal-opener';

/** Milliseconds. */
const DELAY_BEFORE_SHOW = 2000;

/** Tells a browser's visitor of the cookies, once a year. */
@Injectable({ providedIn: 'root' })
export class CookieNoticeService {
  private readonly storage = inject(StorageService);
  private readonly modals = inject(ModalOpener);
  private readonly isLk2$ = inject(IS_LK2_SESSION);
  private readonly isRestricted = injectIsRestrictedOrigin();

  show(): void {
    if (this.isRestricted) return;
    // In seconds, the unit in which isDue reads it back. It is taken before the delay and the
    // dialog, so the year counts from the call of show().
    const askedAt = Math.floor(Date.now() / 1000);
    this.isDue()
      .pipe(
        filter(Boolean),
        delay(DELAY_BEFORE_SHOW),
        // its text depends on who is there: until that is known it would be an empty dialog without a way out
        switchMap(() => this.isLk2$.pipe(take(1))),
        switchMap((isLk2) => this.open(isLk2)),
      )
      .subscribe(() => this.storage.setItem(StorageKeys.APP_COOKIE_TIME, askedAt));
  }

  private isDue(): Observable<boolean> {
    return forkJoin([this.storage.getText(StorageKeys.APP_COOKIE_TIME), Network.getStatus()]).pipe(
      map(([seconds, { connected }]) => {
        // A missing or unreadable time counts as 0, the start of 1970, so the notice is due at
        // once. setFullYear changes the date and returns it in milliseconds, which is what
        // Date.now() is compared with. Offline the answer is false whatever was stored.
        const due = new Date((Number(seconds) || 0) * 1000);
        return connected && Date.now() > due.setFullYear(due.getFullYear() + 1);
      }),
    );
  }

  private open(isLk2: boolean): Observable<unknown> {
    return this.modals.open({
      id: 'cookie-modal',
      // Imported on demand, so the dialog's code is fetched only when the notice is really opened.
      load: () => import('./cookie.component').then(({ CookieComponent }) => CookieComponent),
      props: { hasLink: !isLk2 },
      classes: ['kx-modal'],
      backdropDismiss: false,
      resultWhen: 'closing',
      isUnasked: true,
    });
  }
}
