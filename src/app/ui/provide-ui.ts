import {
  DOCUMENT,
  type EnvironmentProviders,
  inject,
  makeEnvironmentProviders,
  provideAppInitializer,
} from '@angular/core';
import { initialize } from '@ionic/core/components';
import { guardTaps } from './actions/tap-guard';
import { kitConfig } from './kit-config';
import { provideTranslations } from './translation/provide-translations';

/** The kit's own set of providers would bring its dialogs into the first load, which no first screen has. */
export function provideUi(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideAppInitializer(() => {
      const page = inject(DOCUMENT);
      page.documentElement.classList.add('ion-ce');
      initialize(kitConfig);
      guardTaps(page);
    }),
    provideTranslations(),
  ]);
}
