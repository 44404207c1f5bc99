import { Injectable, inject } from '@angular/core';
import { App } from '@capacitor/app';
import { ConnectionService } from '@core/network/connection.service';
import { appState } from '@core/state/actions';
import { CoreStoreService } from '@core/state/core-store.service';
import { LOGGER } from '@core/tokens';

/** Closes the line while the app is in the background, and opens it again when it comes back. */
@Injectable({ providedIn: 'root' })
export class Pause {
  private readonly connection = inject(ConnectionService);
  private readonly store = inject(CoreStoreService);
  private readonly logger = inject(LOGGER);
  private paused = false;

  constructor() {
    void App.addListener('appStateChange', ({ isActive }) => (isActive ? this.resume() : this.pause()));
  }

  private pause(): void {
    this.logger.warn('App To Background - PAUSE');
    this.paused = true;
    this.connection.teardown();
    this.store.dispatch(appState({ applicationState: 'background' }));
  }

  private resume(): void {
    this.logger.warn('App From Background - RESUME');
    if (!this.paused) return;
    this.paused = false;
    this.connection.restore();
    this.store.dispatch(appState({ applicationState: 'active' }));
  }
}
