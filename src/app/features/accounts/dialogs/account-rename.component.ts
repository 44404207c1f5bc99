/*
 * Asks for a new account name and closes its modal with what was typed. The back button closes it
 * without a value, while the update button and the Enter directive both lead to `submit`. On
 * Android the constructor also watches the field and shortens what is too long, so that the limit
 * holds there as well.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { PHONE } from '@core/phone';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { AutoFocusDirective } from '@ui/forms/auto-focus.directive';
import { EnterDirective } from '@ui/forms/enter.directive';
import { injectClose } from '@ui/modal/own-modal';
import { PageComponent } from '@ui/page/page.component';
import { TitleCasePipe } from '@ui/text/title-case.pipe';

@Component({
  selector: 'kx-account-rename',
  imports: [
    AutoFocusDirective,
    BackButtonComponent,
    EnterDirective,
    IonButton,
    IonInput,
    PageComponent,
    ReactiveFormsModule,
    TitleCasePipe,
    TranslatePipe,
  ],
  template: `
    <kx-page plain (kxEnter)="submit()">
      <kx-back-button back label="utils.back" (click)="close()" />
      <h1 class="truncate text-2xl">{{ 'accounts.name-X' | translate: { name: accName() } }}</h1>
      <ion-input
        fill="outline"
        kxAutoFocus
        labelPlacement="floating"
        type="text"
        [formControl]="accForm.controls.name"
        [label]="'accounts.new-name' | translate"
        [maxlength]="limit"
      />
      <ion-button expand="block" [disabled]="accForm.invalid" (click)="submit()">
        {{ 'positions.dialog.update' | translate | kxTitleCase }}
      </ion-button>
    </kx-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountRenameComponent {
  readonly accName = input('');

  /**
   * Used twice: the template gives it to the field as `maxlength`, and on Android the constructor
   * applies it to the form's value.
   */
  protected readonly limit = 16;
  /**
   * Begins empty, hence invalid, so the button is disabled until something is typed. `accName`
   * serves the heading only.
   */
  protected readonly accForm = inject(NonNullableFormBuilder).group({ name: ['', Validators.required] });
  protected readonly close = injectClose<string>();

  constructor() {
    // its keyboards write past the field's length
    if (inject(PHONE).platform !== 'android') return;
    // A text of 20 units is cut to its first 16. `setValue` makes `valueChanges` emit again, but
    // 16 is not above the limit, so the second round changes nothing and the loop ends.
    const { name } = this.accForm.controls;
    name.valueChanges.pipe(takeUntilDestroyed()).subscribe((text) => {
      if (text.length > this.limit) name.setValue(text.slice(0, this.limit));
    });
  }

  /**
   * Enter gets here even while the button is disabled, so validity is checked once more.
   */
  protected submit(): void {
    if (this.accForm.valid) this.close(this.accForm.controls.name.value);
  }
}
