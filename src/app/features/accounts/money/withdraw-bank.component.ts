/*
 * Collects the bank details of a withdrawal and hands them back by closing with a
 * WithdrawProposal. Two form groups, one for the main fields and one for the correspondent bank,
 * are built from the lists in bank-details and joined in one parent form. The template draws both
 * from groups, the second only while showOptionalFields is on. The latest withdrawal in the store
 * can fill the main group until the form's value first changes, and continue closes only when the
 * groups on show are valid.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, type ValidatorFn } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, map } from 'rxjs';
import { selectLatestWithdrawal } from '@store/transactions/selectors';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { EnterDirective } from '@ui/forms/enter.directive';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { injectClose } from '@ui/modal/own-modal';
import { LatinDigitsDirective } from '@ui/number-field/latin-digits.directive';
import { PageComponent } from '@ui/page/page.component';
import { type WithdrawProposal, correspondentFields, mainFields } from './bank-details';

/**
 * Builds one text control per listed field, keyed by its name. The controls are nonNullable, so a
 * reset puts them back to '' and not to null. Object.fromEntries loses the names, and the cast
 * gives them back to the type checker.
 */
function formOf<Name extends string>(fields: readonly { name: Name; validators: ValidatorFn[] }[]) {
  const controls = fields.map(({ name, validators }) => [
    name,
    new FormControl('', { nonNullable: true, validators }),
  ]);
  return new FormGroup(Object.fromEntries(controls) as Record<Name, FormControl<string>>);
}

/** Asks where a withdrawal is to go, and closes with the answer. */
@Component({
  selector: 'kx-withdraw-bank',
  imports: [
    BackButtonComponent,
    EnterDirective,
    FieldErrorComponent,
    IonButton,
    IonInput,
    IonToggle,
    LatinDigitsDirective,
    PageComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  template: `
    <kx-page plain heading="lk2.transactions.withdraw.header">
      <kx-back-button back label="utils.back" (click)="close()" />
      <div class="-my-2 flex items-center justify-between">
        <h2>{{ 'lk2.transactions.bank.header' | translate }}</h2>
        <ion-button fill="clear" (click)="clearForm()">{{ 'chart.misc.clearall' | translate }}</ion-button>
      </div>
      @for (group of groups; track group) {
        @if ($last) {
          <ion-toggle
            class="py-2"
            justify="space-between"
            [checked]="showOptionalFields()"
            (ionChange)="toggleOptionalFieldsVisibility()"
          >
            {{ 'lk2.transactions.bank.correspondent' | translate }}
          </ion-toggle>
        }
        @if ($first || showOptionalFields()) {
          @for (field of group; track field.name) {
            <div (kxEnter)="continue()">
              <ion-input
                fill="outline"
                kxLatinDigits
                labelPlacement="floating"
                [autocapitalize]="field.isUpperCase ? 'characters' : 'off'"
                [formControl]="field.control"
                [id]="field.name"
                [label]="(field.label | translate) + ':'"
                (input)="field.isUpperCase && upperCase(field.control, $event)"
              />
              <kx-field-error [control]="field.control" />
            </div>
          }
        }
      }
      <ion-button expand="block" [disabled]="isInvalidForm()" (click)="continue()">{{
        'components.login.Continue' | translate
      }}</ion-button>
    </kx-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WithdrawBankComponent {
  readonly account = input.required<number>();

  private readonly main = formOf(mainFields);
  private readonly correspondent = formOf(correspondentFields);
  private readonly form = new FormGroup({ main: this.main, correspondent: this.correspondent });
  /**
   * Changes in the child groups reach the parent's events too. isInvalidForm reads this signal so
   * that the OnPush view is checked again when a value or status changes.
   */
  private readonly changed = toSignal(this.form.events);
  /**
   * Drops at the first value change from whatever source, the prefill itself included. So at most
   * one stored withdrawal is filled in, and a form the client has cleared stays empty.
   */
  private isPrefillWanted = true;

  protected readonly close = injectClose<WithdrawProposal>();
  protected readonly showOptionalFields = signal(false);
  /**
   * The order matters: the template always shows the first group and puts the toggle before the
   * last one.
   */
  protected readonly groups = [
    mainFields.map((field) => ({ ...field, control: this.main.controls[field.name] })),
    correspondentFields.map((field) => ({ ...field, control: this.correspondent.controls[field.name] })),
  ];

  constructor() {
    // Subscribed before the store, which can emit at once: the prefill's own setValue has to be
    // noticed here for the flag to drop.
    this.form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => (this.isPrefillWanted = false));
    inject(Store)
      .select(selectLatestWithdrawal)
      .pipe(
        map((latest) => latest?.withdraw),
        filter(Boolean),
        filter(() => this.isPrefillWanted),
        takeUntilDestroyed(),
      )
      .subscribe(({ bank, client_address, client_name_bank }) =>
        this.main.setValue({
          iban: bank.iban,
          swift: bank.swift_bic.toUpperCase(),
          bankAddress: bank.bank_address,
          benefName: client_name_bank,
          benefAddress: client_address,
        }),
      );
  }

  protected isInvalidForm(): boolean {
    this.changed();
    return (this.showOptionalFields() ? this.form : this.main).invalid;
  }

  /**
   * With "DEa1" and the caret at 3, the control becomes "DEA1" and the caret goes back to 3. Text
   * that is already upper case returns early, so typing capitals or digits never moves the caret.
   */
  protected upperCase(control: FormControl<string>, { target }: Event): void {
    if (!(target instanceof HTMLInputElement) || control.value === control.value.toUpperCase()) return;
    // a new text sends the caret to its end
    const caret = target.selectionStart;
    control.setValue(control.value.toUpperCase());
    target.setSelectionRange(caret, caret);
  }

  protected toggleOptionalFieldsVisibility(): void {
    // Emptied on the way in, so the group opens blank each time it is shown. While hidden its
    // values may remain, but continue leaves them out.
    if (!this.showOptionalFields()) this.correspondent.reset();
    this.showOptionalFields.update((isShown) => !isShown);
  }

  protected clearForm(): void {
    this.form.reset();
  }

  protected continue(): void {
    // Enter in a field calls this too and isn't held back by the disabled button.
    if (this.isInvalidForm()) return;
    // Spreading false adds nothing, so with the toggle off the answer has no correspondent key at
    // all.
    this.close({
      account: this.account(),
      ...this.main.getRawValue(),
      ...(this.showOptionalFields() && { correspondent: this.correspondent.getRawValue() }),
    });
  }
}
