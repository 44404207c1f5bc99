import { EnvironmentInjector, InjectionToken, createEnvironmentInjector, inject } from '@angular/core';
import { AngularDelegate, ConfigToken } from '@ionic/angular/common';
import { ModalController } from '@ionic/angular/modal-controller';
import { kitConfig } from '../kit';

/**
 * The kit's controller, in an injector of its own: provided at the root, it would bring the kit's dialogs and all of
 * the forms into the first load.
 */
export const KIT_MODALS = new InjectionToken('kit-modals', {
  factory: () =>
    createEnvironmentInjector(
      [{ provide: ConfigToken, useValue: kitConfig }, AngularDelegate, ModalController],
      inject(EnvironmentInjector),
    ).get(ModalController),
});
