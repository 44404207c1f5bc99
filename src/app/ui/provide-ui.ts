import { type EnvironmentProviders, makeEnvironmentProviders } from '@angular/core';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslations } from './translation/provide-translations';

export function provideUi(): EnvironmentProviders {
  return makeEnvironmentProviders([
    // one look on every platform; the phone's back button is answered by the shell
    provideIonicAngular({
      mode: 'md',
      rippleEffect: false,
      hardwareBackButton: false,
      useSetInputAPI: true,
    }),
    provideTranslations(),
  ]);
}
