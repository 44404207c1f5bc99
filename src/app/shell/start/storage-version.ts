import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { type Observable, catchError, forkJoin, last, lastValueFrom, of, timeout } from 'rxjs';
import { AppService } from '@core/app.service';
import { failureText } from '@core/errors/command-error';
import { appInitFinished, appInitStarted } from '@core/state/actions';
import { IndexedDbStorageService, IndexedDbStoreName } from '@core/storage/indexed-db-storage.service';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { LOGGER } from '@core/tokens';
import { LateEffects } from '@store/late-effects';

const settings = [
  StorageKeys.CURRENT_ACCOUNT,
  StorageKeys.APP_CHART_SETTINGS,
  StorageKeys.APP_INSTRUMENT,
  StorageKeys.APP_VOLUMES,
  StorageKeys.APP_WATCHLIST,
  StorageKeys.APP_AVATAR,
];
const logins = [
  StorageKeys.AUTHORIZATION_TOKEN,
  StorageKeys.LK2_BEARER_TOKEN,
  StorageKeys.SERVER_TIMEZONE,
  StorageKeys.AUTH_SERVER,
  StorageKeys.APP_AUTH_DEVICE_ID,
  StorageKeys.APP_COOKIE_NTF_TIME,
  StorageKeys.APP_UPDATE_NTF_TIME,
];
/** Milliseconds. Some phones never answer a broken database. */
const PATIENCE = 3000;

/**
 * Drops what an older version of the app has stored; a version that ends in ".all" drops the logins too. Whatever
 * can't be removed must not keep the app from starting.
 */
export async function migrateStorage(): Promise<void> {
  const { appStorageVersion } = inject(AppService);
  const storage = inject(StorageService);
  const database = inject(IndexedDbStorageService);
  const store = inject(Store);
  const logger = inject(LOGGER);
  const effects = inject(LateEffects);
  const settled = (work: Observable<unknown>[]) =>
    lastValueFrom(
      forkJoin(
        work.map((one) =>
          one.pipe(
            timeout(PATIENCE),
            catchError((error: unknown) => of(logger.error(`Start: ${failureText(error)}`))),
            last(null, null),
          ),
        ),
      ),
    );

  const [stored] = await settled([storage.getText(StorageKeys.APP_STORAGE_VERSION)]);
  store.dispatch(appInitStarted());
  const isOld = stored !== appStorageVersion;
  const finish = async () => {
    if (isOld) {
      await settled(
        Object.values(IndexedDbStoreName).map((name) => database.getStorage(name).clearStorage()),
      );
    }
    store.dispatch(appInitFinished());
  };
  // only effects read the database and wait for the end of the start
  void effects.started.then(finish);
  if (isOld) {
    const keys = appStorageVersion.endsWith('.all') ? [...settings, ...logins] : settings;
    await settled(storage.removeItems(...keys));
  }
}
