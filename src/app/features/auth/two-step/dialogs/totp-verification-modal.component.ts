/*
 * Asks for the code of an authenticator and has LoginCheck verify it for the given device. The
 * form feeds a signal, from which isValid decides whether the code may be sent. A refusal shows a
 * notice, marks the field and blocks sending until the field changes, so the same code isn't sent
 * twice in a row by mistake.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { EnterDirective } from '@ui/forms/enter.directive';
import { DigitOnlyDirective } from '@ui/number-field/digit-only.directive';
import { EnteredDirective } from '../entry/entered.directive';
import { TwoStepVerificationService } from '../two-step-verification.service';
import { LoginCheck } from './login-check';
import { VerificationFrameComponent } from './verification-frame.component';

@Component({
  selector: 'kx-totp-verification-modal',
  imports: [
    BusyLabelComponent,
    DigitOnlyDirective,
    EnterDirective,
    EnteredDirective,
    IonButton,
    IonInput,
    ReactiveFormsModule,
    TranslatePipe,
    VerificationFrameComponent,
  ],
  template: `
    <kx-verification-frame
      description="memberArea.totp.verification.description"
      guestLink
      header="memberArea.totp.verification.header"
      [notice]="check.notice()"
      (kxEnter)="submit()"
    >
      <form class="flex flex-col gap-4" [formGroup]="totpForm">
        <ion-input
          autocomplete="one-time-code"
          fill="outline"
          formControlName="totp"
          inputmode="numeric"
          kxDigitOnly
          labelPlacement="floating"
          [class.input-invalid]="isRefused()"
          [class.shake]="isRefused()"
          [label]="'memberArea.totp.codeplchldr' | translate"
          [maxlength]="6"
          (kxEntered)="startOver()"
        />
        <ion-button [disabled]="!isValid()" (click)="submit()">
          <kx-busy-label label="utils.confirm" [isBusy]="check.isProcessing()" />
        </ion-button>
      </form>
    </kx-verification-frame>
  `,
  styleUrl: '../entry/entry-field.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TotpVerificationModalComponent {
  readonly deviceId = input.required<string | null>();

  private readonly twoStep = inject(TwoStepVerificationService);
  protected readonly check = new LoginCheck();
  protected readonly totpForm = inject(NonNullableFormBuilder).group({ totp: '' });
  /**
   * A computed value doesn't follow a form control by itself, hence the signal. valueChanges is
   * silent about the starting value, so that is given here.
   */
  private readonly code = toSignal(this.totpForm.controls.totp.valueChanges, { initialValue: '' });
  protected readonly isRefused = signal(false);
  /**
   * Asks for a code that isn't empty and wasn't just refused: after 123456 is refused the button
   * is disabled, and the next change of the field enables it again.
   */
  protected readonly isValid = computed(() => !!this.code() && !this.isRefused());

  constructor() {
    // Any change lifts the refusal, including the reset in startOver.
    this.totpForm.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.isRefused.set(false));
  }

  protected startOver(): void {
    // The control is non-nullable, so it goes back to an empty string and not to null. The reset
    // also emits, which brings the code signal and isRefused up to date.
    this.totpForm.reset();
    // The notice isn't part of the form, so it needs clearing of its own.
    this.check.notice.set(undefined);
  }

  protected submit(): void {
    // The Enter key reaches this method without the button, so its disabled state alone wouldn't
    // stop an empty or refused code.
    if (!this.isValid()) return;
    this.check.verify(this.twoStep.verifyTOTP(this.deviceId(), this.code()), (errors) => {
      this.check.refuse(errors, 'components.login.TOTPValidationWrongCode');
      // The refused code stays in the field, marked, until the client changes it or starts over.
      this.isRefused.set(true);
    });
  }
}
