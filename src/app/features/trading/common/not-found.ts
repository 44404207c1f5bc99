import type { ErrorModel } from '@ui/status/error.component';

/** For an address that names what none of the client's accounts has: another try would change nothing. */
export const notFound = (primaryText: string): ErrorModel => ({
  primaryText,
  secondaryText: 'trade.other-login',
});
