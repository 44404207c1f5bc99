/*
 * Requests and incoming messages meet here. Sending stores a request's subscriber under its id; an
 * incoming message either goes to the notification listeners or takes the subscriber with its
 * request id out of the map and ends it with a value or an error. A status of Connecting ends
 * whatever is still in the map, because those replies belonged to the previous connection.
 */
import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { BehaviorSubject, filter, Observable, Subject, type Subscriber } from 'rxjs';
import type { Backing } from '../codec/backing';
import { CommandError, ErrorPayload } from '../errors/command-error';
import { ConnectionStatus } from '../state/connection-status';
import { CoreStoreService } from '../state/core-store.service';
import { LOGGER } from '../tokens';
import type { CommandNetwork } from './command-network';
import { ConnectionService } from './connection.service';
import { type DecodedMessage, MessageType } from './decoded-message';
import { type RequestEntry, RequestType } from './request';

/** Matches the server's replies to the requests that wait for them, and hands out its notifications. */
@Injectable({ providedIn: 'root' })
export class NetworkManager implements CommandNetwork {
  private readonly connection = inject(ConnectionService);
  private readonly logger = inject(LOGGER);
  /** By request id. No request times out: it ends with its reply or with the next connection. */
  private readonly requestMap = new Map<number, RequestEntry>();
  private readonly notifications = new Subject<Backing>();
  /** Dozens of listeners each want one id: a price must not wake them all. */
  private readonly notificationsById = new Map<number, Subject<Backing>>();
  /**
   * Keeps the latest state, so whoever subscribes to firstAtReady$ while the connection is ready
   * hears of it at once.
   */
  private readonly isReady = new BehaviorSubject(false);

  /** Tells of Ready before anybody who sends requests hears of it: they are all made after this service. */
  readonly firstAtReady$ = this.isReady.pipe(filter(Boolean));

  constructor() {
    this.connection.messages.pipe(takeUntilDestroyed()).subscribe((message) => this.receive(message));
    inject(CoreStoreService)
      .connectionStatus$.pipe(takeUntilDestroyed())
      .subscribe((status) => {
        // Has to come before anything is sent on the new connection, or those requests would be
        // ended too.
        if (status === ConnectionStatus.Connecting) this.endLostRequests();
        this.isReady.next(status === ConnectionStatus.Ready);
      });
  }

  /**
   * Each subscription sends its own request under a new id. A requestId passed in is used for
   * every subscription, so subscribe to such a call once: a second entry would replace the first.
   * Unsubscribing doesn't withdraw the request; its entry stays until the reply or the next
   * connection.
   */
  commandRequest(commandId: number, payload: Backing = {}, requestId?: number): Observable<Backing> {
    return new Observable((subscriber) => {
      this.send({
        type: RequestType.Request,
        commandIds: [commandId],
        requestId: requestId ?? this.getRequestId(),
        payload,
        subscriber,
      });
    });
  }

  /**
   * Unlike commandRequest this sends at once. The reply merely confirms and completes the
   * subscriber; the notifications themselves come through onNotification.
   */
  subscriptionRequest(
    notificationIds: readonly number[],
    subscriber: Subscriber<Backing>,
    requestId = this.getRequestId(),
  ): void {
    this.send({ type: RequestType.Subscription, commandIds: notificationIds, requestId, subscriber });
  }

  onNotification(notificationId?: number): Observable<Backing> {
    if (notificationId === undefined) return this.notifications.asObservable();
    let listeners = this.notificationsById.get(notificationId);
    // Created on first demand and then shared by all who ask for this id.
    if (!listeners) this.notificationsById.set(notificationId, (listeners = new Subject()));
    return listeners.asObservable();
  }

  getRequestId(): number {
    return this.connection.getNewRequestId();
  }

  private send(entry: RequestEntry): void {
    // Sent first, so that a send that throws leaves no entry behind. The connection must therefore
    // not deliver a reply from within send.
    this.connection.send(entry);
    this.requestMap.set(entry.requestId, entry);
  }

  private receive(message: DecodedMessage): void {
    if (message.messageType === MessageType.Notification) {
      // An id that nobody has asked for has no subject and is passed over. All listeners get the
      // same object, so none may change it.
      this.notificationsById.get(message.commandId)?.next(message.responsePayload);
      this.notifications.next(message.responsePayload);
    } else {
      this.reply(message);
    }
  }

  private reply({ requestId, commandId, errorCode, responsePayload }: DecodedMessage): void {
    const subscriber = this.requestMap.get(requestId)?.subscriber;
    if (!subscriber) {
      this.logger.warn(`No request for requestId: ${requestId}`);
      return;
    }
    // Removed before the subscriber is told, so that a request it makes in response under the same
    // id isn't deleted, and a second reply finds nothing.
    this.requestMap.delete(requestId);
    // Just 0 is success: -1, for a reply without a code, ends in an error too.
    if (errorCode === 0) {
      subscriber.next(responsePayload);
      subscriber.complete();
    } else {
      const error = new CommandError(commandId, errorCode, new ErrorPayload(responsePayload));
      this.logger.error(error.message);
      subscriber.error(error);
    }
  }

  private endLostRequests(): void {
    // A copy, because clearing the map would leave nothing to go through.
    const lost = [...this.requestMap.values()];
    // whoever asks again at once waits for the new connection's replies
    this.requestMap.clear();
    // Completed without a value, not failed: callers must expect an empty stream, on which
    // firstValueFrom, for one, rejects.
    for (const { subscriber } of lost) subscriber.complete();
  }
}
