/*
 * Brings the app up in steps: constructing the component creates the services that work on their
 * own, and ngOnInit registers the listeners and then looks at the network. Without a network it
 * only waits for one and reloads the page. With one it starts the network watch and reports a
 * browser ready at once, while a phone goes through the onboarding first. Later pauses and
 * resumes, reported by the base class, stop and restart the watch and the connection and tell the
 * store.
 */
import { Directive, type OnDestroy, type OnInit, inject, signal } from '@angular/core';
import type { ConnectionStatus as NetworkStatus } from '@capacitor/network';
import { Store } from '@ngrx/store';
import { ConnectionService } from '@core/network/connection.service';
import { Network, PHONE } from '@core/phone';
import { appReady, appState, onboardingShown } from '@core/state/actions';
import { selectIdentity } from '@core/state/selectors';
import { APP_ENVIRONMENT, REMOTE_CONFIG } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { LateEffects } from '@store/late-effects';
import { NetworkWatch } from '../connectivity/network-watch';
import { OnboardingService } from '../onboarding/onboarding.service';
import { PlatformStart } from '../platform/platform-start';
import { AuthService } from '../session/auth.service';
import { AppStateAwareBase } from './app-state-aware';
import { AttributionStart } from './attribution-start';
import { BackButton } from './back-button';

/** Starts the app, and closes its line to the server while it is in the background. */
@Directive()
export abstract class AppBaseComponent extends AppStateAwareBase implements OnInit, OnDestroy {
  protected readonly store = inject(Store);
  protected readonly auth = inject(AuthService);
  private readonly phone = inject(PHONE);
  private readonly connection = inject(ConnectionService);
  private readonly network = inject(NetworkWatch);
  private readonly backButton = inject(BackButton);
  protected readonly effects = inject(LateEffects);
  private readonly onboarding = inject(OnboardingService);
  private readonly remoteConfig = inject(REMOTE_CONFIG);
  private readonly splashDuration = inject(APP_ENVIRONMENT).splashDuration;
  protected readonly page = inject(WindowRef).NativeWindow;
  private readonly identity = this.store.selectSignal(selectIdentity);

  /** Nothing starts without a network; the page begins anew when there is one. */
  protected readonly isOffline = signal(false);

  constructor() {
    super();
    // Injected for what their constructors do, so no reference is kept. AttributionStart, for one,
    // subscribes to the network there.
    inject(AttributionStart);
    inject(PlatformStart);
  }

  override ngOnInit(): void {
    // Registers the listener for pause and resume; without this call onPause and onResume would
    // never run.
    super.ngOnInit();
    this.backButton.listen();
    void this.startAppRoutine();
  }

  private async startAppRoutine(): Promise<void> {
    // a browser answers at once, and its first picture is then the first screen
    const isOnline = this.phone.isNative ? (await Network.getStatus()).connected : this.page.navigator.onLine;
    if (!isOnline) {
      this.isOffline.set(true);
      await Network.addListener('networkStatusChange', (status) => this.reloadWhenOnline(status));
      // Nothing below may run offline. The reload starts this routine over, so there is no need to
      // resume it from here.
      return;
    }
    void this.remoteConfig.forceActivate();
    this.network.start();
    if (!this.phone.isNative) this.store.dispatch(appReady());
    else await this.introduce();
  }

  private reloadWhenOnline({ connected }: NetworkStatus): void {
    // News of a lost network is ignored. The reload waits for the splash duration, given in
    // milliseconds to setTimeout.
    if (connected) setTimeout(() => this.page.location.reload(), this.splashDuration);
  }

  /** The store may have one more question before the app is ready. */
  private async introduce(): Promise<void> {
    // Everything after this waits until the onboarding check is over; the late effects are then
    // started but not awaited.
    await this.onboarding.checkOnboarding();
    void this.effects.start();
    this.store.dispatch(onboardingShown());
    // Compared with false on purpose: while there is no identity yet the value is undefined, and
    // nobody is sent to the registration.
    if (this.identity()?.shouldShowGuest === false) void this.auth.navigateToRegister();
  }

  protected override onPause(): void {
    // The watch stops before the connection is torn down, and onResume starts it again before the
    // connection is restored.
    this.network.stop();
    this.connection.teardown();
    this.store.dispatch(appState({ applicationState: 'background' }));
  }

  protected override onResume(): void {
    this.network.start();
    this.connection.restore();
    this.store.dispatch(appState({ applicationState: 'active' }));
    void this.remoteConfig.forceActivate();
  }

  protected override onDestroy(): void {
    // Called from the base's ngOnDestroy, which then removes the listener for the app state
    // itself.
    this.network.stop();
    this.backButton.release();
  }
}
