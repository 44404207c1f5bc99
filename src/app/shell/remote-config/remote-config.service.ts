/*
 * Listens to the phone's network status and, while there is a connection, has the library fetch
 * the settings at a fixed interval. A change to online also forces a fetch at once, and a failed
 * fetch is tried again after a pause. Reads go another way: they parse the text that the library
 * holds for the configured version and walk down it by a dotted path. The two sides meet only in
 * the library, so a read before the first fetch gets whatever the library has by then.
 */
import { Injectable, type OnDestroy, inject } from '@angular/core';
import { failureText } from '@core/errors/command-error';
import { Network } from '@core/phone';
import { APP_ENVIRONMENT, LOGGER, type RemoteConfig } from '@core/tokens';
import { REMOTE_CONFIG_LIBRARY } from './remote-config-library';

/** Milliseconds. */
const RETRY_PAUSE = 30_000;

/** Keeps the remote settings fresh while the network is up. A read takes what is there, and waits for nothing. */
@Injectable({ providedIn: 'root' })
export class RemoteConfigService implements RemoteConfig, OnDestroy {
  private readonly library = inject(REMOTE_CONFIG_LIBRARY);
  private readonly settings = inject(APP_ENVIRONMENT).fbRemoteConfigSettings;
  private readonly logger = inject(LOGGER);
  private timer?: ReturnType<typeof setInterval>;
  private retry?: ReturnType<typeof setTimeout>;

  private isOnline = false;

  /** Phones report each change of the signal too. */
  private readonly listener = Network.addListener('networkStatusChange', ({ connected }) => {
    // A report that repeats the known state must stop here, or it would start the interval anew
    // and force another fetch.
    if (connected === this.isOnline) return;
    this.follow(connected);
    if (connected) void this.forceActivate();
  });

  constructor() {
    // The first status only starts the interval. It asks for no fetch of its own, unlike a later
    // change to online.
    void Network.getStatus().then(({ connected }) => this.follow(connected));
  }

  ngOnDestroy(): void {
    this.follow(false);
    void this.listener.then((listener) => listener.remove());
  }

  async activate(): Promise<void> {
    await this.fetch(this.settings.minimumFetchIntervalMillis, () => this.activate());
  }

  async forceActivate(): Promise<void> {
    // An interval of 0 makes the library ask the server however young its copy is. After a false
    // nothing more is needed here: either a retry is set, or the listener forces a fetch once the
    // network is back.
    if (await this.fetch(0, () => this.forceActivate())) await this.activate();
  }

  async getBoolean(key: string, fallback?: boolean) {
    return this.read(key, fallback, 'boolean');
  }

  async getNumber(key: string, fallback?: number) {
    return this.read(key, fallback, 'number');
  }

  async getString(key: string, fallback?: string) {
    return this.read(key, fallback, 'string');
  }

  async getValue(key: string, fallback?: unknown) {
    return this.read(key, fallback, 'string');
  }

  /**
   * Both timers are cleared first, so a second call cannot leave two intervals running, and going
   * offline or being destroyed also cancels a waiting retry.
   */
  private follow(isOnline: boolean): void {
    this.isOnline = isOnline;
    clearInterval(this.timer);
    clearTimeout(this.retry);
    if (isOnline) this.timer = setInterval(() => this.activate(), this.settings.minimumFetchIntervalMillis);
  }

  /** Whether it went well. However many fetches fail, one retry waits. */
  private async fetch(minimumFetchIntervalMillis: number, again: () => unknown): Promise<boolean> {
    try {
      if (!(await Network.getStatus()).connected) return false;
      const { fetchTimeoutMillis } = this.settings;
      await this.library.fetchAndActivate({ fetchTimeoutMillis, minimumFetchIntervalMillis });
      clearTimeout(this.retry);
      return true;
    } catch (error) {
      this.logger.warn(`[Firebase Remote Config] Unable to fetch: ${failureText(error)}`);
      // The latest failure wins: its step replaces the one that was waiting, and the 30 seconds
      // begin anew.
      clearTimeout(this.retry);
      this.retry = setTimeout(again, RETRY_PAUSE);
      return false;
    }
  }

  /**
   * The fallback is for text that cannot be had or parsed. The kind serves the log line alone, and
   * the value is not checked against it.
   */
  private read<Value>(key: string, fallback: Value | undefined, kind: string): Value | undefined {
    try {
      const document: unknown = JSON.parse(this.library.textOf(this.settings.configVersion));
      return valueAt(document, key) as Value | undefined;
    } catch (error) {
      this.logger.error(`[Firebase Remote Config] Unable to get ${kind}: ${failureText(error)}`);
      return fallback;
    }
  }
}

/** Nothing when the path ends early. */
const valueAt = (tree: unknown, path: string): unknown =>
  path.split('.').reduce((branch, key) => Object(branch)[key], tree);
