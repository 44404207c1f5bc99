/*
 * Checks how minutes and engine numbers become the names and keys that the chart's menus offer.
 */
import { chartTypeIndexOf, chartTypeKeyOf, timeframeKeyName, timeframeKeyOf } from './chart-keys';

// 90 minutes make H1, as 90 / 60 is cut to 1. 2880 are named D2, which can't be chosen, so they
// show as d1.
it.each([
  [1, 'M1', 'm1'],
  [30, 'M30', 'm30'],
  [60, 'H1', 'h1'],
  [90, 'H1', 'h1'],
  [240, 'H4', 'h4'],
  [1440, 'D1', 'd1'],
  [2880, 'D2', 'd1'],
  [10080, 'W1', 'w1'],
  [43200, 'MN1', 'mn1'],
])('calls %i minutes %s and shows them as %s', (minutes, name, key) => {
  expect([timeframeKeyName(minutes), timeframeKeyOf(minutes)]).toEqual([name, key]);
});

it('shows a type that does not exist as candles', () => {
  expect([4, 7].map(chartTypeKeyOf)).toEqual(['heikenashi', 'candles']);
  expect([4, 7].map(chartTypeIndexOf)).toEqual([4, 0]);
});
