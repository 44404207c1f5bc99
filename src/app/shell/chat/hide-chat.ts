import { DestroyRef, inject } from '@angular/core';
import { CHAT_WIDGET } from '@core/tokens';

/** For as long as the screen that calls this stands. */
export function hideChat(): void {
  const chat = inject(CHAT_WIDGET);
  chat.hide();
  inject(DestroyRef).onDestroy(() => chat.show());
}
