/*
 * Holds the sample state that a separate HTML template binds to: form controls, chip lists, radio
 * options and two signals. The controls stand alone, without a FormGroup, so each one validates
 * and keeps its value by itself. The period chips live in a signal, and pick replaces that list to
 * move the selection.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { of } from 'rxjs';
import { commonIcons } from '@core/common-icons';
import { ChipsFilterComponent, type FilterChip } from '@ui/chips-filter/chips-filter.component';
import { bankFieldValidators } from '@ui/forms/bank-field-validators';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { DigitOnlyDirective } from '@ui/number-field/digit-only.directive';
import { RadioButtonModel } from '@ui/radio-group/radio-button.model';
import { RadioGroupComponent } from '@ui/radio-group/radio-group.component';
import { SearchInputComponent } from '@ui/search-input/search-input.component';

@Component({
  selector: 'kx-gallery-fields',
  imports: [
    ChipsFilterComponent,
    DigitOnlyDirective,
    FieldErrorComponent,
    IonInput,
    RadioGroupComponent,
    ReactiveFormsModule,
    SearchInputComponent,
  ],
  templateUrl: './fields.section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldsSection {
  protected readonly price = new FormControl('');
  protected readonly amount = new FormControl('');
  protected readonly count = new FormControl('1234');
  /**
   * The text isn't empty, so the required validator passes at first and the outcome rests on the
   * IBAN one.
   */
  protected readonly iban = new FormControl('GB82 WEST', [Validators.required, bankFieldValidators.iban]);
  /**
   * Equals the value of the first entry in platforms; change the two together.
   */
  protected readonly platform = new FormControl('ovx');

  protected readonly searched = signal<string | null>('');
  protected readonly told = signal('');

  protected readonly periods = signal<FilterChip[]>([
    { id: 1, text: 'Today', static: true, selected: true },
    { id: 2, text: 'This week', static: true },
    { id: 3, text: 'All time', static: true },
  ]);
  protected readonly filters: FilterChip[] = [
    { id: 'usa', text: 'USA' },
    { id: 'long', text: 'Exchange-traded funds on commodities' },
  ];
  protected readonly platforms = [
    new RadioButtonModel({
      value: 'ovx',
      label$: of('Orvexa'),
      description$: of('All markets, copy trading and portfolios in this app.'),
      iconSrc: commonIcons.chart,
      iconClass: 'text-primary',
    }),
    new RadioButtonModel({
      value: 'mt5',
      label$: of('MetaTrader 5'),
      description$: of('For those who bring their own scripts and indicators.'),
    }),
  ];

  constructor() {
    // A new control starts untouched. Marking it here lets whatever waits for that state react at
    // the first render, without a blur.
    this.iban.markAsTouched();
  }

  protected pick(chip: FilterChip): void {
    // Makes new objects and a new array, since a signal compares by reference. Picking id 2 gives
    // false, true, false; an id that isn't listed would clear every selection.
    this.periods.update((chips) => chips.map((each) => ({ ...each, selected: each.id === chip.id })));
  }
}
