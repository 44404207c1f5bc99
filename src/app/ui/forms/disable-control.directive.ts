import { Directive, effect, inject, input } from '@angular/core';
import { NgControl } from '@angular/forms';

/** Disables or enables the form control on its element. */
@Directive({ selector: '[kxDisableControl]' })
export class DisableControlDirective {
  readonly kxDisableControl = input.required<boolean>();

  constructor() {
    const field = inject(NgControl);
    effect(() => (this.kxDisableControl() ? field.control?.disable() : field.control?.enable()));
  }
}
