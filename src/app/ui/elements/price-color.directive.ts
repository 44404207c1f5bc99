import { Directive, ElementRef, afterNextRender, inject, input } from '@angular/core';

/** Colours a number by its sign, once, as it is first drawn. */
@Directive({ selector: '[kxPriceColor]' })
export class PriceColorDirective {
  readonly kxPriceColor = input<boolean | '' | undefined>();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      const text = element.textContent.trim();
      if (this.kxPriceColor() === false || !/\d/.test(text)) return;
      element.classList.toggle('negativeColor', text.startsWith('-'));
      element.classList.toggle('positiveColor', !text.startsWith('-'));
    });
  }
}
