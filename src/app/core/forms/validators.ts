import { type AbstractControl, type ValidationErrors, type ValidatorFn, Validators } from '@angular/forms';

export const checkboxRequiredValidator = ({ value }: AbstractControl<unknown>): ValidationErrors | null =>
  value ? null : { toggleCheckboxRequired: true };

export const requiredIf = (condition: unknown, control: AbstractControl): ValidationErrors | null =>
  condition ? Validators.required(control) : null;
export { requiredIf as requiredWhen };

/** Lets an empty field pass; `incorrect` is the key of what stands under any other that doesn't fit. */
const onlyOf =
  (characters: RegExp, incorrect: string): ValidatorFn =>
  ({ value }: AbstractControl<string | null>) =>
    !value || characters.test(value) ? null : { incorrect };

export const latinOnlyValidator = (fieldName: string) =>
  onlyOf(/^[A-Za-z\s-]+$/, `components.register.${fieldName}LatinValidation`);

export const agentIdValidator = () => onlyOf(/^[\w.\s-]+$/, 'components.account.agent_idValidation');
