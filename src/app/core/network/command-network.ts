import type { Observable } from 'rxjs';
import type { Backing } from '../codec/backing';

/** What a command service needs of the line to the trading server. */
export interface CommandNetwork {
  /** Sends on every subscription; emits the reply once and completes, or ends empty when the link was lost. */
  commandRequest(commandId: number, payload?: Backing): Observable<Backing>;
  /** The notifications of one id, or all of them; nothing is kept for later listeners. */
  onNotification(notificationId?: number): Observable<Backing>;
}
