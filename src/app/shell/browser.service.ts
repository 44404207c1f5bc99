import { DOCUMENT, Injectable, InjectionToken, Injector, inject } from '@angular/core';
import type { BrowserPlugin } from '@capacitor/browser';
import { Capacitor, registerPlugin } from '@capacitor/core';
import { TranslateService } from '@ngx-translate/core';
import { type Observable, Subject, takeUntil } from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { answerOf } from '@core/network/answer-of';
import { isWebAddress } from '@core/text/web-address';
import { LOGGER } from '@core/tokens';
import { WindowRef } from '@core/window-ref';

export const BROWSER_HISTORY = new InjectionToken<History>('browser_history_token', {
  factory: () => inject(WindowRef).NativeWindow.history,
});

/** Opens addresses outside the app. */
@Injectable({ providedIn: 'root' })
export class BrowserService {
  private readonly page = inject(DOCUMENT);
  private readonly injector = inject(Injector);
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

  /**
   * Opens an address of the member area once the server has told it, unless another one is asked for before. A client
   * whose request fails reads so.
   */
  async openAnswer(address: Observable<string>, open = (url: string) => this.openURL(url)): Promise<void> {
    this.asked.next();
    try {
      const url = await answerOf(address.pipe(takeUntil(this.asked)));
      if (url) open(url);
    } catch (failure) {
      this.injector.get(LOGGER).error(failureText(failure));
      // this file is part of the first load, toasts are not
      const { ToastService } = await import('@ui/toast/toast.service');
      const summary = this.injector.get(TranslateService).instant('more.profile.no-link');
      this.injector
        .get(ToastService)
        .showMessage({ payload: { severity: 'error', summary }, isOutcome: true });
    }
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
