import { DestroyRef, Directive, ElementRef, afterNextRender, inject } from '@angular/core';

const AFTER_THE_PAGE_HAS_COME_IN = 500;

/** Puts the cursor into the kit's input that carries it, so that the keyboard opens. */
@Directive({ selector: '[kxAutoFocus]' })
export class AutoFocusDirective {
  constructor() {
    const field = inject<ElementRef<HTMLIonInputElement>>(ElementRef).nativeElement;
    let timer: ReturnType<typeof setTimeout>;
    afterNextRender(() => {
      timer = setTimeout(() => void field.setFocus(), AFTER_THE_PAGE_HAS_COME_IN);
    });
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }
}
