import { DOCUMENT, Injectable, inject } from '@angular/core';

/** The page's window, so that a test can hand in another one. */
@Injectable({ providedIn: 'root' })
export class WindowRef {
  readonly NativeWindow: Window & typeof globalThis = inject(DOCUMENT).defaultView!;
}
