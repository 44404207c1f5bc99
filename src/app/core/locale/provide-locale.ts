import {
  type EnvironmentProviders,
  LOCALE_ID,
  inject,
  makeEnvironmentProviders,
  provideAppInitializer,
} from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { LocaleService } from './locale.service';

/** Finds the phone's language before the first login and the first screen. */
export function provideLocale(): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: LOCALE_ID, useFactory: () => inject(LocaleService).getLocale() },
    provideAppInitializer(async () => {
      const locales = inject(LocaleService);
      await firstValueFrom(locales.registerDeviceLocale());
      await locales.registerSupportedLocale();
    }),
  ]);
}
