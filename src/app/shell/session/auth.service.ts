import { DOCUMENT, DestroyRef, ErrorHandler, Injectable, Injector, inject } from '@angular/core';
import { type NavigationExtras, Router } from '@angular/router';
import { Capacitor } from '@capacitor/core';
import { Store } from '@ngrx/store';
import {
  type Observable,
  type Subscription,
  catchError,
  defer,
  filter,
  forkJoin,
  map,
  of,
  switchMap,
  take,
  takeUntil,
  tap,
  throwIfEmpty,
  timer,
} from 'rxjs';
import { isHost } from '@environments/address';
import { AppRoutes, defaultRoute } from '@core/app-routes';
import { AppService } from '@core/app.service';
import { fill } from '@core/codec/record';
import { CommandError } from '@core/errors/command-error';
import { reportFailure } from '@core/errors/end-on-failure';
import { CaptchaNeededError, TwoFactorRestartError } from '@core/errors/login-errors';
import { ResultCode } from '@core/errors/result-code';
import { LocaleService } from '@core/locale/locale.service';
import * as Core from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { CoreStoreService, IS_LK2_SESSION } from '@core/state/core-store.service';
import { selectOnce } from '@core/state/select-once';
import type { IdentityInfo } from '@core/state/state';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService, type StoredPair } from '@core/storage/storage.service';
import { ANALYTICS, APP_ENVIRONMENT, ATTRIBUTION, CHAT_WIDGET, LOGGER } from '@core/tokens';
import {
  AuthProvider,
  AuthResult,
  AuthorizeRequest,
  type AuthorizeResponse,
  type CaptchaToken,
} from '@sdk/users/login';
import { clearAccounts } from '@store/accounts/actions';
import { clearUser, loadUser, logoutUser } from '@store/user/actions';
import { selectCurrentUser } from '@store/user/selectors';
import { clearVerification } from '@store/verification/actions';
import { Captcha } from './captcha';
import { LK_MODE } from './lk-mode';
import { OnceOffCode } from './once-off-code';
import { SecondFactors } from './second-factors';
import { StoredLogin } from './stored-login';

export interface Credentials {
  login: string;
  password: string;
  captchaToken?: CaptchaToken | undefined;
}

export interface LoginResult {
  result: boolean;
  /** Absent also when the client asked to start over. */
  error?: unknown;
}

interface TokenLogin {
  /** Without token and code the server logs in a guest. */
  token?: string | null | undefined;
  tempCode?: string | null | undefined;
  authProvider?: AuthProvider;
}

/**
 * Keeps the client logged in: every new connection starts with a login, by the token that is known or as a
 * guest. A login by password happens on a guest's connection, and ends with a move to the client's own server.
 */
@Injectable({ providedIn: 'root' })
export class AuthService {
  private readonly core = inject(CoreStoreService);
  private readonly store = inject(Store);
  private readonly storage = inject(StorageService);
  private readonly stored = inject(StoredLogin);
  private readonly secondFactors = inject(SecondFactors);
  private readonly injector = inject(Injector);
  private readonly errors = inject(ErrorHandler);
  private readonly captcha = inject(Captcha);
  private readonly onceOffCode = inject(OnceOffCode);
  private readonly app = inject(AppService);
  private readonly locale = inject(LocaleService);
  private readonly environment = inject(APP_ENVIRONMENT);
  private readonly lkMode = inject(LK_MODE);
  private readonly analytics = inject(ANALYTICS);
  private readonly attribution = inject(ATTRIBUTION);
  private readonly chat = inject(CHAT_WIDGET);
  private readonly logger = inject(LOGGER);
  private readonly router = inject(Router);
  private readonly hostname = inject(DOCUMENT).location.hostname;

  readonly isConnected$ = this.core.isConnected$;
  readonly isReady$ = this.core.isReady$;
  readonly onceReady$ = this.core.onceReady$;
  readonly isLk2$ = inject(IS_LK2_SESSION);
  readonly guestSessionAllowed$ = this.core.guestSessionSupported$;

  readonly captchaV2Key = this.captcha.v2Key;

  private automaticLogin: Subscription | undefined;
  /**
   * Of the last login by password, until the client's own server has answered it: lets the login there succeed though
   * nothing was stored.
   */
  private onceOffToken: string | null | undefined;

