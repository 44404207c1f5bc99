import { FormControl, FormGroup } from '@angular/forms';
import { FormFieldErrors } from '../status/form-errors';
import { globalErrorOf, showFieldErrors } from './server-errors';

it.each([
  ['unknown', 'constructor'],
  ['disabled', 'city'],
])('a refused field that is %s is told above the form, until the next edit', (_, other) => {
  const form = new FormGroup({
    name: new FormControl(''),
    city: new FormControl({ value: '', disabled: true }),
  });
  showFieldErrors(
    form,
    new FormFieldErrors(new Map(Object.entries({ [other]: 'Too far', name: 'Too short' }))),
  );
  expect(form.controls.name.errors).toEqual({ incorrect: 'Too short' });
  expect(globalErrorOf(form)).toMatchObject({ severity: 'error', textParams: { text: 'Too far' } });

  form.controls.name.setValue('Anna');
  expect(form.valid).toBe(true);
});
