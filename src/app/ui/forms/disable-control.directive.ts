import { Directive, effect, inject, input } from '@angular/core';
import { NgControl } from '@angular/forms';

/** Disables or enables the form control on its element. No screen uses it yet: their forms do so themselves. */
@Directive({ selector: '[kxDisableControl]' })
export class DisableControlDirective {
  readonly kxDisableControl = input.required<boolean>();

  constructor() {
    const field = inject(NgControl);
    effect(() => (this.kxDisableControl() ? field.control?.disable() : field.control?.enable()));
  }
}