  constructor() {
    this.initializeSubscriptions();
    inject(DestroyRef).onDestroy(() => this.destroySubscriptions());
  }

  /** From now on each new connection logs in by itself. */
  initializeSubscriptions(): void {
    this.destroySubscriptions();
    const isLost = this.core.connectionStatus$.pipe(
      filter((s) => s === ConnectionStatus.Disconnected || s === ConnectionStatus.TemporaryDisconnected),
    );
    this.automaticLogin = this.isConnected$
      .pipe(switchMap(() => this.loginAgain().pipe(takeUntil(isLost))))
      .subscribe();
  }

  destroySubscriptions(): void {
    this.automaticLogin?.unsubscribe();
  }

  private loginAgain(): Observable<unknown> {
    const tempCode = this.onceOffCode.read();
    const keys = [StorageKeys.AUTHORIZATION_TOKEN, StorageKeys.LK2_BEARER_TOKEN];
    return forkJoin(keys.map((key) => this.storage.getText(key))).pipe(
      switchMap(([storedToken, storedMemberToken]) => {
        const token = tempCode ? null : (this.onceOffToken ?? storedToken);
        // the storage may have had no room for it
        const memberToken = storedMemberToken || (this.onceOffToken && this.app.getOpenAPIToken());
        const authProvider = memberToken ? AuthProvider.LK2 : AuthProvider.LK;
        return this.tokenConnect({ token, tempCode, authProvider }).pipe(
          catchError((error: unknown) => {
            this.logLoginError(error);
            // a refused code says nothing against the stored login, which the next connection tries
            return tempCode && storedToken ? of(this.reconnect()) : this.onLoginError(!!token);
          }),
        );
      }),
    );
  }

  /** Emits once the connection is ready for every command. */
  tokenConnect({ token, tempCode, authProvider = AuthProvider.LK }: TokenLogin): Observable<true> {
    return defer(() => {
      this.store.dispatch(clearUser());
      return this.getAuthRequest({ token, tempCode, authProvider });
    }).pipe(
      switchMap((request) => this.memberLogin(request)),
      switchMap((answer) => {
        this.demandAuthorized(answer, 'TryConnect');
        return this.keep(answer);
      }),
      map((answer) => {
        this.stored.hold(token, answer.serverAddress);
        this.settle(answer);
        this.enter(answer);
        return true as const;
      }),
      tap({ next: () => this.useUp(), error: () => this.useUp() }),
    );
  }

  /** Whatever is good for one login only. A login that the line takes along has not been answered. */
  private useUp(): void {
    this.onceOffToken = null;
    this.onceOffCode.forget();
  }

  private enter(answer: AuthorizeResponse): void {
    const identityInfo = identityOf(answer);
    identityInfo.isLK2 ||= this.lkMode === 'lk2';
    const { login, isGuest, isLK2 } = identityInfo;
    this.store.dispatch(Core.appUpdateCheckOnLogin({ protocolId: answer.pwaProtocolVersion ?? 0 }));
    this.store.dispatch(Core.updateConnectionState({ status: ConnectionStatus.Ready }));
    // read by the measurement of the start
    performance.mark('ready');
    this.chat.setLogin(login);
    if (!isLK2) this.chat.setJurisdiction(answer.jurisdiction ?? '');
    this.store.dispatch(Core.sessionUpdate({ authResponse: answer }));
    this.store.dispatch(Core.sessionIdentityUpdate({ identityInfo }));
    // whoever waits for this finds the status, the answer and the identity in place
    this.store.dispatch(Core.clientReady({ isGuest, login, hostname: this.hostname }));
    this.store.dispatch(loadUser({ login, isGuest }));
    this.store.dispatch(Core.updateUserAttPolicy({ login, isGuest }));
  }

  private logLoginError(error: unknown): void {
    const { Command, ErrorCode } = error instanceof CommandError ? error : { Command: '', ErrorCode: '' };
    this.logger.error(`Login error. CommandId: ${Command} ErrorCode: ${ErrorCode}`);
  }

  private reconnect(): void {
    this.store.dispatch(Core.updateConnectionState({ status: ConnectionStatus.TemporaryDisconnected }));
  }

