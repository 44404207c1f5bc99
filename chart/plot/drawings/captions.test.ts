/*
 * Checks the texts that the drawing tools write, by tables of inputs with their exact results,
 * blanks at the end included.
 */
import { formatDuration, formatLike, percentChange, pricePattern, wrapText } from './captions';

// 1000 has a logarithm of exactly 3 and so gets three zeros, yet its text is complete, as padding
// cuts nothing off. -0.001 loses its sign because it rounds to zero.
it.each([
  [1234.5, 2, 1234.5, '0000.00', '1234.50'],
  [1000, 2, 1000, '000.00', '1000.00'],
  [1234.5, 2, 7, '0000.00', '0007.00'],
  [0.5, 5, 0.5, '0.00000', '0.50000'],
  [-12.3, 0, -12.3, '0', '-12'],
  [0, 2, -0.001, '0.00', '0.00'],
])('shapes a pattern after %d with %d digits, and writes %d by it', (price, digits, value, pattern, text) => {
  expect([pricePattern(price, digits), formatLike(pattern, value)]).toEqual([pattern, text]);
});

it('gives a change in percent of the size of its start, and none of 0', () => {
  expect([percentChange(100, 90), percentChange(-10, -9), percentChange(0, 5)]).toEqual([
    '10.00%',
    '10.00%',
    null,
  ]);
});

it.each([
  ['2025-03-03T10:00Z', '2025-03-03T10:00Z', '0 minutes'],
  ['2025-03-03T08:00Z', '2025-03-03T10:00Z', '2 hours '],
  ['2025-03-02T10:50Z', '2025-03-03T10:10Z', '23 hours 20 minutes'],
  ['2024-12-20T10:00Z', '2025-01-05T10:00Z', '16 days '],
  ['2023-01-10T10:00Z', '2025-03-05T09:00Z', '2 years 1 month 22 days 23 hours '],
])('breaks the time from %s to %s down', (from, now, text) => {
  // The 999 milliseconds added to `now` must not show in the text. The last part of each key
  // serves as the unit's name.
  const end = Date.parse(now);
  expect(formatDuration(end - Date.parse(from), end + 999, (key) => key.split('_').at(-1)!)).toBe(text);
});

// A word over eight letters stays whole, and the blank at a break is dropped.
it.each([
  ['A\n\nB\n', ['A', 'B']],
  ['one two three', ['one two', 'three']],
  ['one two\tsix ten', ['one two', 'six ten']],
  ['unbreakable at all', ['unbreakable', 'at all']],
  ['a unbreakable', ['a', 'unbreakable']],
])('wraps %j at eight letters', (text, lines) => {
  expect(wrapText(text, (line) => line.length <= 8)).toEqual(lines);
});
