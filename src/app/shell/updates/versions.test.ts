/*
 * Checks that versions compare number by number, so 4.10.0 is newer than 4.9.9, and that `soon`
 * yields false.
 */
import { isOlder } from './versions';

it.each([
  ['4.8.3', '4.9.0', true],
  ['4.8.3', '4.8.4', true],
  ['4.9.9', '4.10.0', true],
  ['4.9.9', '5.0.0', true],
  ['4.8.3', '4.8.3', false],
  ['4.10.0', '4.9.9', false],
  ['5.0.0', '4.9.9', false],
  ['4.8.3.1', '4.8.3.2', false],
  ['4.8.3', 'soon', false],
])('%s is older than %s: %s', (version, other, expected) => {
  expect(isOlder(version, other)).toBe(expected);
});
