import { untracked } from '@angular/core';

/** Begins a list of virtual rows anew. They would hear of it only in the next frame, and hold their old place until then. */
export function scrollToTop(box: HTMLElement | undefined): void {
  box?.scrollTo(0, 0);
  untracked(() => box?.dispatchEvent(new Event('scroll')));
}