  /** The login screen opens, and the next connection logs in as a guest. */
  private onLoginError(hadToken: boolean): Observable<unknown> {
    return this.stored.clear().pipe(
      // a server that refuses guests too would otherwise get one login after the other
      switchMap(() => (hadToken ? of(0) : timer(this.environment.wsConn.reconnectInterval))),
      tap(() => {
        this.app.leaveOpenapi();
        this.forgetSession();
        this.reconnect();
        this.navigateToAuthenticate();
      }),
    );
  }

  /** Emits one result, and never fails. */
  login(credentials: Credentials): Observable<LoginResult> {
    return this.isLk2$.pipe(
      take(1),
      switchMap((isLk2) =>
        isLk2 ? this.authorizeMember(credentials) : this.getLoginTokenFromLegacyLk(credentials),
      ),
      switchMap((answer) => this.authResponsePipe(answer)),
      map(() => ({ result: true })),
      throwIfEmpty(() => new Error('utils.internet.connection.lost')),
      catchError((error: unknown) => of({ result: false, ...failureOf(error) })),
    );
  }

  /** The personal area's client is no part of the first load. */
  private authorizeMember(credentials: Credentials): Observable<AuthorizeResponse> {
    return defer(() => import('./member-area-login')).pipe(
      reportFailure(this.errors),
      switchMap(({ MemberAreaLogin }) => this.injector.get(MemberAreaLogin).authorize(credentials)),
    );
  }

  private getLoginTokenFromLegacyLk(credentials: Credentials): Observable<AuthorizeResponse> {
    this.store.dispatch(clearUser());
    return this.getAuthRequest(credentials).pipe(switchMap((request) => this.memberLogin(request)));
  }

  /** Moves the connection to the client's own server, where the login is completed by token. */
  private authResponsePipe(answer: AuthorizeResponse): Observable<unknown> {
    const { AUTHORIZATION_TOKEN, AUTH_SERVER } = StorageKeys;
    const { token, serverAddress } = answer;
    return this.stored
      .write({ key: AUTHORIZATION_TOKEN, value: null }, { key: AUTH_SERVER, value: null })
      .pipe(
        switchMap(() => {
          this.demandAuthorized(answer, 'LoginPass');
          void this.analytics.logEvent('login');
          this.logAttribution('af_login', answer.login);
          const remembered = [
            { key: AUTHORIZATION_TOKEN, value: token },
            { key: AUTH_SERVER, value: serverAddress },
          ];
          return this.keep(answer, ...(token && answer.rememberMe ? remembered : []));
        }),
        tap(() => {
          const identityInfo = identityOf(answer);
          this.stored.hold(token, serverAddress);
          this.onceOffToken = token;
          this.settle(answer);
          if (isHost(serverAddress))
            this.store.dispatch(Core.updateNextConnectionUrl({ url: serverAddress }));
          else this.reconnect();
          this.store.dispatch(Core.sessionIdentityUpdate({ identityInfo }));
        }),
        switchMap(() => this.core.sessionIdentityInfo$),
        filter(({ isGuest }) => !isGuest),
        take(1),
        tap(() => {
          const user = { login: answer.login ?? '', isGuest: false };
          this.store.dispatch(loadUser(user));
          this.store.dispatch(Core.updateUserAttPolicy(user));
        }),
      );
  }

  /** `action` names the calling screen; `solved` is the answer to the visible puzzle. */
  getCaptchaTokenObject(action: string, solved?: string | null): Observable<CaptchaToken | undefined> {
    return this.captcha.token(action, solved);
  }

  memberLogin(request: AuthorizeRequest): Observable<AuthorizeResponse> {
    return this.secondFactors.authorize(request);
  }

  getAuthRequest({
    login,
    password,
    token,
    tempCode,
    captchaToken,
    authProvider = AuthProvider.LK,
  }: Partial<Credentials> & TokenLogin): Observable<AuthorizeRequest> {
    const { appVersion, buildVersion } = this.app;
    return this.storage.getText(StorageKeys.APP_AUTH_DEVICE_ID).pipe(
      map((deviceId) =>
        fill(AuthorizeRequest, {
          ...(login && password && { login, password }),
          token,
          tempCode,
          captchaToken,
          deviceId,
          authProvider,
          appVersion: `${appVersion} (${buildVersion})`,
          connectionName: Capacitor.getPlatform(),
          language: this.locale.getLocale(),
        }),
      ),
    );
  }

