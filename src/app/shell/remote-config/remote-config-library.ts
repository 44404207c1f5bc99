import { InjectionToken, inject } from '@angular/core';
import {
  type RemoteConfigSettings,
  ensureInitialized,
  fetchAndActivate,
  getRemoteConfig,
  getString,
} from 'firebase/remote-config';
import { FIREBASE_APP } from '../platform/firebase-app';

export interface RemoteConfigLibrary {
  fetchAndActivate(settings: RemoteConfigSettings): Promise<unknown>;
  /** From what was activated last, in this run or an earlier one; empty when there is no such parameter. */
  textOf(parameter: string): string;
}

export const REMOTE_CONFIG_LIBRARY = new InjectionToken<RemoteConfigLibrary>('remote-config-library', {
  factory: () => {
    const config = getRemoteConfig(inject(FIREBASE_APP));
    return {
      async fetchAndActivate(settings) {
        await ensureInitialized(config);
        config.settings = settings;
        return fetchAndActivate(config);
      },
      textOf: (parameter) => getString(config, parameter),
    };
  },
});
