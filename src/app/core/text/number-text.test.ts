/*
 * Tests how figures are written and signed, by fixed examples and by random numbers compared with
 * Angular's own formatting.
 */
import { formatNumber, registerLocaleData } from '@angular/common';
import dje from '@angular/common/locales/dje';
import fc from 'fast-check';
import { Decimal } from '../codec/decimals';
import { decimalText, signedText } from './number-text';

/**
 * Lets the expected texts use ordinary blanks for the no-break ones between groups.
 */
const plain = (text: string) => text.replaceAll('\u00a0', ' ');

describe('decimalText', () => {
  // The second entry holds the least and most fraction digits. With [2] alone both are two, so
  // 999.995 carries over to 1 000.00; a Decimal ignores them.
  it.each([
    [1234.5, [], '1 234.5'],
    [1234.5, [2], '1 234.50'],
    [1234.5, [0, 8], '1 234.5'],
    [-1234567.891, [0, 2], '-1 234 567.89'],
    [0.123456789, [], '0.12345679'],
    [1.005, [2], '1.01'],
    [999.995, [2], '1 000.00'],
    [-0.001, [2], '0.00'],
    [1e21, [], '1 000 000 000 000 000 000 000'],
    [1e-7, [], '0.0000001'],
    [NaN, [], '-'],
    [-Infinity, [2], '-'],
    ['0.10', [], '0.10'],
    ['0.10', [3], '0.100'],
    ['twelve', [], '-'],
    [new Decimal(1234.5, 2), [], '1 234.50'],
    [new Decimal(1234.5, 2), [5], '1 234.50'],
    [new Decimal(1234.5), [], '1 234.5'],
    [new Decimal(NaN, 2), [], '-'],
    ['', [], ''],
    [null, [], ''],
    [undefined, [], ''],
  ])('writes %s with %s as %s', (value, digits, text) => {
    expect(plain(decimalText(value, ...digits))).toBe(text);
  });

  it('writes every number as the locale data do', () => {
    registerLocaleData(dje, 'dje');
    // Dividing whole units by 100000 yields short decimals such as 1.005, where rounding halves
    // matters.
    const number = fc.oneof(
      fc.double({ noNaN: true, noDefaultInfinity: true, min: -1e15, max: 1e15 }),
      fc.integer({ min: -1e9, max: 1e9 }).map((units) => units / 1e5),
    );
    fc.assert(
      fc.property(number, fc.nat(8), fc.nat(8), (value, a, b) => {
        // Sorted, because formatNumber throws when the least exceeds the most.
        const [least, most] = [Math.min(a, b), Math.max(a, b)];
        return decimalText(value, least, most) === formatNumber(value, 'dje', `1.${least}-${most}`);
      }),
    );
  });
});

// Only a text that parses to zero goes unsigned; n/a parses to NaN and so gets a plus.
it.each([
  ['-12.5', false, '-\u00a012.5'],
  ['-12.5', true, '-12.5'],
  ['12.5', false, '+\u00a012.5'],
  ['12.5', true, '+12.5'],
  ['0.00', false, '0.00'],
  ['n/a', false, '+\u00a0n/a'],
  ['', false, ''],
])('signs %s (tight: %s) as %s', (text, tight, signed) => {
  expect(signedText(text, tight)).toBe(signed);
});
