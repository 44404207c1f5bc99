import { EnvironmentInjector, Injectable, createEnvironmentInjector, inject } from '@angular/core';
import { SwUpdate, provideServiceWorker } from '@angular/service-worker';
import { APP_ENVIRONMENT } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { injectAttempt } from '../platform/attempt';

const SCRIPT = 'ngsw-worker.js';

/** Keeps the web app's files in the browser, as `ngsw-config.json` lists them. In production only. */
@Injectable({ providedIn: 'root' })
export class OfflineWorker {
  private readonly window = inject(WindowRef).NativeWindow;
  private readonly attempt = injectAttempt();

  /** In an injector of its own: provided at the root, it would be part of the first load. */
  private readonly controller = createEnvironmentInjector(
    [provideServiceWorker(SCRIPT, { enabled: inject(APP_ENVIRONMENT).production })],
    inject(EnvironmentInjector),
  ).get(SwUpdate);

  readonly isEnabled = this.controller.isEnabled;

  register(): void {
    if (!this.isEnabled) return;
    const workers = this.window.navigator.serviceWorker;
    // a new worker tells of versions only those pages that have fetched something through it
    workers.addEventListener('controllerchange', () =>
      this.attempt('_SW', () => this.window.fetch('index.html')),
    );
    void this.attempt('_SW', () => workers.register(SCRIPT));
  }

  /** Ends once a newer version, if there is one, has been fetched; false when nobody could be asked. */
  async checkForUpdate(): Promise<boolean> {
    const isNewer = await this.attempt('_SW', () => this.controller.checkForUpdate());
    return isNewer !== undefined;
  }

  activateUpdate(): Promise<unknown> {
    return this.controller.activateUpdate();
  }
}
