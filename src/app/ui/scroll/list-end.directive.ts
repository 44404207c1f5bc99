import { DestroyRef, Directive, ElementRef, afterNextRender, inject, input } from '@angular/core';
import { GlobalScrollService } from './global-scroll.service';

/** Stands after the rows of a list that draws only the visible ones, and tells when the client has come to its end. */
@Directive({ selector: '[kxListEnd]', host: { class: 'kx-toolbar-virtual-scroll-padding block' } })
export class ListEndDirective {
  /** What scrolls. */
  readonly kxListEnd = input.required<HTMLElement>();

  private readonly scrolling = inject(GlobalScrollService);
  private isVisible = false;

  constructor() {
    const end = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // at each step the list itself says "not there yet"
    const repeat = () => this.scrolling.setBottomPosition(this.isVisible);
    const observe = (reports: IntersectionObserverEntry[]) => {
      this.isVisible = !!reports.at(-1)?.isIntersecting;
      repeat();
    };
    let stop: (() => void) | undefined;
    afterNextRender(() => {
      const list = this.kxListEnd();
      const observer = new IntersectionObserver(observe, { root: list });
      observer.observe(end);
      list.addEventListener('scroll', repeat);
      stop = () => {
        observer.disconnect();
        list.removeEventListener('scroll', repeat);
      };
    });
    inject(DestroyRef).onDestroy(() => stop?.());
  }
}
