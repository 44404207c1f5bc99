import { Directive, ElementRef, afterNextRender, inject, input } from '@angular/core';

/** Justifies a text of several lines and aligns one of a single line. */
@Directive({ selector: '[kxTextMultilineAlign]' })
export class TextMultilineAlignDirective {
  readonly kxTextMultilineAlign = input('left', { transform: (side?: string) => side || 'left' });

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      // not a number when the line height is not given in pixels
      const lineHeight = parseFloat(getComputedStyle(element).lineHeight);
      const wraps = element.offsetHeight > lineHeight;
      element.classList.add(wraps ? 'text-justify' : `text-${this.kxTextMultilineAlign()}`);
    });
  }
}
