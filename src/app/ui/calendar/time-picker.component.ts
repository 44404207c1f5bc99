/*
 * Shows a moment as hour, minute and half of the day, and emits a changed moment for each step. It
 * keeps no state: the display moves when the parent passes the new moment back as `time`. The
 * columns are derived from it and hold, besides the text, the values that the arrows hand to
 * `set`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import type { Dayjs } from '@core/text/dates';
import { COMMON_ICONS } from '@core/tokens';
import { TranslatePipe } from '@ngx-translate/core';
import { IconButtonComponent } from '../icon-button/icon-button.component';

/**
 * The hours run from 0 to 23, although the display has twelve: so the arrow leads from 11 in the
 * morning to 12 at noon without a special case.
 */
const steps = {
  hour: Array.from({ length: 24 }, (_, hour) => hour),
  minute: Array.from({ length: 12 }, (_, index) => 5 * index),
};
type Unit = keyof typeof steps;

/** Hours on the 12-hour clock and minutes in steps of five, each between an arrow to less and one to more. */
@Component({
  selector: 'kx-time-picker',
  imports: [IconButtonComponent, TranslatePipe],
  template: `
    @for (column of columns(); track column.unit) {
      @if (column.unit === 'minute') {
        <span aria-hidden="true">:</span>
      }
      <div class="flex flex-col items-center">
        <kx-icon-button
          iconClass="rotate-180"
          [disabled]="column.less === undefined"
          [icon]="arrow"
          [label]="'utils.calendar.less-' + column.unit"
          (click)="set(column.unit, column.less)"
        />
        <span>{{ column.text }}</span>
        <kx-icon-button
          [disabled]="column.more === undefined"
          [icon]="arrow"
          [label]="'utils.calendar.more-' + column.unit"
          (click)="set(column.unit, column.more)"
        />
      </div>
    }
    <div class="ml-4 flex flex-col gap-1 text-sm">
      @for (half of [0, 1]; track half) {
        <button
          type="button"
          class="h-touch rounded-control px-3 text-medium aria-pressed:bg-primary-wash aria-pressed:text-primary"
          [attr.aria-pressed]="half === afternoon()"
          (click)="half !== afternoon() && set('hour', (time().hour() + 12) % 24)"
        >
          {{ (half ? 'utils.pm' : 'utils.am') | translate }}
        </button>
      }
    </div>
  `,
  host: { class: 'flex items-center justify-center gap-2 text-1.5xl font-medium' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TimePickerComponent {
  readonly time = input.required<Dayjs>();
  readonly timeChanged = output<Dayjs>();
  protected readonly arrow = inject(COMMON_ICONS).dd;

  /**
   * 0 before noon and 1 from noon on, to match the two halves in the template. The button of the
   * other half moves the hour by 12, modulo 24: 9 becomes 21, and 21 becomes 9.
   */
  protected readonly afternoon = computed(() => Math.trunc(this.time().hour() / 12));
  /**
   * `hh` writes two digits of the 12-hour clock: hour 15 reads 03, and both 0 and 12 read 12.
   */
  protected readonly columns = computed(() => [
    { unit: 'hour' as const, text: this.time().format('hh'), ...this.neighbours('hour') },
    { unit: 'minute' as const, text: this.time().format('mm'), ...this.neighbours('minute') },
  ]);

  /**
   * At the end of a scale there is no neighbour, and nothing is emitted. Day.js moments are
   * immutable, so the parent gets a new one and its own stays as it was.
   */
  protected set(unit: Unit, value: number | undefined): void {
    if (value !== undefined) this.timeChanged.emit(this.time().set(unit, value));
  }

  /**
   * Strict comparison brings a minute between two steps onto the scale: 7 leads to 5 or 10.
   * Nothing carries over into the next unit: 55 leads back to 50, and has no value above it.
   */
  private neighbours(unit: Unit): { less: number | undefined; more: number | undefined } {
    const value = this.time().get(unit);
    return {
      less: steps[unit].findLast((step) => step < value),
      more: steps[unit].find((step) => step > value),
    };
  }
}
