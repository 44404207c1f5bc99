import { Directive, ElementRef, afterRenderEffect, inject, input, output, signal } from '@angular/core';

/** Tells whether its element can be seen, so that what is far away need not be built. */
@Directive({ selector: '[kxInViewport]', exportAs: 'kxInViewport' })
export class InViewportDirective {
  /** The element that scrolls, and a margin around it that counts as seen; without them the window. */
  readonly kxInViewportOptions = input<IntersectionObserverInit>();
  readonly entered = output();
  readonly isVisible = signal(false);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect((onCleanup) => {
      const observer = new IntersectionObserver((reports) => {
        this.isVisible.set(!!reports.at(-1)?.isIntersecting);
        if (this.isVisible()) this.entered.emit();
      }, this.kxInViewportOptions());
      observer.observe(element);
      onCleanup(() => observer.disconnect());
    });
  }
}
