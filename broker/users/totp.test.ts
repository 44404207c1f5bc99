/*
 * Checks the codes against known values, and how long a code is accepted.
 */
import { isTotp, totp } from './totp';

// the reference values of RFC 6238, whose secret is "12345678901234567890"
const secret = 'GEZDGNBVGY3TQOJQGEZDGNBVGY3TQOJQ';

it.each([
  [59, '287082'],
  [1111111109, '081804'],
  [2000000000, '279037'],
])('shows the code of second %i', (seconds, code) => {
  expect(totp(secret, seconds * 1000)).toBe(code);
  // 30 seconds on is the next period, which still accepts the code; 90 seconds on is the third.
  expect(isTotp(code, secret, seconds * 1000 + 30_000)).toBe(true);
  expect(isTotp(code, secret, seconds * 1000 + 90_000)).toBe(false);
});
