import { DOCUMENT, Injectable, InjectionToken, inject } from '@angular/core';
import type { BrowserPlugin } from '@capacitor/browser';
import { Capacitor, registerPlugin } from '@capacitor/core';
import { type Observable, Subject, takeUntil } from 'rxjs';
import { answerOf } from '@core/network/answer-of';
import { isWebAddress } from '@core/text/web-address';
import { WindowRef } from '@core/window-ref';

export const BROWSER_HISTORY = new InjectionToken<History>('browser_history_token', {
  factory: () => inject(WindowRef).NativeWindow.history,
});

/** Opens addresses outside the app. */
@Injectable({ providedIn: 'root' })
export class BrowserService {
  private readonly page = inject(DOCUMENT);
  private readonly asked = new Subject<void>();
  private readonly inAppBrowser = registerPlugin<BrowserPlugin>('Browser', {
    web: () => ({
      open: async ({ url }: { url: string }) => void this.page.defaultView?.open(url, '_blank', 'noopener'),
    }),
  });

  /** In a browser the app's own page goes there. */
  openURL(url: string): void {
    if (Capacitor.isNativePlatform()) void this.inAppBrowser.open({ url });
    else this.page.location.assign(url);
  }

  /** Opens an address once the server has told it, unless another one is asked for before. A refusal rejects. */
  async openAnswer(address: Observable<string>): Promise<void> {
    this.asked.next();
    const url = await answerOf(address.pipe(takeUntil(this.asked)));
    if (url) this.openURL(url);
  }

  /**
   * Opens a link that somebody else wrote beside the app. What is no web address could run as a script, and opens
   * nothing.
   */
  openBeside(link: string | null | undefined): void {
    if (link && isWebAddress(link)) void this.inAppBrowser.open({ url: link });
  }

  openPDFDocument(url: string): Promise<void> {
    return this.inAppBrowser.open({ url });
  }
}
