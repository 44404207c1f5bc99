/*
 * Checks the ruler's text and the ends of the scroll bar's thumb against fixed numbers, without a
 * canvas.
 */
import { measure } from '../../ground/format/measure';
import { thumb } from './scroll-thumb';

it.each([
  ['up and to the right', [100, 300, 10, 1.1], [200, 200, 30, 1.1025], 5, '20 / 250.0 / 45°'],
  ['straight to the right', [100, 300, 10, 100], [200, 300, 30, 102.5], 2, '20 / 2.5 / 0°'],
  ['down and to the left', [200, 200, 30, 2000], [100, 300, 10, 500], 0, '20 / 1,500.0 / -135°'],
] as const)('the ruler measures %s', (_, from, to, digits, text) => {
  const point = ([x, y, bar, price]: typeof from | typeof to) => ({ x, y, bar, price });
  expect(measure(point(from), point(to), digits)).toBe(text);
});

// The content is about 4.01 tracks wide, so the thumb is 248.26 long. Position 3500 would put its
// right end near 1121, which is cut to 996.
it.each([
  ['the newest bars', 3000, [747, 996]],
  ['the oldest ones', 0, [0, 248]],
  ['the space after the newest', 3500, [747, 996]],
])('the scroll bar ends with the track at %s', (_, position, ends) => {
  expect(thumb(996, 3996, position)).toEqual(ends);
});
