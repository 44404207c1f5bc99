/*
 * Sets the locale during app start: the phone's language first, then a supported stored choice
 * over it, then the language files. Angular waits for the initializer's promise.
 */
import {
  type EnvironmentProviders,
  LOCALE_ID,
  inject,
  makeEnvironmentProviders,
  provideAppInitializer,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { StorageKeys } from '../storage/storage-keys';
import { StorageService } from '../storage/storage.service';
import { LocaleService } from './locale.service';
import { isSupported } from './supported-locales';

/** Finds the client's language before the first login, which tells it to the server, and the first screen. */
export function provideLocale(): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: LOCALE_ID, useFactory: () => inject(LocaleService).getLocale() },
    provideAppInitializer(async () => {
      // Both inject calls must come before the first await, after which the injection context is
      // gone.
      const locales = inject(LocaleService);
      const chosen = firstValueFrom(inject(StorageService).getText(StorageKeys.APP_LOCALE));
      await firstValueFrom(locales.registerDeviceLocale());
      const code = await chosen;
      // After registerDeviceLocale, which would otherwise overwrite the choice.
      if (code && isSupported(code)) locales.setLocale(code);
      await locales.registerSupportedLocale();
    }),
  ]);
}
