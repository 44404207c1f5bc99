/*
 * Gives Material's calendar a header in the app's look: a button that names the period, then one
 * arrow back and one forward. Texts, enabled states and click handlers are inherited from
 * `MatCalendarHeader`, which acts on the calendar that holds it; the template binds them to the
 * app's own buttons.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { MatCalendarHeader } from '@angular/material/datepicker';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '../elements/ion-icon';
import { IconButtonComponent } from '../icon-button/icon-button.component';

/** What the calendar shows, and the ways to another month or year. */
@Component({
  selector: 'kx-calendar-header',
  imports: [IconButtonComponent, IonIcon],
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
    <kx-icon-button
      [disabled]="!previousEnabled()"
      [icon]="icons.back"
      [label]="prevButtonLabel"
      (click)="previousClicked()"
    />
    <kx-icon-button
      iconClass="rotate-180"
      [disabled]="!nextEnabled()"
      [icon]="icons.back"
      [label]="nextButtonLabel"
      (click)="nextClicked()"
    />
  `,
  host: { class: 'flex px-2' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarHeaderComponent extends MatCalendarHeader<Date> {
  /**
   * One arrow picture serves both directions, as the template turns it by 180 degrees for the next
   * period. The period's icon is turned likewise outside the month view.
   */
  protected readonly icons = inject(COMMON_ICONS);
}
