import { inject } from '@angular/core';
import { RESTRICTED_ORIGIN } from './tokens';
import { WindowRef } from './window-ref';

/** Whether the page comes from the one web host that offers less than the others. */
export function injectIsRestrictedOrigin(): boolean {
  const restricted = inject(RESTRICTED_ORIGIN);
  return !!restricted && inject(WindowRef).NativeWindow.location.origin.includes(restricted);
}
