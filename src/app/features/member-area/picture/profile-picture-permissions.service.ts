/*
 * Finds out which picture sources the phone allows and turns the answer into one the photo library
 * can be called with. Permissions are checked first, and only the denied ones are requested again.
 * If both stay denied, a dialog offers the way to the app's page in the phone's settings.
 */
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { PHOTO_LIBRARY, type PhotoPermission } from '@core/tokens';
import { PhoneSettings } from '@shell/phone/phone-settings';
import { ModalService } from '@ui/modal/modal.service';

const permissions: readonly PhotoPermission[] = ['camera', 'photos'];

/** On a phone: where a picture may come from. */
@Injectable({ providedIn: 'root' })
export class ProfilePicturePermissionsService {
  private readonly library = inject(PHOTO_LIBRARY);
  private readonly modals = inject(ModalService);
  private readonly settings = inject(PhoneSettings);

  /** With neither camera nor library there is no source, and the client is shown the way to the settings. */
  async checkAvailableDevices(): Promise<PhotoPermission | 'prompt' | undefined> {
    const refusal = await this.getCameraPermissions();
    if (refusal === 'allDenied') return this.openAppPermissionSettings().then(() => undefined);
    // Names the source that is left: `cameraDenied` gives `photos`, `photosDenied` gives `camera`.
    // With no refusal the result is `prompt`, which leaves the choice open.
    return refusal ? ({ cameraDenied: 'photos', photosDenied: 'camera' } as const)[refusal] : 'prompt';
  }

  /** Asks once more for what was refused before. */
  private async getCameraPermissions(): Promise<'allDenied' | 'photosDenied' | 'cameraDenied' | undefined> {
    const states = await this.library.checkPermissions();
    // Only an outright `denied` counts. A permission that was never asked for passes, and no
    // request is made here for it.
    const denied = permissions.filter((name) => states[name] === 'denied');
    if (!denied.length) return undefined;
    const { camera, photos } = await this.library.requestPermissions(denied);
    if (photos === 'denied') return camera === 'denied' ? 'allDenied' : 'photosDenied';
    return camera === 'denied' ? 'cameraDenied' : undefined;
  }

  private async openAppPermissionSettings(): Promise<void> {
    const info = {
      titleText: 'more.permissions.header',
      descriptionText: 'more.permissions.body',
      buttonText: 'more.permissions.button',
    };
    // The settings open only if the dialog's first answer is truthy; closing it otherwise changes
    // nothing.
    if (await firstValueFrom(this.modals.showInfoModal({ props: { info } })))
      await this.settings.openAppPage();
  }
}
