/*
 * Configures the production build: encrypted connections, its own three hosts, and
 * noOutsideServices for everything else.
 */
import { appEnvironment, noOutsideServices } from './app-environment';

export const environment = appEnvironment({
  production: true,
  encrypted: true,
  guestServer: 'guest.orvexa.example',
  tradingServer: 'trade.orvexa.example',
  memberServer: 'member.orvexa.example',
  ...noOutsideServices,
});
