import { Directive, inject } from '@angular/core';
import { NgControl } from '@angular/forms';

/** Some password managers fill a field without any input. The form gets what the field shows all the same. */
@Directive({ selector: 'ion-input[kxAutofill]', host: { '(change)': 'take($event)' } })
export class AutofillDirective {
  private readonly field = inject(NgControl, { self: true });

  protected take({ target }: Event): void {
    const { control } = this.field;
    if (!control || !(target instanceof HTMLInputElement) || target.value === control.value) return;
    control.markAsDirty();
    control.setValue(target.value);
  }
}
