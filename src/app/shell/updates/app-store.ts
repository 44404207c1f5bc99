import { HttpBackend, HttpClient } from '@angular/common/http';
import { InjectionToken, inject } from '@angular/core';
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
    return {
      getAppUpdateInfo: inject(APP_ENVIRONMENT).production ? askStore : () => read('test-info'),
      openAppStore: () => AppUpdate.openAppStore(),
    };
  },
});

async function askStore(): Promise<StoreVersions> {
  const { currentVersionName, availableVersionName, updateAvailability } = await AppUpdate.getAppUpdateInfo();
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
