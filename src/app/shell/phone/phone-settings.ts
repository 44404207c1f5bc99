import { Injectable } from '@angular/core';
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings';
import { injectAttempt } from '../platform/attempt';

/** The phone's own settings, where a permission that was refused once can still be given. */
@Injectable({ providedIn: 'root' })
export class PhoneSettings {
  private readonly attempt = injectAttempt();

  async openAppPage(): Promise<void> {
    await this.attempt('Settings:', () =>
      NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App }),
    );
  }
}
