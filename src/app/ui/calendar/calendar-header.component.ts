import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatCalendarHeader } from '@angular/material/datepicker';
import { IonIcon } from '@ionic/angular/ion-icon';
import { COMMON_ICONS } from '@core/tokens';

/** What the calendar shows, and the ways to another month or year. */
@Component({
  selector: 'kx-calendar-header',
  imports: [IonIcon],
  template: `
    <button
      type="button"
      class="mr-auto flex h-touch items-center gap-1 px-2 font-semibold"
      [attr.aria-label]="periodButtonText.toLowerCase() + ', ' + periodButtonLabel"
      (click)="currentPeriodClicked()"
    >
      <span class="lowercase first-letter:uppercase inline-block">{{ periodButtonText }}</span>
      <ion-icon
        aria-hidden="true"
        class="text-medium"
        [class.rotate-180]="calendar.currentView !== 'month'"
        [src]="icons.dd"
      />
    </button>
    <button
      type="button"
      class="flex size-touch items-center justify-center disabled:opacity-40"
      [attr.aria-label]="prevButtonLabel"
      [disabled]="!previousEnabled()"
      (click)="previousClicked()"
    >
      <ion-icon aria-hidden="true" class="kx-icon" [src]="icons.back" />
    </button>
    <button
      type="button"
      class="flex size-touch items-center justify-center disabled:opacity-40"
      [attr.aria-label]="nextButtonLabel"
      [disabled]="!nextEnabled()"
      (click)="nextClicked()"
    >
      <ion-icon aria-hidden="true" class="kx-icon rotate-180" [src]="icons.back" />
    </button>
  `,
  host: { class: 'flex px-2' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarHeaderComponent extends MatCalendarHeader<Date> {
  protected readonly icons = inject(COMMON_ICONS);
}
