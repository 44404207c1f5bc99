/*
 * Runs two checks side by side and shows at most one dialog for both. The mandatory check compares
 * the installed version with a cut-off from a file, the optional one with the version in the
 * store. Whatever can't be read is replaced by UNKNOWN_VERSION.
 */
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { PHONE } from '@core/phone';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { LOGGER } from '@core/tokens';
import { injectAttempt } from '../platform/attempt';
import { APP_STORE, injectVersionFiles } from './app-store';
import { AppUpdateModalService } from './app-update-modal.service';
import { type StoreVersions, UNKNOWN_VERSION, isOlder } from './versions';

/** Seconds between two looks for an optional update. */
const PAUSE = 3 * 24 * 60 * 60;
const FAILURE = 'App Update Check:';

/** On a phone: demands an update of a version that is too old, and offers one when the store has a newer version. */
@Injectable({ providedIn: 'root' })
export class AppUpdateService {
  private readonly appStore = inject(APP_STORE);
  private readonly dialog = inject(AppUpdateModalService);
  private readonly storage = inject(StorageService);
  private readonly platform = inject(PHONE).platform;
  private readonly logger = inject(LOGGER);
  private readonly readFile = injectVersionFiles();
  private readonly attempt = injectAttempt();

  async checkForUpdate(): Promise<void> {
    // Each check has an attempt of its own, so that the outcome of one does not depend on the
    // other.
    const [isMandatory, isOptional] = await Promise.all([
      this.attempt(FAILURE, () => this.appMandatoryUpgrade()),
      this.attempt(FAILURE, () => this.appOptionalUpgrade()),
    ]);
    // When both apply, the demand wins over the offer.
    if (isMandatory || isOptional) this.dialog.showUpdate(isMandatory ? 'major' : 'minor');
  }

  private async appMandatoryUpgrade(): Promise<boolean> {
    const [{ currentVersion }, cutOff] = await Promise.all([
      this.getAppStoreVersion(),
      this.getCutOffVersion(),
    ]);
    // a store that can't be read must not lock anybody out
    return this.hasUpdate(currentVersion, cutOff) && currentVersion !== UNKNOWN_VERSION;
  }

  private async appOptionalUpgrade(): Promise<boolean> {
    // In seconds. With nothing stored, null gives 0 and undefined gives NaN; either way the
    // comparison below fails and the check is due.
    const checkedAt = Number(await firstValueFrom(this.storage.getText(StorageKeys.APP_UPDATE_NTF_TIME)));
    const now = Math.floor(Date.now() / 1000);
    // The pause is 259200 seconds: after a check at 1000000, the next one runs from 1259201 on.
    if (now <= checkedAt + PAUSE) return false;
    const { currentVersion, availableVersion, isNewerAvailable } = await this.getAppStoreVersion();
    // Written before the versions are compared, so the pause begins even when nothing newer is
    // found.
    await firstValueFrom(this.storage.setItem(StorageKeys.APP_UPDATE_NTF_TIME, now));
    // The flag counts when the store reports an update without naming its version: both versions
    // are then equal, and comparing them finds nothing.
    return this.hasUpdate(currentVersion, availableVersion) || !!isNewerAvailable;
  }

  private async getAppStoreVersion(): Promise<StoreVersions> {
    const versions = await this.attempt(FAILURE, () => this.appStore.getAppUpdateInfo());
    // The store's values overwrite the defaults; spreading undefined leaves both unknown.
    return { currentVersion: UNKNOWN_VERSION, availableVersion: UNKNOWN_VERSION, ...versions };
  }

  private async getCutOffVersion(): Promise<string> {
    const cutOffs = await this.attempt(FAILURE, () => this.readFile<Record<string, string>>('min-version'));
    // The file maps platforms to versions, and a platform that it lacks has no known cut-off.
    return cutOffs?.[this.platform] ?? UNKNOWN_VERSION;
  }

  private hasUpdate(current: string, next: string): boolean {
    this.logger.info(`App Update Check, Current Version: ${current}, New Version: ${next}`);
    return isOlder(current, next);
  }
}
