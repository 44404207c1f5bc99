import { TestBed } from '@angular/core/testing';
import { EMPTY } from 'rxjs';
import * as messageIds from '@core/network/message-ids';
import { INETWORK } from '@core/network/tokens';
import { CommandApiModule, provideCommandApi } from './command-api-module';

it('gives everybody the same service over the same line', () => {
  const network = { commandRequest: () => EMPTY, onNotification: () => EMPTY };
  TestBed.configureTestingModule({
    providers: [provideCommandApi(), { provide: INETWORK, useValue: network }],
  });
  for (const service of CommandApiModule) {
    expect(TestBed.inject(service)).toMatchObject({ network });
    expect(TestBed.inject(service)).toBe(TestBed.inject(service));
  }
});

it('subscribes every notification that has a name, and each once', () => {
  const named = Object.entries(messageIds).flatMap(([name, id]) => (name.startsWith('NTF_') ? [id] : []));
  expect(Object.values(messageIds.SUBSCRIBED_AFTER_LOGIN).flat().toSorted()).toEqual(named.toSorted());
});
