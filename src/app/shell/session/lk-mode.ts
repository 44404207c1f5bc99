import { InjectionToken, inject } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { APP_ENVIRONMENT } from '@core/tokens';
import { WindowRef } from '@core/window-ref';

/** "lk2" makes every client one of the personal area with a REST server of its own; a page can ask for it. */
export const LK_MODE = new InjectionToken<string | null>('LK_MODE', {
  factory: () =>
    Capacitor.isNativePlatform()
      ? inject(APP_ENVIRONMENT).lkMode
      : new URLSearchParams(inject(WindowRef).NativeWindow.location.search).get('lkMode'),
});
