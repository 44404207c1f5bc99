/*
 * Gathers the secret of an authenticator in a single form field, whether it is scanned or typed,
 * and emits it on submit. A scan only fills the field; the client still has to confirm. The
 * scanner is loaded separately, and if that fails a text takes its place while typing goes on
 * working.
 */
import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { EnterDirective } from '@ui/forms/enter.directive';
import { QrScannerComponent } from './qr-scanner.component';

/** Takes the secret of an authenticator, from its QR code or typed. */
@Component({
  selector: 'kx-totp',
  imports: [EnterDirective, IonButton, IonInput, QrScannerComponent, ReactiveFormsModule, TranslatePipe],
  template: `
    <form class="flex flex-col gap-4" [formGroup]="totpForm" (kxEnter)="submit()">
      <p class="text-medium">{{ 'memberArea.totp.scanmsg' | translate }}</p>
      <div class="flex h-56 items-center justify-center overflow-hidden rounded-card bg-ground">
        @defer (on immediate) {
          <kx-qr-scanner (decoded)="takeScanned($event)" />
        } @error {
          <p class="p-4 text-center text-medium">{{ 'memberArea.totp.nocamera' | translate }}</p>
        }
      </div>
      <p class="text-medium">{{ 'memberArea.totp.manualmsg' | translate }}</p>
      <ion-input
        fill="outline"
        formControlName="secret"
        labelPlacement="floating"
        [label]="'memberArea.totp.codeplchldr' | translate"
      />
      <ion-button [disabled]="!secret()" (click)="submit()">
        {{ 'memberArea.totp.savemsg' | translate }}
      </ion-button>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TotpComponent {
  readonly submitSecret = output<string>();

  protected readonly totpForm = inject(NonNullableFormBuilder).group({ secret: '' });
  /**
   * Undefined until the field first changes, which keeps the button disabled just like an empty
   * text.
   */
  protected readonly secret = toSignal(this.totpForm.controls.secret.valueChanges);

  protected takeScanned(text: string): void {
    // Keeps what follows the last "secret=": a text ending in secret=ABC&issuer=X gives
    // ABC&issuer=X, and TotpGeneratorService cuts the rest off when it makes a code. A text
    // without that part is taken whole, so a QR code with the bare secret works too.
    if (text) this.totpForm.setValue({ secret: text.split('secret=').at(-1)! });
  }

  protected submit(): void {
    const secret = this.secret();
    // The Enter key gets here without the button, so its disabled state alone would not stop an
    // empty secret.
    if (secret) this.submitSecret.emit(secret);
  }
}
