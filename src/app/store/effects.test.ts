/*
 * Tests two building blocks of the effects with hand-driven subjects in place of the action stream
 * and the connection. The first part feeds triggers and answers to a `commandEffect` in a chosen
 * order and compares the dispatched actions. The second part plays the server for
 * `subscribeOnLogin`, refusing or accepting requests under fake timers, and counts how often it is
 * asked.
 */
import { TestBed } from '@angular/core/testing';
import { Actions } from '@ngrx/effects';
import { type Action, createAction, props } from '@ngrx/store';
import { Subject, throwError, type Observable } from 'rxjs';
import { ConnectionService } from '@core/network/connection.service';
import { type DecodedMessage, MessageType } from '@core/network/decoded-message';
import type { RequestEntry } from '@core/network/request';
import { ConnectionStatus } from '@core/state/connection-status';
import { CoreStoreService } from '@core/state/core-store.service';
import { LOGGER } from '@core/tokens';
import { commandEffect, subscribeOnLogin } from './effects';

const load = createAction('[test] load', props<{ symbol: string }>());
const loaded = createAction('[test] loaded', props<{ symbol: string; price: number }>());
const failed = createAction('[test] failed', props<{ symbol: string }>());

describe('commandEffect', () => {
  const actions = new Subject<Action>();
  const errors: unknown[] = [];
  // Builds the effect around the given call and returns a list that goes on filling while the test
  // sends actions. The effect is a plain function that injects its services when it runs, hence
  // the injection context.
  const run = (call: (symbol: string) => Observable<number>) => {
    TestBed.configureTestingModule({
      providers: [
        { provide: Actions, useValue: new Actions(actions) },
        { provide: LOGGER, useValue: { error: (text: unknown) => errors.push(text) } },
      ],
    });
    const effect = commandEffect(load, {
      order: 'newest',
      call: () => (trigger) => call(trigger.symbol),
      answer: (price, { symbol }) => loaded({ symbol, price }),
      failure: (_, { symbol }) => failed({ symbol }),
    });
    const seen: Action[] = [];
    TestBed.runInInjectionContext(effect).subscribe((action) => seen.push(action));
    return seen;
  };

  it('drops the answer that a newer trigger has overtaken, and goes on after a failure', () => {
    const answers: Record<string, Subject<number>> = { A: new Subject(), B: new Subject() };
    // A symbol without a subject, such as C, fails at once.
    const seen = run((symbol) => answers[symbol] ?? throwError(() => new Error('no such symbol')));
    actions.next(load({ symbol: 'A' }));
    // With the order `newest`, B unsubscribes from the call for A, so the 1 that A answers below
    // reaches nobody.
    actions.next(load({ symbol: 'B' }));
    answers['A']!.next(1);
    answers['B']!.next(2);
    actions.next(load({ symbol: 'C' }));
    // A's subject never completed, so the second trigger for A can subscribe to it again and
    // receive the 3.
    actions.next(load({ symbol: 'A' }));
    answers['A']!.next(3);
    expect(seen).toEqual([
      loaded({ symbol: 'B', price: 2 }),
      failed({ symbol: 'C' }),
      loaded({ symbol: 'A', price: 3 }),
    ]);
    expect(errors).toEqual(['no such symbol']);
  });
});

describe('notifications', () => {
  // Runs even when the test fails, so fake timers do not leak into other tests.
  afterEach(() => vi.useRealTimers());

  it('are asked for again after a refusal, and once over each new connection', () => {
    vi.useFakeTimers();
    const messages = new Subject<Partial<DecodedMessage>>();
    // A plain subject replays nothing, so the effect has to be created before the first
    // `connect()`.
    const connectionStatus$ = new Subject<ConnectionStatus>();
    let asked = 0;
    const connection = {
      messages,
      // Numbers rise by one with each request sent, so `asked` is both the latest request id,
      // which `answer` replies to, and the count of requests.
      getNewRequestId: () => asked + 1,
      send: ({ requestId }: RequestEntry) => (asked = requestId),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: ConnectionService, useValue: connection },
        { provide: CoreStoreService, useValue: { connectionStatus$ } },
        { provide: LOGGER, useValue: { error: () => {} } },
      ],
    });
    const answer = (errorCode: number) =>
      messages.next({
        messageType: MessageType.Subscription,
        requestId: asked,
        errorCode,
        responsePayload: {},
      });
    const connect = () => {
      connectionStatus$.next(ConnectionStatus.Connecting);
      connectionStatus$.next(ConnectionStatus.Ready);
    };
    TestBed.runInInjectionContext(subscribeOnLogin(2051));
    connect();
    answer(5);
    // The first pause is 5000 * 2 ** 0 milliseconds, so request 2 goes out exactly now.
    vi.advanceTimersByTime(5000);
    expect(asked).toBe(2);
    answer(5);
    // The second refusal would be followed by a pause of 10 seconds. No time passes here, so
    // request 3 comes from the new connection alone.
    connect();
    expect(asked).toBe(3);
    answer(0);
    // An hour exceeds the longest pause, 5000 * 2 ** 6 milliseconds or 320 seconds, so a retry
    // left over from before would show up as request 4.
    vi.advanceTimersByTime(3_600_000);
    expect(asked).toBe(3);
  });
});
