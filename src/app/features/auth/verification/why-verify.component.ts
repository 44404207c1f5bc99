/*
 * Shows six translated reasons for verifying and answers the opener of the modal with a boolean.
 * The upper button closes with the opposite of externalStepPending; the lower one starts a
 * navigation to the home route and closes with false.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import { injectClose } from '@ui/modal/own-modal';
import { VerificationFrameComponent } from '../two-step/dialogs/verification-frame.component';

/** Closes with true when the verification is to start. */
@Component({
  selector: 'kx-lk2-register-why-verify',
  imports: [IonButton, TranslatePipe, VerificationFrameComponent],
  template: `
    <kx-verification-frame
      back="utils.back"
      description="lk2.register.success.verify.desc"
      header="lk2.register.success.verify.why"
    >
      <h2 class="text-lg">{{ 'lk2.register.success.verify.full.header' | translate }}</h2>
      <ul class="list-disc ps-5">
        @for (line of [0, 1, 2, 3, 4, 5]; track line) {
          <li class="py-1">{{ 'lk2.register.success.verify.full.i' + line | translate }}</li>
        }
      </ul>
      <ion-button (click)="close(!externalStepPending())">{{
        'lk2.register.success.verify.button' | translate
      }}</ion-button>
      <ion-button fill="clear" (click)="skipVerify()">{{
        'lk2.register.success.verify.skip' | translate
      }}</ion-button>
    </kx-verification-frame>
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WhyVerifyComponent {
  /**
   * By default the upper button closes with true. While this input is true the same button closes
   * with false, so the opener doesn't take the click as a start of the verification.
   */
  readonly externalStepPending = input(false);
  private readonly router = inject(Router);
  protected readonly close = injectClose<boolean>();

  protected skipVerify(): void {
    // The promise of the navigation is not waited for, so the modal closes even when the route
    // change is slow or refused.
    void this.router.navigate([AppRoutes.HOME]);
    this.close(false);
  }
}
