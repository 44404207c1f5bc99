/*
 * Checks the digits and the rounding: 97.55 becomes 97.6.
 */
import { amountToReceive } from './model';

it.each([
  ['100.50', '2.5', '98.00'],
  ['100', '1.5', '99'],
  ['100.1', '2.55', '97.6'],
])('leaves of %s, less a fee of %s, %s to receive', (amount, fee, left) => {
  expect(amountToReceive(amount, fee)).toBe(left);
});
