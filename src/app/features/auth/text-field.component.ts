import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { FormControl, ReactiveFormsModule, type ValidatorFn } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { emailFailure } from '@core/forms/email';
import { AutofillDirective } from '@ui/forms/autofill.directive';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { LatinDigitsDirective } from '@ui/number-field/latin-digits.directive';
import { showFieldError } from '@ui/forms/server-errors';

const addresses: readonly string[] = ['email', 'username'];

/**
 * A line of a form, with what was found wrong with it underneath. An e-mail address is plain text too: in a field of
 * its own type a browser rewrites the domain when it isn't Latin.
 */
@Component({
  selector: 'kx-text-field',
  imports: [
    AutofillDirective,
    FieldErrorComponent,
    IonInput,
    LatinDigitsDirective,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  template: `
    <ion-input
      fill="outline"
      kxAutofill
      kxLatinDigits
      labelPlacement="floating"
      [autocomplete]="autocomplete()"
      [formControl]="control()"
      [inputmode]="isAddress() ? 'email' : 'text'"
      [label]="label() | translate"
    />
    <kx-field-error [control]="control()" [errors]="incorrect() ? { incorrect: incorrect() } : null" />
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextFieldComponent {
  readonly control = input.required<FormControl<string>>();
  /** A translation key. */
  readonly label = input.required<string>();
  readonly autocomplete = input<'email' | 'username' | 'given-name' | 'family-name' | 'off'>('off');
  /** A translation key, or the server's words. */
  readonly incorrect = input<string>();

  protected readonly isAddress = computed(() => addresses.includes(this.autocomplete()));
}

/** For an e-mail address: it drops the blank that a keyboard adds when it completes a word. */
export function emailControl(validators: ValidatorFn[] = []): FormControl<string> {
  const control = new FormControl('', { nonNullable: true, validators });
  const keep = control.setValue.bind(control);
  control.setValue = (typed, options) => keep(typed.trim(), options);
  return control;
}

/** Says under the field what is wrong with an e-mail address. */
export function checkEmail(control: FormControl<string>): boolean {
  const incorrect = emailFailure(control.value);
  if (incorrect) showFieldError(control, incorrect);
  return !incorrect;
}
