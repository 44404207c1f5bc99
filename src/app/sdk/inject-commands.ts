import { inject } from '@angular/core';
import type { CommandNetwork } from '@core/network/command-network';
import { INETWORK } from '@core/network/tokens';

/**
 * A command service over the app's one line to the trading server. Services hold no state and need no provider, so
 * the table of each is loaded with whoever calls it. One that is provided, as by a test, goes first.
 */
export const injectCommands = <Service>(service: new (network: CommandNetwork) => Service): Service =>
  inject(service, { optional: true }) ?? new service(inject(INETWORK));
