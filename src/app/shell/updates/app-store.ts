import { HttpBackend, HttpClient } from '@angular/common/http';
import { InjectionToken, inject } from '@angular/core';
import { Device } from '@capacitor/device';
import { AppUpdate, AppUpdateAvailability } from '@capawesome/capacitor-app-update';
import { firstValueFrom } from 'rxjs';
import { APP_ENVIRONMENT, STATIC_URLS } from '@core/tokens';
import type { StoreVersions } from './versions';

/** Where the phone has the app from. */
export interface AppStore {
  getAppUpdateInfo(): Promise<StoreVersions>;
  openAppStore(): Promise<void>;
}

/** A build that is not for production is in no store: a file says what the store would. */
export const APP_STORE = new InjectionToken<AppStore>('app_update_token', {
  factory: () => {
    const read = injectVersionFiles();
    const { production, appsFlyerInit } = inject(APP_ENVIRONMENT);
    return {
      getAppUpdateInfo: production ? askStore : () => read('test-info'),
      // an iPhone knows the app's page only by this number
      openAppStore: () => AppUpdate.openAppStore({ appId: appsFlyerInit.appID }),
    };
  },
});

async function askStore(): Promise<StoreVersions> {
  const { region } = new Intl.Locale((await Device.getLanguageTag()).value);
  const { currentVersionName, availableVersionName, updateAvailability } = await AppUpdate.getAppUpdateInfo(
    // an iPhone would ask the American store
    region ? { country: region } : {},
  );
  return {
    currentVersion: currentVersionName,
    availableVersion: availableVersionName ?? currentVersionName,
    isNewerAvailable: !availableVersionName && updateAvailability === AppUpdateAvailability.UPDATE_AVAILABLE,
  };
}

export function injectVersionFiles() {
  // past the interceptors: a refusal of these files must not end the client's session
  const http = new HttpClient(inject(HttpBackend));
  const { versionsURL } = inject(STATIC_URLS);
  return <Content>(name: string) =>
    firstValueFrom(http.get<Content>(`${versionsURL}/${name}`, { params: { timeStamp: Date.now() } }));
}
