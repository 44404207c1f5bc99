/*
 * Starting the web shell registers the offline worker first and then shows the cookie notice,
 * without waiting for either to finish.
 */
import { Injectable, inject } from '@angular/core';
import { CookieNoticeService } from '../cookies/cookie-notice.service';
import { OfflineWorker } from '../updates/offline-worker';

@Injectable({ providedIn: 'root' })
export class WebStart {
  private readonly worker = inject(OfflineWorker);
  private readonly cookieService = inject(CookieNoticeService);

  start(): void {
    this.worker.register();
    this.cookieService.show();
  }
}
