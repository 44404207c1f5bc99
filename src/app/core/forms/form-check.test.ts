/*
 * Covers the number rule on its own, then a whole form checked twice with the same values but
 * different rules.
 */
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { LOGGER } from '../tokens';
import { FIELD_INVALID, FIELD_REQUIRED, injectFormCheck, requiredNumber, requiredText } from './form-check';

// "." becomes NaN and so counts as missing, while "-1e20" is a number too large to be exact and
// never reaches the demands.
it.each([
  [0, null],
  ['12', null],
  [null, FIELD_REQUIRED],
  [' ', FIELD_REQUIRED],
  ['.', FIELD_REQUIRED],
  ['-1e20', FIELD_INVALID],
  [-5, 'negative'],
  ['-5.5', 'broken'],
])('tells of the number %j: %s', (value, failure) => {
  // "-5.5" breaks both demands, and the later one is reported: "broken", not "negative".
  const rule = requiredNumber([(number) => number >= 0, 'negative'], [Number.isInteger, 'broken']);
  expect(rule(value)).toBe(failure);
});

it('marks and logs every field that fails, and no longer one whose rule has gone', () => {
  const error = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: LOGGER, useValue: { error } }] });
  const check = TestBed.runInInjectionContext(injectFormCheck);
  const [name, city] = [new FormControl('a-b'), new FormControl('')];
  const form = new FormGroup({ name, city });

  expect(check(form, { name: requiredText(/^\w+$/, 'odd'), city: requiredText() })).toBe(false);
  expect([name.errors, city.errors]).toEqual([{ incorrect: 'odd' }, { incorrect: FIELD_REQUIRED }]);
  expect(error).toHaveBeenCalledWith('Field name. Error: odd');
  // The values are unchanged, so only the new rules can have cleared the earlier errors.
  expect(check(form, { name: requiredText(), city: false })).toBe(true);
  expect(form.valid).toBe(true);
});
