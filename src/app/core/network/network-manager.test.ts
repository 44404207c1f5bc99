/*
 * A real NetworkManager runs here between a fake connection and a fake store. What it sends is
 * kept as text, replies and status changes are pushed in by hand, and all of it happens
 * synchronously, so each expectation can follow directly on the step that causes it. Request ids
 * count from 1 in each test, which is how a reply can name the request it answers.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { CommandError } from '../errors/command-error';
import { ConnectionStatus } from '../state/connection-status';
import { CoreStoreService } from '../state/core-store.service';
import { LOGGER } from '../tokens';
import { ConnectionService } from './connection.service';
import { type DecodedMessage, MessageType } from './decoded-message';
import { NetworkManager } from './network-manager';
import { type RequestEntry, requestText } from './request';
import { SubscriptionService } from './subscription.service';

/**
 * Call it once at the start of a test: it configures the TestBed and starts new logs and a new id
 * count.
 */
function setUp() {
  const messages = new Subject<DecodedMessage>();
  const connectionStatus$ = new Subject<ConnectionStatus>();
  const sent: string[] = [];
  const logged: string[] = [];
  // Warnings and errors share one list, so a test that compares it also proves that nothing else
  // was logged.
  const log = (line: string) => logged.push(line);
  let id = 0;
  const connection = {
    messages,
    getNewRequestId: () => ++id,
    send: (entry: RequestEntry) => sent.push(requestText(entry)),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: ConnectionService, useValue: connection },
      { provide: CoreStoreService, useValue: { connectionStatus$ } },
      { provide: LOGGER, useValue: { warn: log, error: log } },
    ],
  });
  // By default a successful reply to no request in particular. The spread comes last, so a test
  // names just the values that matter to it.
  const receive = (message: Partial<DecodedMessage>) =>
    messages.next({
      status: -1,
      errorCode: 0,
      requestId: -1,
      commandId: -1,
      responsePayload: {},
      messageType: MessageType.Response,
      ...message,
    });
  // Connecting is the status at which waiting requests are given up.
  const reconnect = () => connectionStatus$.next(ConnectionStatus.Connecting);
  // Injecting the manager here makes it subscribe to both subjects before a test can push
  // anything. They don't replay, so an earlier message would be lost.
  return { network: TestBed.inject(NetworkManager), receive, reconnect, sent, logged };
}

/** What a stream did, in order. */
function record(events: unknown[], name = '') {
  // Values and errors become pairs and an end becomes a text, all in one list, so that the order
  // between several streams can be checked as well.
  return {
    next: (value: unknown) => events.push([name, value]),
    error: (error: unknown) => events.push([name, error]),
    complete: () => events.push(`${name} ends`),
  };
}

describe('commands', () => {
  it('go out once for each subscription, and each subscriber gets its own reply', () => {
    const { network, receive, sent } = setUp();
    const events: unknown[] = [];
    const call = network.commandRequest(2001, { u1: '5' });
    // Creating the call sends nothing; subscribing does.
    expect(sent).toEqual([]);
    call.subscribe(record(events, 'first'));
    call.subscribe(record(events, 'second'));
    expect(sent).toEqual([
      '{"m":"Request","p":{"m":2001,"r":1,"f":{"u1":"5"}}}',
      '{"m":"Request","p":{"m":2001,"r":2,"f":{"u1":"5"}}}',
    ]);
    // Answered in reverse, so that matching by order of sending instead of by id would fail.
    receive({ requestId: 2, responsePayload: { u2: '2' } });
    receive({ requestId: 1, responsePayload: { u2: '1' } });
    expect(events).toEqual([['second', { u2: '2' }], 'second ends', ['first', { u2: '1' }], 'first ends']);
  });

  it('fail with what the server says', () => {
    const { network, receive, logged } = setUp();
    let failure: unknown;
    network.commandRequest(96).subscribe({ error: (error: unknown) => (failure = error) });
    // The text in s1 has two bytes a letter, low one first: 78 is N and 111 is o, which gives the
    // expected message No. The text '2' in u5 becomes the number of attempts remaining.
    receive({ requestId: 1, commandId: 96, errorCode: 5, responsePayload: { s1: [78, 0, 111, 0], u5: '2' } });
    expect(logged).toEqual(['command: 96, errorCode: 5']);
    expect(failure).toBeInstanceOf(CommandError);
    const { Command, ErrorCode, ErrorPayload } = failure as CommandError;
    expect([Command, ErrorCode, ErrorPayload.message, ErrorPayload.attemptsRemaining]).toEqual([
      96,
      5,
      'No',
      2,
    ]);
  });

  it('that were lost end without a value on the next connection, and may be repeated at once', () => {
    const { network, receive, reconnect, logged } = setUp();
    const events: unknown[] = [];
    const call = network.commandRequest(2002);
    call.subscribe({
      ...record(events, 'first'),
      // Replaces the recorder's own complete, so "first ends" is never recorded. The repeat is
      // sent in the middle of the clean-up, while the second call still waits to be ended, and
      // gets id 3.
      complete: () => call.subscribe(record(events, 'repeated')),
    });
    call.subscribe(record(events, 'second'));
    reconnect();
    // No "repeated ends": the new request isn't swept away with the lost ones.
    expect(events).toEqual(['second ends']);
    // A late answer to a lost request must reach nobody and leave just a warning.
    receive({ requestId: 1 });
    receive({ requestId: 3, responsePayload: { u1: '1' } });
    expect(events.slice(1)).toEqual([['repeated', { u1: '1' }], 'repeated ends']);
    expect(logged).toEqual(['No request for requestId: 1']);
  });
});

describe('notifications', () => {
  it('are asked for by their ids', () => {
    const { receive, sent } = setUp();
    const events: unknown[] = [];
    // 13 before 9 on purpose: the ids go out in the order given, not sorted.
    TestBed.inject(SubscriptionService).subscribeTo(13, 9).subscribe(record(events));
    expect(sent).toEqual(['{"m":"Subscribe","p":{"r":1,"f":[13,9]}}']);
    receive({ requestId: 1, messageType: MessageType.Subscription });
    expect(events).toEqual([['', {}], ' ends']);
  });

  it('reach those who listen to their id, and those who listen to all', () => {
    const { network, receive } = setUp();
    const events: unknown[] = [];
    // Sent before anybody listens. It must not turn up below, since notifications aren't kept for
    // later listeners.
    receive({ messageType: MessageType.Notification, commandId: 13 });
    network.onNotification(13).subscribe(record(events, 'quotes'));
    network.onNotification(2050).subscribe(record(events, 'orders'));
    network.onNotification().subscribe(record(events, 'all'));
    const responsePayload = { mId: '13' };
    receive({ messageType: MessageType.Notification, commandId: 13, responsePayload });
    // Listeners to the id come before listeners to all, and those of 2050 get nothing.
    expect(events).toEqual([
      ['quotes', responsePayload],
      ['all', responsePayload],
    ]);
  });
});
