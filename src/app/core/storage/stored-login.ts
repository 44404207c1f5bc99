import { Injectable, inject } from '@angular/core';
import { AsyncSubject, type Observable, catchError, defer, forkJoin, map, of, switchMap, tap } from 'rxjs';
import { failureText } from '../errors/command-error';
import { LOGGER } from '../tokens';
import { StorageKeys } from './storage-keys';
import { StorageService, type StoredPair } from './storage.service';

const { AUTHORIZATION_TOKEN, AUTH_SERVER, LK2_BEARER_TOKEN } = StorageKeys;

interface Login {
  readonly token: string | null;
  readonly server: string | null;
  /** Of the personal area. */
  readonly memberToken: string | null;
}
const nobody: Login = { token: null, server: null, memberToken: null };

const isSame = (one: Login, other: Login) =>
  one.token === other.token && one.memberToken === other.memberToken;

/**
 * The login that this page holds, and what of it is kept for the next start. All windows of a browser share what is
 * kept: one that another of them has stored meanwhile is not this page's to remove.
 */
@Injectable({ providedIn: 'root' })
export class StoredLogin {
  private readonly storage = inject(StorageService);
  private readonly logger = inject(LOGGER);
  private held = nobody;
  private isBorrowed = false;
  /** What is kept, as this page has last found or left it; nothing before its first login. */
  private known: Login | undefined;
  /** Emits once this page's last change is written. */
  private changed: Observable<unknown> = of(null);

  /** The page lives by the login of a link, in memory alone. What is kept is another client's. */
  get isOfLink(): boolean {
    return this.isBorrowed;
  }

  /** The page has logged a client in, and has not logged him out. */
  get isHeld(): boolean {
    return !!this.held.token;
  }

  /** By what the next connection logs in, and where. */
  read(): Observable<Login> {
    return defer(() => this.changed).pipe(switchMap(() => (this.isBorrowed ? of(this.held) : this.kept())));
  }

  /**
   * Whether what this page logged in by is gone: another window has stored another login or none. The first login takes
   * what it finds.
   */
  isReplaced(found: Login): boolean {
    this.known ??= found;
    return this.isBorrowed ? !found.token : !isSame(found, this.known);
  }

  hold(token: string | null, server: string | null): void {
    this.held = { ...nobody, token, server };
  }

  /** Holds the login of a link. */
  borrow(token: string | null, server: string | null): void {
    this.isBorrowed = true;
    this.known = nobody;
    this.hold(token, server);
  }

  /** No token takes away what was kept. So does any token with a member token that isn't this page's own. */
  keep(token: string | null, server: string | null): Observable<unknown> {
    this.isBorrowed = false;
    return this.inTurn(() =>
      this.kept().pipe(
        map(({ memberToken }) => (memberToken === this.known?.memberToken ? memberToken : null)),
        switchMap((memberToken) =>
          this.change(
            { key: AUTHORIZATION_TOKEN, value: token },
            { key: AUTH_SERVER, value: server },
            { key: LK2_BEARER_TOKEN, value: memberToken },
          ),
        ),
      ),
    );
  }

  /** Keeps the login that this run holds. */
  restore(): Observable<unknown> {
    return this.keep(this.held.token, this.held.server);
  }

  keepMemberToken(token: string): Observable<unknown> {
    return this.inTurn(() => this.change({ key: LK2_BEARER_TOKEN, value: token }));
  }

  /** Whether what is stored of a client is this page's own, and not that of one who has logged in beside it. */
  isKept(): Observable<boolean> {
    if (this.isBorrowed) return of(false);
    return this.kept().pipe(map((found) => !this.known || isSame(found, this.known)));
  }

  remove(): Observable<unknown> {
    if (this.isBorrowed) return of(null);
    const nothing = [AUTHORIZATION_TOKEN, AUTH_SERVER, LK2_BEARER_TOKEN].map((key) => ({ key, value: null }));
    return this.inTurn(() =>
      this.isKept().pipe(switchMap((isOurs) => (isOurs ? this.change(...nothing) : of(null)))),
    );
  }

  clear(): Observable<unknown> {
    this.held = nobody;
    return this.remove();
  }

  /** Emits once all is written. A storage that is full or blocked must not keep anybody from logging in. */
  write(...pairs: StoredPair[]): Observable<unknown> {
    const logged = catchError((error: unknown) => of(this.logger.error(`Login: ${failureText(error)}`)));
    return forkJoin(pairs.map(({ key, value }) => this.storage.setItem(key, value).pipe(logged)));
  }

  private kept(): Observable<Login> {
    return forkJoin({
      token: this.storage.getText(AUTHORIZATION_TOKEN),
      server: this.storage.getText(AUTH_SERVER),
      memberToken: this.storage.getText(LK2_BEARER_TOKEN),
    });
  }

  private change(...pairs: StoredPair[]): Observable<unknown> {
    return this.write(...pairs).pipe(
      switchMap(() => this.kept()),
      tap((left) => (this.known = left)),
    );
  }

  /** Starts by itself; whoever reads the login meanwhile waits for the end. */
  private inTurn(work: () => Observable<unknown>): Observable<unknown> {
    const done = new AsyncSubject<unknown>();
    this.changed.pipe(switchMap(work)).subscribe(done);
    this.changed = done;
    return done;
  }
}
