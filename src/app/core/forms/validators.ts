import { type AbstractControl, type ValidationErrors, Validators } from '@angular/forms';

export const checkboxRequiredValidator = ({ value }: AbstractControl<unknown>): ValidationErrors | null =>
  value ? null : { toggleCheckboxRequired: true };

export const requiredIf = (condition: unknown, control: AbstractControl): ValidationErrors | null =>
  condition ? Validators.required(control) : null;
export { requiredIf as requiredWhen };
