import { Directive, ElementRef, type OnChanges, type SimpleChanges, inject, input } from '@angular/core';

/**
 * Toggles a class by taps, or by a condition from its first change on: until then the host's own classes stand. No
 * screen uses it yet.
 */
@Directive({ selector: '[kxCssClassToggle]', host: { '(click)': 'onTap()' } })
export class CssClassToggleDirective implements OnChanges {
  readonly kxCssClassToggle = input.required<string>();
  readonly kxClassToggleEnabled = input(false);
  readonly kxClassToggleCondition = input<boolean>();
  private readonly classes = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.classList;

  ngOnChanges({ kxClassToggleCondition: condition }: SimpleChanges<this>): void {
    if (condition && !condition.firstChange) {
      this.classes.toggle(this.kxCssClassToggle(), !!this.kxClassToggleCondition());
    }
  }

  protected onTap(): void {
    if (this.kxClassToggleEnabled()) this.classes.toggle(this.kxCssClassToggle());
  }
}
