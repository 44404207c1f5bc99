import { DOCUMENT, DestroyRef, ErrorHandler, Injectable, Injector, inject, signal } from '@angular/core';
import { type NavigationBehaviorOptions, type NavigationExtras, Router } from '@angular/router';
import { Capacitor } from '@capacitor/core';
import { Store } from '@ngrx/store';
import {
  EMPTY,
  type Observable,
  Subject,
  type Subscription,
  catchError,
  defer,
  filter,
  finalize,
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
import { reportFailure } from '@core/errors/end-on-failure';
import { LocaleService } from '@core/locale/locale.service';
import { reloadOnline } from '@core/reload';
import { injectSessionEnd } from '@core/session-end';
import * as Core from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { CoreStoreService, IS_LK2_SESSION } from '@core/state/core-store.service';
import { selectOnce } from '@core/state/select-once';
import { selectIdentity } from '@core/state/selectors';
import type { IdentityInfo } from '@core/state/state';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { StoredLogin } from '@core/storage/stored-login';
import { ANALYTICS, APP_ENVIRONMENT, ATTRIBUTION, CHAT_WIDGET, LOGGER } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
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
import { dismissModals } from '@ui/modal/top-modal';
import { Captcha } from './captcha';
import { LK_MODE } from './lk-mode';
import {
  type LoginResult,
  describeLoginError,
  failureOf,
  identityOf,
  isServerInTrouble,
} from './login-outcome';
import { OnceOffCode } from './once-off-code';
import { SecondFactors } from './second-factors';

export interface Credentials {
  login: string;
  password: string;
  captchaToken?: CaptchaToken | undefined;
}

interface TokenLogin {
  /** Without token and code the server logs in a guest. */
  token?: string | null | undefined;
  tempCode?: string | null | undefined;
  authProvider?: AuthProvider;
}

/** Milliseconds. */
const LONGEST_PAUSE = 30_000;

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
  private readonly document = inject(DOCUMENT);
  private readonly hostname = this.document.location.hostname;
  private readonly page = inject(WindowRef).NativeWindow;
  private readonly identity = this.store.selectSignal(selectIdentity);
  private readonly endSession = injectSessionEnd();

  readonly isConnected$ = this.core.isConnected$;
  readonly isReady$ = this.core.isReady$;
  readonly onceReady$ = this.core.onceReady$;
  readonly isLk2$ = inject(IS_LK2_SESSION);
  readonly guestSessionAllowed$ = this.core.guestSessionSupported$;

  readonly captchaV2Key = this.captcha.v2Key;

  private readonly leaving = signal(false);
  /** From a logout until the login screen is there, which takes a network: nothing of the client may show. */
  readonly isLeaving = this.leaving.asReadonly();

  private automaticLogin: Subscription | undefined;
  /**
   * Of the last login by password. Until the client's own server has answered, it stands in for the stored token,
   * which a full storage may not have taken.
   */
  private onceOffToken: string | null | undefined;
  /** Of the last login. A link's token is sent under the same one as its code. */
  private provider = AuthProvider.LK;
  private readonly abandoned = new Subject<void>();
  /** Logins in a row that a server in trouble has not answered. */
  private vainLogins = 0;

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
    return this.stored.read().pipe(
      switchMap((stored) => {
        const isReplaced = this.stored.isReplaced(stored);
        if (isReplaced && !tempCode && !this.onceOffToken) return this.beginAnew();
        const token = tempCode ? null : (this.onceOffToken ?? stored.token);
        // the storage may have had no room for it
        const memberToken = stored.memberToken || (this.onceOffToken && this.app.getOpenAPIToken());
        const ownProvider = memberToken ? AuthProvider.LK2 : AuthProvider.LK;
        const authProvider = this.stored.isOfLink ? this.provider : ownProvider;
        return this.tokenConnect({ token, tempCode, authProvider }).pipe(
          catchError((error: unknown) => {
            if (isServerInTrouble(error)) return this.tryLater(error);
            // what a link has brought says nothing against the stored login
            if (this.stored.isOfLink || (tempCode && stored.token)) return this.beginAnew();
            return this.onLoginError(error, !!token);
          }),
        );
      }),
    );
  }

  /** By loading the page: the dialogs and data of this login must not meet another one. */
  private beginAnew(): Observable<never> {
    this.page.location.reload();
    return EMPTY;
  }

  /** The client stays where he is. */
  private tryLater(error: unknown): Observable<unknown> {
    this.logger.error(describeLoginError(error));
    const pause = this.environment.wsConn.reconnectInterval * 2 ** this.vainLogins++;
    return timer(Math.min(pause, LONGEST_PAUSE)).pipe(tap(() => this.reconnect()));
  }

  /** Emits once the connection is ready for every command. */
  tokenConnect({ token, tempCode, authProvider = AuthProvider.LK }: TokenLogin): Observable<true> {
    return defer(() => {
      this.store.dispatch(clearUser());
      return this.getAuthRequest({ token, tempCode, authProvider });
    }).pipe(
      switchMap((request) => this.memberLogin(request)),
      switchMap((answer) => {
        if (answer.isGuest && this.stored.isHeld) this.endSession('The client is not remembered');
        this.demandAuthorized(answer, 'TryConnect');
        return this.keep(answer);
      }),
      map((answer) => {
        if (tempCode) this.stored.borrow(answer.token, answer.serverAddress);
        else this.stored.hold(token ?? null, answer.serverAddress);
        this.provider = authProvider;
        this.settle(answer);
        // a member token that is kept says nothing about the client of a link
        this.enter(answer, this.stored.isOfLink ? AuthProvider.LK : authProvider);
        return true as const;
      }),
      tap({
        next: () => this.useUp(),
        error: (error: unknown) => isServerInTrouble(error) || this.useUp(),
      }),
    );
  }

  /** Once a login has been answered: drops what is good for one login only. */
  private useUp(): void {
    this.vainLogins = 0;
    this.onceOffToken = null;
    this.onceOffCode.forget();
  }

  private enter(answer: AuthorizeResponse, authProvider: AuthProvider): void {
    const identityInfo = identityOf(answer);
    // the address says nothing about a client of the older kind
    identityInfo.isLK2 ||=
      this.lkMode === 'lk2' && (identityInfo.isGuest || authProvider === AuthProvider.LK2);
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
    this.loadAgain(identityInfo);
    if (isLK2 && !isGuest) this.app.resumeOpenapi();
    this.store.dispatch(Core.updateUserAttPolicy({ login, isGuest }));
  }

  private loadAgain({ login, isGuest }: IdentityInfo): void {
    this.store.dispatch(Core.clientReady({ isGuest, login, hostname: this.hostname }));
    this.store.dispatch(loadUser({ login, isGuest }));
  }

  private reconnect(): void {
    this.store.dispatch(Core.updateConnectionState({ status: ConnectionStatus.TemporaryDisconnected }));
  }

  /** The login screen opens, and the next connection logs in as a guest. */
  private onLoginError(error: unknown, hadToken: boolean): Observable<unknown> {
    return this.stored.clear().pipe(
      // a server that refuses guests too would otherwise get one login after the other
      switchMap(() => (hadToken ? of(0) : timer(this.environment.wsConn.reconnectInterval))),
      tap(() => {
        this.app.leaveOpenapi();
        this.endSession(describeLoginError(error));
        this.reconnect();
        this.navigateToAuthenticate();
      }),
    );
  }

  /**
   * Emits one result, and never fails. A login that ends badly leaves nothing behind, however far it has got, nor does
   * one that nobody listens to any more.
   */
  login(credentials: Credentials): Observable<LoginResult> {
    let isIn = false;
    return this.isLk2$.pipe(
      take(1),
      switchMap((isLk2) =>
        isLk2 ? this.authorizeMember(credentials) : this.getLoginTokenFromLegacyLk(credentials),
      ),
      switchMap((answer) => this.authResponsePipe(answer)),
      map(() => ({ result: true })),
      throwIfEmpty(() => new Error('utils.internet.connection.lost')),
      catchError((error: unknown) => of({ result: false, ...failureOf(error) })),
      tap(({ result }) => (isIn = result)),
      finalize(() => isIn || this.giveUp()),
      takeUntil(this.abandoned),
    );
  }

  /** The personal area may have let the client in already. */
  private giveUp(): void {
    this.app.leaveOpenapi();
    this.clearAuthData();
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
    const { token, serverAddress } = answer;
    return defer(() => {
      this.demandAuthorized(answer, 'LoginPass');
      void this.analytics.logEvent('login');
      this.logAttribution('af_login', answer.login);
      return token && answer.rememberMe
        ? this.stored.keep(token, serverAddress)
        : this.stored.keep(null, null);
    }).pipe(
      switchMap(() => this.keep(answer)),
      tap(() => {
        const identityInfo = identityOf(answer);
        this.stored.hold(token, serverAddress);
        this.onceOffToken = token;
        this.settle(answer);
        if (isHost(serverAddress)) this.store.dispatch(Core.updateNextConnectionUrl({ url: serverAddress }));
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
  private keep(answer: AuthorizeResponse): Observable<AuthorizeResponse> {
    const { timezone, deviceId } = answer;
    const device = deviceId ? [{ key: StorageKeys.APP_AUTH_DEVICE_ID, value: deviceId }] : [];
    return this.stored
      .write({ key: StorageKeys.SERVER_TIMEZONE, value: timezone }, ...device)
      .pipe(map(() => answer));
  }

  private settle({ timezone, jurisdiction }: AuthorizeResponse): void {
    this.locale.setServerTimeZone(String(timezone ?? 0));
    this.app.setJurisdiction(jurisdiction);
  }

  /** The next connection logs in as a guest. The caller leaves the screen. */
  onLogout(): void {
    this.stored
      .isKept()
      .pipe(filter(Boolean))
      .subscribe(() => this.storage.removeItem(StorageKeys.CURRENT_ACCOUNT));
    this.clearAuthData();
    this.endSession('Logout');
    // while the connection is still open: the server is to forget the login
    this.store.dispatch(logoutUser());
    this.store.dispatch(Core.resetConnectionUrlToDefault());
    this.store.dispatch(clearAccounts());
    this.store.dispatch(clearVerification());
    this.app.setJurisdiction();
    void this.analytics.logEvent('logout');
    this.store
      .pipe(selectOnce(selectCurrentUser))
      .subscribe(({ login }) => this.logAttribution('af_logout', login));
  }

  private logAttribution(event: string, login: string | null): void {
    void this.attribution.setupCustomerUserIdAndLogEvent(event, { af_customer_user_id: login });
  }

  /** Ends on the login screen. */
  async logOut(): Promise<void> {
    // a second one would overtake the first, and that one it, for ever
    if (this.leaving()) return;
    this.leaving.set(true);
    this.onLogout();
    await dismissModals(this.document);
    try {
      // a dialog that closes in its place, or a step in the browser's history, may come between
      while (!(await this.navigate([AppRoutes.LOGIN], { onSameUrlNavigation: 'reload' })));
      this.leaving.set(false);
    } catch (error) {
      reloadOnline(this.page);
      throw error;
    }
  }

  /** Only the next connection is a guest's, unless a login has just ended well. */
  loginAsGuest(): void {
    this.abandoned.next();
    if (this.identity()?.isGuest === false) this.onLogout();
    else this.clearAuthData();
    void this.router.navigate([defaultRoute]);
  }

  /** Loads what has failed. A new login loads more, but not everybody has one. */
  startOver(): void {
    this.stored.read().subscribe(({ token }) => {
      const identity = this.identity();
      if (identity && !identity.isGuest && !token) this.loadAgain(identity);
      else this.reconnect();
    });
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
  navigateByUrl = (url: string, extras?: NavigationBehaviorOptions) => this.router.navigateByUrl(url, extras);
  navigate = (commands: readonly unknown[], extras?: NavigationExtras) =>
    this.router.navigate(commands, extras);
}
