import { DestroyRef, Directive, ElementRef, afterNextRender, inject, input } from '@angular/core';
import { GlobalScrollService } from './global-scroll.service';

/** Stands after the rows of a list that draws only the visible ones, and tells when the client has come to its end. */
@Directive({ selector: '[kxListEnd]', host: { class: 'kx-toolbar-virtual-scroll-padding block' } })
export class ListEndDirective {
  /** What scrolls. */
  readonly kxListEnd = input.required<HTMLElement>();

  constructor() {
    const end = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const scrolling = inject(GlobalScrollService);
    let observer: IntersectionObserver | undefined;
    afterNextRender(() => {
      observer = new IntersectionObserver(
        (reports) => scrolling.setBottomPosition(!!reports.at(-1)?.isIntersecting),
        // each scroll event of such a list says "not there yet", so this has to follow every step
        { root: this.kxListEnd(), threshold: Array.from({ length: 101 }, (_, percent) => percent / 100) },
      );
      observer.observe(end);
    });
    inject(DestroyRef).onDestroy(() => observer?.disconnect());
  }
}
