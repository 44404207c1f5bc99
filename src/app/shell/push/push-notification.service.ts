/*
 * Links the phone's notification plugins to the store and the router. Setup attaches the listeners
 * and then asks for permission; a grant leads to registration, whose token comes back through a
 * listener and goes into the store. A push that arrives may be shown again as a local
 * notification, and a tap on either kind hands its payload to PushRouter. Plugin calls run inside
 * `attempt`, whose result can be undefined in place of an answer.
 */
import { Injectable, type OnDestroy, inject } from '@angular/core';
import type { PluginListenerHandle } from '@capacitor/core';
import { LocalNotifications } from '@capacitor/local-notifications';
import { type Channel, type PushNotificationSchema, PushNotifications } from '@capacitor/push-notifications';
import { Store } from '@ngrx/store';
import { PHONE } from '@core/phone';
import { selectApplicationState } from '@core/state/selectors';
import { LOGGER } from '@core/tokens';
import { pushTokenSet } from '@store/push/actions';
import { PhoneSettings } from '../phone/phone-settings';
import { injectAttempt } from '../platform/attempt';
import { PushRouter } from './push-router';
import type { PushPayload } from './push-routes';

/**
 * The same object creates the channel and gives local notifications their `channelId`, so the two
 * ids cannot drift apart.
 */
const channel: Channel = {
  id: 'pop-notifications',
  name: 'Pop notifications',
  description: 'Pop notifications',
  importance: 5,
  visibility: 1,
};
const FAILURE = 'Push:';

/** On a phone: the permission, the token, and what happens when a notification arrives or is tapped. */
@Injectable({ providedIn: 'root' })
export class PushNotificationService implements OnDestroy {
  private readonly store = inject(Store);
  private readonly logger = inject(LOGGER);
  private readonly router = inject(PushRouter);
  private readonly settings = inject(PhoneSettings);
  private readonly platform = inject(PHONE).platform;
  private readonly isAndroid = this.platform === 'android';
  private readonly applicationState = this.store.selectSignal(selectApplicationState);
  private readonly attempt = injectAttempt();
  private listeners: Promise<PluginListenerHandle | undefined>[] = [];

  setupPushNotifications(): void {
    // Attached ahead of the permission request, because the token arrives as a `registration`
    // event and not as the result of `register()`. Each entry is a function, so that `attempt`
    // makes the plugin call itself and yields one promise per listener.
    this.listeners = [
      () =>
        PushNotifications.addListener('registration', ({ value }) => {
          this.logger.info(`Push registration success, token: ${value}`);
          this.store.dispatch(pushTokenSet({ pushToken: value }));
        }),
      () =>
        PushNotifications.addListener('registrationError', (error) =>
          this.logger.error(`Push Error on registration: ${JSON.stringify(error)}`),
        ),
      () => PushNotifications.addListener('pushNotificationReceived', (push) => this.receive(push)),
      () =>
        PushNotifications.addListener('pushNotificationActionPerformed', (tap) =>
          this.follow(tap, tap.notification.data),
        ),
      () =>
        LocalNotifications.addListener('localNotificationActionPerformed', (tap) =>
          this.follow(tap, tap.notification.extra),
        ),
    ].map((listen) => this.attempt(FAILURE, listen));
    void this.attempt(FAILURE, () => this.askForPermission());
  }

  ngOnDestroy(): void {
    // A handle exists only once its plugin call has finished, so removal waits for the stored
    // promise and skips an undefined handle.
    for (const listener of this.listeners) void listener.then((handle) => handle?.remove());
  }

  /** Also for a client who has allowed notifications later on: without its channel Android shows none of ours. */
  async registerOnPushNotificationProvider(): Promise<void> {
    await this.attempt(FAILURE, () => PushNotifications.register());
    if (this.isAndroid) await this.attempt(FAILURE, () => PushNotifications.createChannel(channel));
  }

  async isPermitted(): Promise<boolean> {
    // Android is judged by whether local notifications may be displayed, other platforms by the
    // push permission.
    const state = await this.attempt(FAILURE, async () =>
      this.isAndroid
        ? (await LocalNotifications.checkPermissions()).display
        : (await PushNotifications.checkPermissions()).receive,
    );
    // Undefined and states such as `prompt` both count as not permitted.
    return state === 'granted';
  }

  async proceedToEnablePushAgain(): Promise<void> {
    if (this.isAndroid) {
      // Android is only checked here, not asked again: without the permission the settings page
      // follows at once.
      if (await this.isPermitted()) return;
    } else {
      // Asking can still bring the grant here, as when `prompt` turns into `granted`. After a
      // refusal, or with no answer, the settings page is what remains.
      const answer = await this.attempt(FAILURE, () => PushNotifications.requestPermissions());
      if (answer?.receive === 'granted') return;
      this.logger.info(`Get platform ${this.platform}`);
    }
    await this.settings.openAppPage();
  }

  private async askForPermission(): Promise<void> {
    const { receive } = await PushNotifications.requestPermissions();
    if (receive === 'granted') await this.registerOnPushNotificationProvider();
    else this.logger.info('Push declined');
  }

  /** Android itself shows no push while the app is in the foreground. */
  private receive(push: PushNotificationSchema): void {
    // Whatever is not exactly `background` counts as being in the foreground.
    if (this.isAndroid && this.applicationState() !== 'background') this.showLocalNotification(push);
    this.logger.info(`Push received: ${JSON.stringify(push)}`);
  }

  private showLocalNotification({ title = '', body = '', data }: PushNotificationSchema): void {
    // `extra` carries the push's data along, so that a tap on this copy reaches `follow` with the
    // same payload as a tap on the push itself.
    const notification = {
      title,
      body,
      id: new Date().getMilliseconds(),
      extra: data,
      channelId: channel.id,
      // or the phone would send the client to its settings for alarms
      isExactNotification: false,
    };
    void this.attempt(FAILURE, () => LocalNotifications.schedule({ notifications: [notification] }));
  }

  private follow(tap: object, payload: PushPayload | undefined): void {
    this.logger.info(`Push action performed: ${JSON.stringify(tap)}`);
    // A notification without data is logged but opens no screen.
    if (payload) void this.attempt(FAILURE, () => this.router.open(payload));
  }
}
