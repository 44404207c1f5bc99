import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { PHONE } from '@core/phone';
import { ONBOARDING_ID } from './onboarding.service';
import { slidesOn } from './slides';

@Component({
  selector: 'kx-onboarding',
  imports: [IonButton, TranslatePipe],
  templateUrl: './onboarding.component.html',
  host: { class: 'ion-page bg-surface pt-(--ion-safe-area-top) pb-(--ion-safe-area-bottom)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OnboardingComponent {
  private readonly modals = inject(ModalController);
  protected readonly slides = slidesOn(inject(PHONE).platform);
  protected readonly active = signal(0);
  protected readonly isLast = computed(() => this.active() === this.slides.length - 1);

  protected follow({ scrollLeft, clientWidth }: Element): void {
    // a right-to-left page scrolls to the other side of zero
    this.active.set(Math.round(Math.abs(scrollLeft) / clientWidth));
  }

  protected close(): void {
    void this.modals.dismiss(undefined, undefined, ONBOARDING_ID);
  }
}
