import { DestroyRef, Directive, ElementRef, afterNextRender, inject, input } from '@angular/core';

/** Brings its element into view once, when the condition holds as it is first drawn. */
@Directive({ selector: '[kxScrollTo]' })
export class ScrollToDirective {
  readonly kxScrollTo = input(false);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    let timer: ReturnType<typeof setTimeout>;
    afterNextRender(() => {
      if (!this.kxScrollTo()) return;
      timer = setTimeout(
        () => element.scrollIntoView({ behavior: 'smooth', block: 'end', inline: 'nearest' }),
        50,
      );
    });
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }
}
