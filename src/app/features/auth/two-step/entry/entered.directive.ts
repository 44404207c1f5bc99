import { DOCUMENT, Directive, inject, output } from '@angular/core';

/** Tells when the cursor comes into a field, but not when the client returns to it from another app. */
@Directive({ selector: '[kxEntered]', host: { '(focusin)': 'enter()', '(focusout)': 'leave($event)' } })
export class EnteredDirective {
  readonly kxEntered = output();
  private readonly page = inject(DOCUMENT);
  private hasCursor = false;

  protected enter(): void {
    if (!this.hasCursor) this.kxEntered.emit();
    this.hasCursor = true;
  }

  protected leave({ target }: Event): void {
    // a page that loses the focus as a whole keeps its active element
    this.hasCursor = this.page.activeElement === target;
  }
}
