import { Injectable, inject } from '@angular/core';
import { map, type Observable, tap } from 'rxjs';
import { OpenapiConnection } from './network/openapi-connection';
import { openApiAuthenticated } from './state/actions';
import { CoreStoreService } from './state/core-store.service';
import { StoredLogin } from './storage/stored-login';
import { APP_ENVIRONMENT } from './tokens';

/** What the whole app asks about itself: its versions, the phone, the client's jurisdiction and personal area. */
@Injectable({ providedIn: 'root' })
export class AppService {
  private readonly environment = inject(APP_ENVIRONMENT);
  private readonly login = inject(StoredLogin);
  private readonly store = inject(CoreStoreService);
  private readonly openapiNtfWs = inject(OpenapiConnection);

  readonly appVersion = this.environment.appVersion;
  readonly buildVersion = this.environment.buildNumber;
  readonly appStorageVersion = this.environment.appStorageVersion;

  private openAPIToken: string | undefined = '';
  private sessionToken: string | undefined;
  /** Of a session that has not logged in to the trading server yet. */
  private isSessionNew = false;
  private jurisdiction: string | undefined;
  private deviceUUID = '';
  private deviceOS = '';

  /** A code such as "BZ"; nothing while nobody is logged in. */
  getJurisdiction(): string | undefined {
    return this.jurisdiction;
  }
  setJurisdiction(code?: string | null): void {
    this.jurisdiction = code ?? undefined;
  }

  getDeviceUUID(): string {
    return this.deviceUUID;
  }
  setDeviceUUID(id: string): void {
    this.deviceUUID = id;
  }

  getDeviceOS(): string {
    return this.deviceOS;
  }
  setDeviceOS(version: string): void {
    this.deviceOS = version;
  }

  /** The personal area's token, which each of its requests carries. */
  getOpenAPIToken(): string | undefined {
    return this.openAPIToken;
  }
  setOpenAPIToken(token: string): void {
    this.openAPIToken = token;
  }
  removeOpenAPIToken(): void {
    this.openAPIToken = undefined;
  }

  /** Whether the token is that of the client's own session, and not of a link or of a login under way. */
  isOfSession(token: string): boolean {
    return token === this.sessionToken;
  }

  /** Keeps the token for later starts too, if the storage takes it. */
  saveOpenAPIToken(token: string): Observable<string> {
    return this.login.keepMemberToken(token).pipe(
      tap(() => {
        this.setOpenAPIToken(token);
        this.authenticateOpenapi(token);
      }),
      map(() => token),
    );
  }

  /** Neither requests nor notifications go on in the client's name. */
  leaveOpenapi(): void {
    this.removeOpenAPIToken();
    this.sessionToken = undefined;
    this.openapiNtfWs.setAccessToken('');
  }

  /** From now on the personal area's notifications arrive. */
  authenticateOpenapi(token: string): void {
    if (!token) return;
    this.sessionToken = token;
    this.isSessionNew = true;
    this.store.dispatch(openApiAuthenticated());
    this.openapiNtfWs.setAccessToken(token);
  }

  /**
   * To be called with each login to the trading server. Whatever has broken that line has taken the notifications along,
   * often without a word.
   */
  resumeOpenapi(): void {
    if (this.sessionToken && !this.isSessionNew) this.authenticateOpenapi(this.sessionToken);
    this.isSessionNew = false;
  }
}
