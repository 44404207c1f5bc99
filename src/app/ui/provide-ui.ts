import { type EnvironmentProviders, makeEnvironmentProviders } from '@angular/core';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslations } from './translation/provide-translations';

export function provideUi(): EnvironmentProviders {
  return makeEnvironmentProviders([
    // one look on every platform
    provideIonicAngular({ mode: 'md', rippleEffect: false, useSetInputAPI: true }),
    provideTranslations(),
  ]);
}
