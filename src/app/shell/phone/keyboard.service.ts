import { DOCUMENT, Injectable, inject } from '@angular/core';
import { Keyboard } from '@capacitor/keyboard';
import { PHONE } from '@core/phone';
import { WindowRef } from '@core/window-ref';
import { injectAttempt } from '../platform/attempt';

/** Milliseconds in which the page takes its new height. */
const SETTLING = 50;

/** Keeps the field that is typed into in sight above the phone's keyboard. */
@Injectable({ providedIn: 'root' })
export class KeyboardService {
  private readonly page = inject(DOCUMENT);
  private readonly window = inject(WindowRef).NativeWindow;
  private readonly platform = inject(PHONE).platform;
  private readonly attempt = injectAttempt();

  setupKeyboard(): void {
    if (this.platform === 'ios') {
      void this.attempt('Keyboard:', () => Keyboard.setScroll({ isDisabled: true }));
      void this.attempt('Keyboard:', () => Keyboard.setAccessoryBarVisible({ isVisible: false }));
    }
    const showField = () => this.page.activeElement?.scrollIntoView({ block: 'center' });
    void this.attempt('Keyboard:', () =>
      Keyboard.addListener('keyboardDidShow', () => {
        setTimeout(showField, SETTLING);
        // an iPhone's page shrinks later than that
        this.window.addEventListener('resize', showField, { once: true });
      }),
    );
  }
}
