import type { AbstractControl, FormGroup } from '@angular/forms';
import { authErrorTexts } from '@core/forms/auth-error-texts';
import type { FormFieldErrors } from '../status/form-errors';
import type { NotificationModel } from '../status/notification.component';
import { refusalNotice } from '../status/refusal-text';

// What a server has refused stands on the form as an error, so the next edit takes it away.

/** The failure of the form as a whole, for `kx-notification`. */
export const globalErrorOf = (form: AbstractControl): NotificationModel | undefined =>
  form.errors?.['global'];

export const unexpectedFailure: NotificationModel = {
  severity: 'error',
  header: authErrorTexts.unexpectedErrorHeader,
  text: authErrorTexts.unexpectedErrorText,
};

/** The same with the reason, ready to show. */
export const failureNotice = (text: string): NotificationModel =>
  refusalNotice(authErrorTexts.unexpectedErrorHeader, text);

export function showGlobalError(form: AbstractControl, global = unexpectedFailure): void {
  form.setErrors({ global });
}

/** A translation key or the server's words, for `kx-field-error`. */
export function showFieldError(control: AbstractControl, incorrect: string): void {
  control.markAsTouched();
  control.setErrors({ incorrect });
}

/**
 * Puts each message on its control. One for a field that isn't among `fields`, which go
 * by the server's names, becomes the form's global error.
 */
export function showFieldErrors(
  form: FormGroup,
  { Errors }: FormFieldErrors,
  fields: Readonly<Record<string, AbstractControl | undefined>> = form.controls,
): void {
  const controls = new Map(Object.entries(fields));
  for (const [name, text] of Errors) {
    const control = controls.get(name);
    if (control?.enabled && text) {
      showFieldError(control, text);
    } else {
      showGlobalError(form, text ? failureNotice(text) : unexpectedFailure);
    }
  }
}
