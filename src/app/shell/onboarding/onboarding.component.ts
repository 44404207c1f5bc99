import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { PHONE } from '@core/phone';
import { injectClose } from '@ui/modal/own-modal';
import { slidesOn } from './slides';

@Component({
  selector: 'kx-onboarding',
  imports: [IonButton, TranslatePipe],
  templateUrl: './onboarding.component.html',
  host: { class: 'ion-page bg-surface pt-(--ion-safe-area-top) pb-(--ion-safe-area-bottom)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OnboardingComponent {
  protected readonly close = injectClose();
  protected readonly slides = slidesOn(inject(PHONE).platform);
  protected readonly active = signal(0);
  protected readonly isLast = computed(() => this.active() === this.slides.length - 1);
  /** Only once the last slide stands in its place: locking cancels a drag that is under way. */
  protected readonly isLocked = signal(false);

  protected follow({ scrollLeft, scrollWidth, clientWidth }: Element): void {
    // a right-to-left page scrolls to the other side of zero
    const scrolled = Math.abs(scrollLeft);
    this.active.set(Math.round(scrolled / clientWidth));
    if (scrollWidth - clientWidth - scrolled <= 1) this.isLocked.set(true);
  }
}
