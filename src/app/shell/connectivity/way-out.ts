import { Injectable, inject } from '@angular/core';
import { Observable, of, switchMap, timer } from 'rxjs';
import { address } from '@environments/address';
import { StoredLogin } from '@core/storage/stored-login';
import { APP_ENVIRONMENT } from '@core/tokens';

/** Milliseconds. */
const PATIENCE = 30_000;
const LOOK_AGAIN = 10_000;

/** For a remembered client whose own server stays away: where guests get in, he can log in anew. */
@Injectable({ providedIn: 'root' })
export class WayOut {
  private readonly login = inject(StoredLogin);
  private readonly guestServer = address('ws', inject(APP_ENVIRONMENT).wsConn.guestServer);

  /** To be listened to from the moment when he begins to wait. */
  readonly isOpen$ = timer(PATIENCE, LOOK_AGAIN).pipe(
    switchMap(() => this.login.read()),
    // without that server a logout would only cost him his login
    switchMap(({ token }) => (token && !this.login.isOfLink ? isReachable(this.guestServer) : of(false))),
  );
}

const isReachable = (url: string) =>
  new Observable<boolean>((subscriber) => {
    const socket = new WebSocket(url);
    const answer = (isOpen: boolean) => () => {
      subscriber.next(isOpen);
      subscriber.complete();
    };
    socket.onopen = answer(true);
    socket.onclose = answer(false);
    return () => socket.close();
  });
