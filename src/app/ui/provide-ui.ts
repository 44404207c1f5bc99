import { type EnvironmentProviders, makeEnvironmentProviders } from '@angular/core';
import { provideIonicAngular } from '@ionic/angular';
import { provideTranslations } from './translation/provide-translations';

export function provideUi(): EnvironmentProviders {
  return makeEnvironmentProviders([
    // one look on every platform; swiping back would fight with charts and sliders
    provideIonicAngular({ mode: 'ios', swipeBackEnabled: false, useSetInputAPI: true }),
    provideTranslations(),
  ]);
}
