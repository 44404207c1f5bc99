import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, firstValueFrom } from 'rxjs';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { StoredLogin } from '@core/storage/stored-login';
import type { ProfilePictures } from '@core/tokens';
import {
  type PictureMap,
  type SessionKeys,
  pictureIn,
  pictureMapOf,
  sessionKeysOf,
  withPicture,
  withoutSession,
} from './picture-map';

/** The clients' pictures, which this device alone keeps. */
@Injectable({ providedIn: 'root' })
export class ProfilePictureService implements ProfilePictures {
  private readonly storage = inject(StorageService);
  private readonly login = inject(StoredLogin);
  private readonly avatar = new BehaviorSubject<string | undefined>(undefined);
  private lastTurn: Promise<unknown> = Promise.resolve();

  readonly avatar$ = this.avatar.asObservable();

  getAvatar(userId: string): Promise<void> {
    return this.inTurn((map, session) => this.avatar.next(pictureIn(map, userId, session)));
  }

  /** Rejects when the storage doesn't take it; the former picture then stays. */
  setAvatar(userId: string, picture: string): Promise<void> {
    return this.inTurn(async (map, session) => {
      await this.write(withPicture(map, userId, session, picture));
      this.avatar.next(picture);
    });
  }

  /** To be called before the session's token is removed. The client's own entry stays. */
  deleteSessionAvatar(): Promise<void> {
    return this.inTurn(async (map, session) => {
      this.avatar.next(undefined);
      if (session.some((key) => map[key])) await this.write(withoutSession(map, session));
    });
  }

  /** The return from the camera brings a new picture and a new login at once: neither may overtake the other. */
  private inTurn(work: (map: PictureMap, session: SessionKeys) => void | Promise<void>): Promise<void> {
    // asked for now: a logout removes it next
    const login = firstValueFrom(this.login.read());
    const turn = this.lastTurn.then(async () => {
      const stored = await firstValueFrom(this.storage.getItem(StorageKeys.APP_AVATAR));
      await work(pictureMapOf(stored), await sessionKeysOf((await login).token));
    });
    this.lastTurn = turn.catch(() => {});
    return turn;
  }

  private write(map: PictureMap): Promise<void> {
    return firstValueFrom(this.storage.setItem(StorageKeys.APP_AVATAR, map));
  }
}
