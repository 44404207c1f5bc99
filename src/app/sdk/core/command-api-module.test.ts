import { TestBed } from '@angular/core/testing';
import { EMPTY } from 'rxjs';
import * as messageIds from '@core/network/message-ids';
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

it('subscribes every notification that has a name, and each once', () => {
  const named = Object.entries(messageIds).flatMap(([name, id]) => (name.startsWith('NTF_') ? [id] : []));
  expect(Object.values(messageIds.SUBSCRIBED_AFTER_LOGIN).flat().toSorted()).toEqual(named.toSorted());
});
