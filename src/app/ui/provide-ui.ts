import {
  DOCUMENT,
  type EnvironmentProviders,
  inject,
  makeEnvironmentProviders,
  provideAppInitializer,
} from '@angular/core';
import { AngularDelegate, ConfigToken } from '@ionic/angular/common';
import { ModalController } from '@ionic/angular/modal-controller';
import { initialize } from '@ionic/core/components';
import { provideTranslations } from './translation/provide-translations';

/** One look on every platform; the phone's back button is answered by the shell. */
const kit = { mode: 'md', rippleEffect: false, hardwareBackButton: false, useSetInputAPI: true } as const;

/** The kit's own set of providers would bring its popovers into the first load, which no first screen has. */
export function provideUi(): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: ConfigToken, useValue: kit },
    AngularDelegate,
    ModalController,
    provideAppInitializer(() => {
      inject(DOCUMENT).documentElement.classList.add('ion-ce');
      initialize(kit);
    }),
    provideTranslations(),
  ]);
}
