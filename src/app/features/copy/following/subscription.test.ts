/*
 * Checks that a subscription's rate decides the mode read from it: 1.5 means proportional, while 0
 * or no rate at all means classic.
 */
import { fill } from '@core/codec/record';
import { CopyTradeSubscription } from '@sdk/trading/copy-trade';
import { CopyingMode, settingsOf } from './subscription';

it.each([
  [{ rate: 1.5, factor: 0 }, CopyingMode.Proportional],
  [{ rate: 0, factor: 2 }, CopyingMode.Classic],
  [{ factor: 2 }, CopyingMode.Classic],
])('a subscription with %o copies in the mode %s', (numbers, mode) => {
  expect(settingsOf(fill(CopyTradeSubscription, numbers)).subscribeModeType).toBe(mode);
});