  private demandAuthorized(answer: AuthorizeResponse, call: string): void {
    if (answer.authResult !== AuthResult.Authorized) {
      throw new Error('Unhandled Response Authorization Result');
    }
    const { login, serverAddress, deviceId } = answer;
    this.logger.info(
      `${call} Call Success - Login: ${login}, ServerUrl: ${serverAddress}, DeviceId: ${deviceId}`,
    );
  }

  /** Emits the answer once everything is written. */
  private keep(answer: AuthorizeResponse, ...more: StoredPair[]): Observable<AuthorizeResponse> {
    const { timezone, deviceId } = answer;
    const device = deviceId ? [{ key: StorageKeys.APP_AUTH_DEVICE_ID, value: deviceId }] : [];
    return this.stored
      .write({ key: StorageKeys.SERVER_TIMEZONE, value: timezone }, ...device, ...more)
      .pipe(map(() => answer));
  }

  private settle({ timezone, jurisdiction }: AuthorizeResponse): void {
    this.locale.setServerTimeZone(String(timezone ?? 0));
    this.app.setJurisdiction(jurisdiction);
  }

  /** The next connection logs in as a guest. The caller leaves the screen. */
  onLogout(): void {
    this.clearAuthData();
    this.storage.removeItem(StorageKeys.CURRENT_ACCOUNT);
    this.forgetSession();
    // while the connection is still open: the server is to forget the login
    this.store.dispatch(logoutUser());
    this.store.dispatch(Core.resetConnectionUrlToDefault());
    this.store.dispatch(clearAccounts());
    this.store.dispatch(clearVerification());
    // anybody can open the log, and it names the client
    this.store.dispatch(Core.clearLogs());
    this.app.setJurisdiction();
    void this.analytics.logEvent('logout');
    this.store
      .pipe(selectOnce(selectCurrentUser))
      .subscribe(({ login }) => this.logAttribution('af_logout', login));
  }

  private forgetSession(): void {
    this.store.dispatch(Core.sessionUpdate({ authResponse: null }));
    this.store.dispatch(Core.sessionIdentityUpdate({ identityInfo: null }));
  }

  private logAttribution(event: string, login: string | null): void {
    void this.attribution.setupCustomerUserIdAndLogEvent(event, { af_customer_user_id: login });
  }

  /** Only the next connection is a guest's. */
  loginAsGuest(): void {
    this.clearAuthData();
    void this.router.navigate([defaultRoute]);
  }

  restoreAuthData(): void {
    this.stored.restore();
  }
  removeAuthData(): void {
    this.stored.remove();
  }
  clearAuthData(): void {
    this.onceOffToken = null;
    this.stored.clear();
  }

  navigateToStartScreen = () => this.navigate([defaultRoute], { replaceUrl: true });
  navigateToVerifyEmailScreen = () => this.navigate([AppRoutes.VERIFY]);
  navigateToAuthenticate = () => this.navigate([AppRoutes.LOGIN]);
  navigateToRegister = () => this.navigate([AppRoutes.REGISTER]);
  navigateToResetPassword = () => this.navigate([AppRoutes.FORGOT_PASSWORD]);
  navigateByUrl = (url: string) => this.router.navigateByUrl(url);
  navigate = (commands: readonly unknown[], extras?: NavigationExtras) =>
    this.router.navigate(commands, extras);
}

const identityOf = ({ login, isGuest, shouldShowGuest, isLK2 }: AuthorizeResponse): IdentityInfo => ({
  login: login ?? '',
  isGuest: !!isGuest,
  shouldShowGuest: !!shouldShowGuest,
  isLK2: !!isLK2,
});

/** What the login screen gets to see of a failure. */
function failureOf(error: unknown): Pick<LoginResult, 'error'> {
  if (error instanceof TwoFactorRestartError) return {};
  const isCaptchaNeeded = error instanceof CommandError && error.ErrorCode === ResultCode.ERR_CAPTCHA_NEEDED;
  return { error: isCaptchaNeeded ? new CaptchaNeededError() : error };
}
