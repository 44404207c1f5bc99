/*
 * Wraps the calendar in a sheet with two buttons. A selection is merely remembered; it leaves the
 * modal when the confirming button is pressed, while the other button closes without a value.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { Dayjs } from '@core/text/dates';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { CalendarComponent } from '../calendar/calendar.component';
import type { DateRange } from '../calendar/date-range';
import { injectClose } from './own-modal';
import { SheetHandleComponent } from './sheet-handle.component';

@Component({
  selector: 'kx-modal-calendar',
  imports: [CalendarComponent, IonButton, SheetHandleComponent, TranslatePipe],
  template: `
    <kx-sheet-handle />
    <kx-calendar
      class="min-h-0 overflow-auto min-[992px]:mx-auto min-[992px]:w-[50vh]"
      [dateOnly]="!showTimePicker()"
      [maxDate]="maxDate()"
      [minDate]="minDate()"
      [range]="!!rangeSelection()"
      [startDate]="startDate()"
      (dateSelectionChanged)="picked = $event"
    />
    <div class="grid shrink-0 grid-cols-2 gap-3 p-4">
      <ion-button fill="outline" (click)="close()">{{ 'utils.cancel' | translate }}</ion-button>
      <ion-button (click)="close(picked ?? startDate())">{{ 'utils.set' | translate }}</ion-button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarModalComponent {
  /**
   * Left out, it means a single date, as the template turns undefined into false.
   */
  readonly rangeSelection = input<boolean>();
  /**
   * Left out, the calendar is told to offer dates only.
   */
  readonly showTimePicker = input<boolean>();
  /** What the calendar begins with; today unless told otherwise. */
  readonly startDate = input<Dayjs>();
  readonly minDate = input<Dayjs>();
  readonly maxDate = input<Dayjs>();
  /**
   * Undefined until the calendar reports a selection. Confirming before that returns the start
   * date, or undefined if there was none either.
   */
  protected picked?: Dayjs | DateRange;
  protected readonly close = injectClose<Dayjs | DateRange>();
}
