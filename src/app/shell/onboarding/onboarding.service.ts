import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { ModalOpener } from '@ui/modal/modal-opener';

const ONBOARDING_ID = 'kx-modal-onboarding';
const SHOWN = 'Y';

/** Introduces the app, once for each installation on a phone. */
@Injectable({ providedIn: 'root' })
export class OnboardingService {
  private readonly storage = inject(StorageService);
  private readonly modals = inject(ModalOpener);

  /** Comes back once the client has seen the introduction, now or earlier. */
  async checkOnboarding(): Promise<void> {
    const flag = await firstValueFrom(this.storage.getText(StorageKeys.APP_ONBOARDING_FLAG));
    if (flag !== SHOWN) {
      await firstValueFrom(this.show());
      this.storage.setItem(StorageKeys.APP_ONBOARDING_FLAG, SHOWN);
    }
  }

  private show() {
    return this.modals.open({
      id: ONBOARDING_ID,
      load: () => import('./onboarding.component').then(({ OnboardingComponent }) => OnboardingComponent),
      classes: ['kx-modal', 'full-screen', 'onboarding'],
      backdropDismiss: false,
      showBackdrop: false,
      resultWhen: 'closed',
      isUnasked: true,
    });
  }
}
