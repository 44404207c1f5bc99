/*
 * Checks how typed text becomes a number, how numbers become text for a field, how pips turn into
 * prices, and what request closes a deal. The tests call the helpers directly with literal values,
 * without Angular's test bed or a store.
 */
import { create, ZERO_DECIMAL } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { Deal } from '@sdk/trading/deal';
import { buildCloseDealRequest } from './close-deal-request';
import { priceFromPips, stopPriceFromPips } from './pips';
import { formatPips, formatToDigits, parseLocaleNumber } from './typed-numbers';

// Only the leading number counts: '1,234.5' becomes '1.234.5' once commas are points, and the
// match ends before the second point. What is not a string passes through untouched.
it.each([
  ['1 234,5', 1234.5],
  ['12\u00a0345,67', 12345.67],
  ['1,234.5', 1.234],
  ['-.5x', -0.5],
  ['1e5', 1],
  ['', NaN],
  ['-', NaN],
  [7, 7],
  [null, null],
])('reads %j as %j', (typed, expected) => {
  expect(parseLocaleNumber(typed)).toBe(expected);
});

it('writes a number with the decimals that the field has', () => {
  expect([
    formatToDigits(1.5, 3),
    formatToDigits(null, 2),
    formatToDigits(create('1.250')),
    formatToDigits(ZERO_DECIMAL),
    formatToDigits(-0.125, 2),
  ]).toEqual(['1.500', '0.00', '1.250', '0', '-0.12']);
  // Halves go up, towards positive infinity: 2.5 gives 3, but -2.5 gives -2.
  expect([formatPips(2.5), formatPips(-2.5)]).toEqual(['3', '-2']);
  expect(() => formatToDigits(1)).toThrow('digits should be set as a parameter');
});

it('puts a take profit on the side of the gain and a stop loss on the other', () => {
  expect([priceFromPips(10, 100, 'buy', 0.5), priceFromPips(10, 100, 'sell', 0.5)]).toEqual([105, 95]);
  expect([stopPriceFromPips(10, 'buy', 100, 0.5), stopPriceFromPips(10, 'sell', 100, 0.5)]).toEqual([
    95, 105,
  ]);
});

it('closes a deal by an order the other way round', () => {
  const deal = fill(Deal, {
    id: '2000000000000000009',
    instrument: 'A',
    contracts: 0.5,
    accountId: 7,
    feedId: 3,
    direction: 'sell',
    takeProfit: create('1.5'),
  });
  const { backingObject } = buildCloseDealRequest(deal);
  expect(backingObject).toMatchObject({ u9: '2000000000000000009', d10: '0.5', u4: '7', u35: '3' });
  // `toMatchObject` overlooks additional fields, so this exact list of keys is what fails when the
  // request carries more.
  expect(Object.keys(backingObject!).sort()).toEqual(['d10', 's3', 's6', 's7', 'u35', 'u4', 'u9']);
  expect(buildCloseDealRequest(deal)).toMatchObject({ type: 'market', direction: 'buy' });
});
