import { Directive, ElementRef, afterRenderEffect, inject, input } from '@angular/core';

/** Writes a text and marks its element while that is larger than its parent. No screen uses it yet. */
@Directive({ selector: '[kxOverflow]' })
export class OverflowDirective {
  readonly kxOverflow = input.required<string>();
  readonly kxOverflowClass = input.required<string>();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterRenderEffect(() => {
      element.textContent = this.kxOverflow();
      const parent = element.parentElement;
      if (!parent) return;
      const overflows =
        element.offsetHeight > parent.offsetHeight || element.offsetWidth > parent.offsetWidth;
      element.classList.toggle(this.kxOverflowClass(), overflows);
    });
  }
}
