import {
  type EnvironmentProviders,
  inject,
  makeEnvironmentProviders,
  provideAppInitializer,
} from '@angular/core';
import { Device } from '@capacitor/device';
import { lastValueFrom } from 'rxjs';
import { AppService } from '@core/app.service';
import { PHONE } from '@core/phone';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { migrateStorage } from './storage-version';

/** What has to be done before the first screen. */
export function provideStart(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideAppInitializer(readDevice),
    provideAppInitializer(async () => {
      const restore = memberLogin();
      await migrateStorage();
      await restore();
    }),
  ]);
}

/** Under which the outside services and the push server know this phone. */
async function readDevice(): Promise<void> {
  if (!inject(PHONE).isNative) return;
  const app = inject(AppService);
  const [{ identifier }, { osVersion }] = await Promise.all([Device.getId(), Device.getInfo()]);
  app.setDeviceUUID(identifier);
  app.setDeviceOS(osVersion);
}

/** The personal area's token of the last run is in force again, unless it has been dropped just now. */
function memberLogin(): () => Promise<void> {
  const storage = inject(StorageService);
  const app = inject(AppService);
  return async () => {
    const token = await lastValueFrom(storage.getText(StorageKeys.LK2_BEARER_TOKEN));
    if (!token) return;
    app.setOpenAPIToken(token);
    app.authenticateOpenapi(token);
  };
}
