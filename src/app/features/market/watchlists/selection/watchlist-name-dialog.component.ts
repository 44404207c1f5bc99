/*
 * Asks for a watchlist name and closes with it, trimmed. The enter key and the button both run
 * create(), which lets only a valid name through; cancelling closes without a value, so the opener
 * has to expect undefined.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormControl, ReactiveFormsModule, type ValidatorFn, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { AutoFocusDirective } from '@ui/forms/auto-focus.directive';
import { EnterDirective } from '@ui/forms/enter.directive';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { injectClose } from '@ui/modal/own-modal';
import { PageComponent } from '@ui/page/page.component';

/**
 * Counted after trimming: 64 letters with a blank on either side still pass, and a 65th letter
 * doesn't. A name of blanks alone trims to '' and fails as required.
 */
const LONGEST_NAME = 64;

/** Blanks around a name are no part of it. */
const listName: ValidatorFn = ({ value }) =>
  new FormControl(String(value).trim(), [Validators.required, Validators.maxLength(LONGEST_NAME)]).errors;

@Component({
  selector: 'kx-watchlist-name-dialog',
  imports: [
    AutoFocusDirective,
    BackButtonComponent,
    EnterDirective,
    FieldErrorComponent,
    IonButton,
    IonInput,
    PageComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  template: `
    <kx-page plain heading="watchlist.name.title">
      <kx-back-button back label="utils.cancel" (click)="close()" />
      <div class="flex flex-col gap-4" (kxEnter)="create()">
        <div>
          <ion-input
            kxAutoFocus
            enterkeyhint="done"
            fill="outline"
            labelPlacement="stacked"
            [formControl]="name"
            [label]="'watchlist.name.label' | translate"
          />
          <kx-field-error class="block min-h-6 pt-1" [control]="name" />
        </div>
        <ion-button (click)="create()">{{ 'watchlist.name.create' | translate }}</ion-button>
      </div>
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WatchlistNameDialogComponent {
  /**
   * Non-nullable, so the value is always a string and can be trimmed without a check.
   */
  protected readonly name = new FormControl('', { nonNullable: true, validators: listName });
  protected readonly close = injectClose<string>();

  protected create(): void {
    // Comes before the check, so that the error element gets a touched control even if the client
    // never left the field.
    this.name.markAsTouched();
    // Trimmed again, because the validator trims only its own copy and the control keeps the
    // blanks.
    if (this.name.valid) this.close(this.name.value.trim());
  }
}
