/*
 * Sends the phone and birthday from the form to the server and shows a refusal at the field it
 * belongs to. LoginCheck closes the dialog once the answer lets the client in or sends him back;
 * otherwise it passes the errors to mark, which turns them into texts by field name for the form.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import type { LkFieldError } from '@sdk/users/login';
import { FormFieldErrors } from '@ui/status/form-errors';
import { injectRefusalText } from '@ui/status/refusal-text';
import { REFUSED } from '../code-check';
import { type Equipment, EquipmentComponent } from '../entry/equipment.component';
import { TwoStepVerificationService } from '../two-step-verification.service';
import { LoginCheck } from './login-check';
import { VerificationFrameComponent } from './verification-frame.component';

const WRONG_FORM = 'components.login.ValidationWrongForm';
/**
 * Fallback wordings by the server's field name; a field that isn't listed gets WRONG_FORM.
 */
const wrongField = new Map([
  ['phone', 'components.login.EquipmentValidationWrongPhone'],
  ['birthday', 'components.login.EquipmentValidationWrongBirthday'],
]);

@Component({
  selector: 'kx-equipment-verification-modal',
  imports: [EquipmentComponent, VerificationFrameComponent],
  template: `
    <kx-verification-frame guestLink header="memberArea.equipment.header" [notice]="check.notice()">
      <kx-equipment
        [Error]="fieldErrors()"
        [Processing]="check.isProcessing()"
        (submitEquipment)="submit($event)"
      />
    </kx-verification-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EquipmentVerificationModalComponent {
  readonly deviceId = input.required<string | null>();

  private readonly twoStep = inject(TwoStepVerificationService);
  private readonly refusalText = injectRefusalText();
  protected readonly check = new LoginCheck();
  protected readonly fieldErrors = signal<FormFieldErrors | undefined>(undefined);

  protected submit(entry: Equipment | undefined): void {
    // An empty submission closes the dialog without an answer and sends nothing.
    if (!entry) return this.check.close();
    const request = this.twoStep.verifyEquipment(this.deviceId(), entry.phone, entry.birthday);
    this.check.verify(request, (errors) => this.mark(errors));
  }

  private mark(errors: readonly LkFieldError[]): void {
    const texts = new Map<string, string>();
    // One text is kept for a field: of two errors for `phone` the later one stays. An error
    // without a field is filed under the empty name.
    for (const error of errors) {
      const field = error.field ?? '';
      texts.set(field, this.refusalText(error, wrongField.get(field) ?? WRONG_FORM));
    }
    // A refusal that names no errors has no field to mark, so a general text goes both to the form
    // and to the notice; otherwise the client would see no reason.
    if (!errors.length) {
      texts.set('global', WRONG_FORM);
      this.check.notice.set({ severity: 'error', header: REFUSED, text: WRONG_FORM });
    }
    // A new object each time, so the signal changes even when the same texts come twice.
    this.fieldErrors.set(new FormFieldErrors(texts));
  }
}
