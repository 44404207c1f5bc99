/*
 * Leads through the set-up of an authenticator in two views of one dialog: first the instructions,
 * then the entry that yields a secret. A tap on the start button swaps them, and the emitted
 * secret becomes the result of the dialog.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';
import { injectClose } from '@ui/modal/own-modal';
import { TotpComponent } from '../entry/totp.component';
import { SecurityLinkTextComponent } from './security-link-text.component';
import { VerificationFrameComponent } from './verification-frame.component';

/**
 * The entry component is created only after that tap, so nothing it does on creation happens while
 * the client still reads.
 */
@Component({
  selector: 'kx-totp-registration-modal',
  imports: [
    IonButton,
    IonIcon,
    SecurityLinkTextComponent,
    TotpComponent,
    TranslatePipe,
    VerificationFrameComponent,
  ],
  template: `
    <kx-verification-frame back="more.profile.header" header="memberArea.totp.header.enable">
      @if (isCapturing()) {
        <kx-totp (submitSecret)="close($event)" />
      } @else {
        <ion-icon aria-hidden="true" class="my-2 size-20 self-center text-primary" [src]="picture" />
        <p class="text-medium">{{ 'memberArea.totp.description' | translate }}</p>
        <ol class="flex list-decimal flex-col gap-3 ps-6 marker:font-semibold">
          <li><kx-security-link-text text="memberArea.totp.line1" /></li>
          <li>{{ 'memberArea.totp.line2' | translate }}</li>
          <li>{{ 'memberArea.totp.line3' | translate }}</li>
        </ol>
        <ion-button (click)="isCapturing.set(true)">{{ 'utils.start' | translate }}</ion-button>
      }
    </kx-verification-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TotpRegistrationModalComponent {
  protected readonly picture = inject(COMMON_ICONS).otp;
  /**
   * Goes from false to true and not back: to see the instructions again, the client has to open
   * the dialog anew.
   */
  protected readonly isCapturing = signal(false);
  /**
   * Passes the secret on as it was emitted; no request is made with it here.
   */
  protected readonly close = injectClose<string>();
}
