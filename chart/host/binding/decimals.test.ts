/*
 * Runs tables of accepted and refused texts through both parsers; a row's expected value is either
 * the parsed result or the message of the error.
 */
import { parseDecimalId, parseDecimalNumber } from './decimals';

const refused = (text: unknown) => `For input string: "${String(text)}"`;

// The bounds are those of a signed 64-bit number: 2^63 - 1 passes and 2^63 is refused. Leading
// zeros are skipped before the limit of 19 digits applies, so 29 characters can still read as 1.
it.each<[unknown, bigint | string]>([
  ['0042', 42n],
  ['+42', 42n],
  ['-0', 0n],
  ['9223372036854775807', 9223372036854775807n],
  ['-9223372036854775808', -9223372036854775808n],
  ['9223372036854775808', refused('9223372036854775808')],
  ['00000000000000000000000000001', 1n],
  ['', refused('')],
  ['-', refused('-')],
  ['12a', refused('12a')],
  ['1e3', refused('1e3')],
  [null, 'null'],
])('reads the id %j', (text, id) => {
  if (typeof id === 'bigint') expect(parseDecimalId(text)).toBe(id);
  else expect(() => parseDecimalId(text)).toThrow(id);
});

it.each<[unknown, number | string]>([
  ['1.5e3', 1500],
  [' 2.5 ', 2.5],
  ['2.5d', 2.5],
  ['.5', 0.5],
  ['5.', 5],
  ['-1.10', -1.1],
  [1e-7, 1e-7],
  ['NaN', NaN],
  ['-Infinity', -Infinity],
  ['1,5', refused('1,5')],
  ['', refused('')],
  [null, refused(null)],
])('reads the number %j', (text, number) => {
  // `toBe` compares with Object.is, so the NaN row can match.
  if (typeof number === 'number') expect(parseDecimalNumber(text)).toBe(number);
  else expect(() => parseDecimalNumber(text)).toThrow(number);
});
