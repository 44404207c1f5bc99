/*
 * Warns the client before an authenticator is switched off and asks for his consent in two steps:
 * the toggle sets isSure, and only then does the button close the dialog with true. Nothing is
 * switched off here; the result is all that the dialog hands on.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';
import { injectClose } from '@ui/modal/own-modal';
import { SecurityLinkTextComponent } from './security-link-text.component';
import { VerificationFrameComponent } from './verification-frame.component';

@Component({
  selector: 'kx-totp-deactivation-modal',
  imports: [
    IonButton,
    IonIcon,
    IonToggle,
    SecurityLinkTextComponent,
    TranslatePipe,
    VerificationFrameComponent,
  ],
  template: `
    <kx-verification-frame back="more.profile.header" header="memberArea.totp.header.disable">
      <ion-icon aria-hidden="true" class="mt-2 size-20 self-center" color="danger" [src]="picture" />
      <h2 class="text-center text-lg">{{ 'memberArea.totp.attention' | translate }}</h2>
      <p class="text-danger">{{ 'memberArea.totp.dline1' | translate }}</p>
      <kx-security-link-text text="memberArea.totp.dline2" />
      <ion-toggle class="min-h-touch" justify="space-between" (ionChange)="isSure.set($event.detail.checked)">
        <span class="whitespace-normal">{{ 'memberArea.totp.disableflag' | translate }}</span>
      </ion-toggle>
      <ion-button color="danger" [disabled]="!isSure()" (click)="close(true)">
        {{ 'memberArea.totp.disablemsg' | translate }}
      </ion-button>
    </kx-verification-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TotpDeactivationModalComponent {
  protected readonly picture = inject(COMMON_ICONS).attention;
  /**
   * Follows the toggle both ways: switching it back off disables the button again.
   */
  protected readonly isSure = signal(false);
  /**
   * In this template only the confirming button gives true, so an opener must take nothing but
   * true as consent; a dialog left by another way has not been confirmed.
   */
  protected readonly close = injectClose<true>();
}
