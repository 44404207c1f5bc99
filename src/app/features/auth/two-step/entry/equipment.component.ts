/*
 * Collects the phone digits and the birthday of a client and emits both on submit. Refusals come
 * back through an input and become marks on the fields; editing a field removes its mark again.
 * Submitting counts as valid only while both fields are filled and no mark is left. The birthday
 * comes from a calendar dialog, whose requests run through one subject so that they cannot
 * overlap.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ErrorHandler,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { type Observable, Subject, exhaustMap, map } from 'rxjs';
import { reportFailure } from '@core/errors/end-on-failure';
import { type Dayjs, dayjs } from '@core/text/dates';
import { COMMON_ICONS } from '@core/tokens';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { EnterDirective } from '@ui/forms/enter.directive';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { ModalSize } from '@ui/modal/modal-options';
import { ModalService } from '@ui/modal/modal.service';
import { DigitOnlyDirective } from '@ui/number-field/digit-only.directive';
import type { FormFieldErrors } from '@ui/status/form-errors';
import { EnteredDirective } from './entered.directive';

export interface Equipment {
  /** Its last digits. */
  phone: string;
  /** DD.MM.YYYY */
  birthday: string;
}
/**
 * The key global stands for a refusal that belongs to no single field.
 */
type Marks = Partial<Record<keyof Equipment | 'global', string | undefined>>;

const fields = ['phone', 'birthday'] as const;

/** What a client tells to prove that a new device is his. */
@Component({
  selector: 'kx-equipment',
  imports: [
    BusyLabelComponent,
    DigitOnlyDirective,
    EnterDirective,
    EnteredDirective,
    IconButtonComponent,
    IonButton,
    IonInput,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './equipment.component.html',
  styleUrl: './entry-field.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EquipmentComponent {
  /** Texts that are ready to show. One for a field that is not here marks both. */
  readonly Error = input<FormFieldErrors>();
  readonly Processing = input(false);
  /** Nothing means back. */
  readonly submitEquipment = output<Equipment | undefined>();
  readonly retryEntry = output();

  private readonly modals = inject(ModalService);
  protected readonly calendarIcon = inject(COMMON_ICONS).events;
  /**
   * Both controls are non-nullable, so a reset brings back the empty string and not null.
   */
  protected readonly equipmentForm = inject(NonNullableFormBuilder).group({ phone: '', birthday: '' });
  protected readonly errors = signal<Marks>({});
  protected readonly picks = new Subject<void>();
  /**
   * Undefined until the first change of a value, which isValid treats as not filled.
   */
  private readonly isFilled = toSignal(
    this.equipmentForm.valueChanges.pipe(map(({ phone, birthday }) => !!phone && !!birthday)),
  );
  /**
   * A mark that was cleared keeps its key with the value undefined, so the values are tested and
   * not the number of keys.
   */
  protected readonly isValid = computed(() => this.isFilled() && !Object.values(this.errors()).some(Boolean));

  constructor() {
    const errors = inject(ErrorHandler);
    const { controls } = this.equipmentForm;
    // A refusal replaces all earlier marks. An undefined input leaves them alone, and the same
    // object given twice does not run this again, so each refusal needs a new object.
    effect(() => {
      const refused = this.Error();
      if (refused) this.errors.set(marksOf(refused.Errors));
    });
    // Editing either field also removes the global mark, since that refusal may have been about
    // both. The mark of the other field stays.
    for (const name of fields) {
      controls[name].valueChanges
        .pipe(takeUntilDestroyed())
        .subscribe(() => this.errors.update((marks) => ({ ...marks, global: undefined, [name]: undefined })));
    }
    // While one calendar is open, exhaustMap drops further requests. Failures are handled inside
    // the inner stream, because an error that reached the outer one would end it, and later picks
    // would open nothing.
    this.picks
      .pipe(
        exhaustMap(() => this.pickBirthday().pipe(reportFailure(errors))),
        takeUntilDestroyed(),
      )
      // the server reads Latin digits, whatever the app's language
      .subscribe((day) => controls.birthday.setValue(day?.locale('en').format('DD.MM.YYYY') ?? ''));
  }

  protected submit(): void {
    this.submitEquipment.emit(this.equipmentForm.getRawValue());
  }

  protected retryPhone(): void {
    // The birthday is kept. The reset also emits a change, which takes away the phone's mark and
    // the global one.
    this.equipmentForm.controls.phone.reset();
    this.retryEntry.emit();
  }

  private pickBirthday(): Observable<Dayjs | undefined> {
    // The old day goes first, so the field is empty while the calendar is open, and remains so if
    // no day is chosen.
    this.equipmentForm.controls.birthday.reset();
    return this.modals.showCalendarModal({ size: ModalSize.CALENDARSINGLE, maxDate: dayjs().startOf('day') });
  }
}

/**
 * A global text hides all others. Otherwise an unknown field is filed under global: phone with
 * text A and city with text B give phone A and global B. Of several unknown fields the last text
 * wins.
 */
function marksOf(errors: ReadonlyMap<string, string>): Marks {
  if (errors.has('global')) return { global: errors.get('global') };
  return Object.fromEntries(
    [...errors].map(([field, text]) => [fields.find((name) => name === field) ?? 'global', text]),
  );
}
