/*
 * Runs the three level validators together on one form group, first with the level as the table
 * has it, then switched off.
 */
import { FormControl, FormGroup } from '@angular/forms';
import { tpSlAccCurValidator, tpSlPipsValidator, tpSlPriceValidator } from './level.validators';

// The expected errors stand in the order price, pips, accCur. An amount of -5 passes where a price
// of 0 doesn't, and '1,5' counts as a number.
it.each([
  [true, { price: '0', pips: '-1', accCur: '-5' }, ['minimum', 'minimum', undefined]],
  [true, { price: 'x', pips: '', accCur: null }, ['required', 'required', 'required']],
  [true, { price: '1,5', pips: 3, accCur: '0' }, [undefined, undefined, undefined]],
  [false, { price: '', pips: '', accCur: '' }, [undefined, undefined, undefined]],
])('marks the fields of a level that is on: %j, %j', (checkbox, values, expected) => {
  const fields = {
    price: new FormControl(values.price, { nonNullable: true }),
    pips: new FormControl(values.pips, { nonNullable: true }),
    accCur: new FormControl(values.accCur, { nonNullable: true }),
  };
  const checks = [tpSlPriceValidator, tpSlPipsValidator, tpSlAccCurValidator];
  const level = new FormGroup({ checkbox: new FormControl(checkbox), ...fields }, { validators: checks });
  // Reads the fields, not the group, because the validators put their errors on the controls.
  const errors = Object.values(fields).map((field) => Object.keys(field.errors ?? {})[0]);
  expect(errors).toEqual(expected);
  expect(level.valid).toBe(expected.every((error) => !error));
  // Setting the checkbox runs the group's validators again, which must also clear the errors left
  // on the fields.
  level.controls.checkbox.setValue(false);
  expect(level.valid).toBe(true);
});
