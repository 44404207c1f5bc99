/*
 * Makes every listed service through `injectCommands` and checks its class and network. Only the
 * network is provided, so each service comes from the constructor call and not from a provider.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY } from 'rxjs';
import { INETWORK } from '@core/network/tokens';
import { injectCommands } from '../inject-commands';
import { CommandApiModule } from './command-api-module';

it('gives every service over the same line', () => {
  const network = { commandRequest: () => EMPTY, onNotification: () => EMPTY };
  TestBed.configureTestingModule({ providers: [{ provide: INETWORK, useValue: network }] });
  for (const service of CommandApiModule) {
    const commands = TestBed.runInInjectionContext(() => injectCommands(service));
    expect(commands).toBeInstanceOf(service);
    expect(commands).toMatchObject({ network });
  }
});
