import { Directive, output } from '@angular/core';

const ACTS_BY_ITSELF = 'a, button, ion-button, [role=button], [role=link]';

/**
 * Tells of an Enter that was pressed and released inside a form or dialog. A button or link acts when the key goes
 * down; the release that follows, there or in what it has opened, is no second order.
 */
@Directive({
  selector: '[kxEnter]',
  host: { '(keydown.enter)': 'press($event)', '(keyup.enter)': 'release()' },
})
export class EnterDirective {
  readonly kxEnter = output();
  private isPressed = false;

  protected press(event: Event): void {
    // a key that is held repeats in whatever gets the focus meanwhile
    if (event instanceof KeyboardEvent && event.repeat) return;
    this.isPressed = !(event.target instanceof Element && event.target.closest(ACTS_BY_ITSELF));
  }

  protected release(): void {
    if (this.isPressed) this.kxEnter.emit();
    this.isPressed = false;
  }
}
