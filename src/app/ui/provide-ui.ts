import {
  DOCUMENT,
  type EnvironmentProviders,
  inject,
  makeEnvironmentProviders,
  provideAppInitializer,
} from '@angular/core';
import { guardTaps } from './actions/tap-guard';
import { provideTranslations } from './translation/provide-translations';

/** The kit's own set of providers would bring its dialogs into the first load, which no first screen has. */
export function provideUi(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideAppInitializer(() => {
      const page = inject(DOCUMENT);
      page.documentElement.classList.add('ion-ce');
      guardTaps(page);
    }),
    provideTranslations(),
  ]);
}
