import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { IconButtonComponent } from '../icon-button/icon-button.component';
import { AutofillDirective } from './autofill.directive';

/** A password, with an eye that shows it. */
@Component({
  selector: 'kx-password-field',
  imports: [AutofillDirective, IconButtonComponent, IonInput, ReactiveFormsModule, TranslatePipe],
  template: `
    <ion-input
      class="[--padding-end:0.25rem]!"
      fill="outline"
      kxAutofill
      labelPlacement="floating"
      [autocomplete]="autocomplete()"
      [clearOnEdit]="false"
      [formControl]="control()"
      [label]="label() | translate"
      [type]="isShown() ? 'text' : 'password'"
    >
      <!-- the cursor stays in the field, and the keyboard open -->
      <kx-icon-button
        color="medium"
        slot="end"
        [icon]="isShown() ? icons.eye_show : icons.eye_hide"
        [label]="isShown() ? 'utils.password.hide' : 'utils.password.show'"
        (click)="isShown.set(!isShown())"
        (mousedown)="$event.preventDefault()"
      />
    </ion-input>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordFieldComponent {
  readonly control = input.required<FormControl<string>>();
  /** A translation key. */
  readonly label = input.required<string>();
  readonly autocomplete = input<'current-password' | 'new-password'>('current-password');

  protected readonly icons = inject(COMMON_ICONS);
  protected readonly isShown = signal(false);
}
