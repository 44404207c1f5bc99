/*
 * Wraps Material's calendar to edit one moment or a range, and tells the host of each change. The
 * inputs seed `dates`, the shared state; clicks on days, the time picker and a newly opened end
 * pass through `change`, which stores the range first and then emits it. `focused` says which end
 * is being edited, and the marks on the cells follow from `dates`.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  ViewEncapsulation,
  afterRenderEffect,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { MatCalendar, type MatCalendarCellClassFunction } from '@angular/material/datepicker';
import { type Dayjs, dayjs } from '@core/text/dates';
import { COMMON_ICONS } from '@core/tokens';
import { TranslatePipe } from '@ngx-translate/core';
import { LocalizedDatePipe } from '../dates/localized-date.pipe';
import { IonIcon } from '../elements/ion-icon';
import { SwipeDirective, type SwipeEnd } from '../gestures/swipe.directive';
import { CalendarHeaderComponent } from './calendar-header.component';
import { type DateRange, type RangeEnd, atTime, pickDay } from './date-range';
import { calendarProviders } from './provide-calendar';
import { TimePickerComponent } from './time-picker.component';

/** Cells are the same when they read the same in the view they stand in. */
const cellFormats = { month: 'DD/MM/YYYY', year: 'MM/YYYY', 'multi-year': 'YYYY' };

/** Picks a day, or a range of days, with or without a time. */
@Component({
  selector: 'kx-calendar',
  imports: [IonIcon, LocalizedDatePipe, MatCalendar, SwipeDirective, TimePickerComponent, TranslatePipe],
  templateUrl: './calendar.component.html',
  styleUrl: './calendar.component.css',
  providers: calendarProviders,
  host: { class: 'block' },
  // the widget's cells take their marks from here
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarComponent implements OnInit {
  /**
   * Without it the end counts neither for the marks nor for the output, even if `endDate` is
   * given.
   */
  readonly range = input(false);
  readonly dateOnly = input(true);
  readonly startDate = input<Dayjs>();
  readonly endDate = input<Dayjs>();
  readonly minDate = input<Dayjs>();
  readonly maxDate = input<Dayjs>();
  /** The whole range, or the one date that is picked. */
  readonly dateSelectionChanged = output<Dayjs | DateRange>();

  protected readonly header = CalendarHeaderComponent;
  protected readonly openEndIcon = inject(COMMON_ICONS).all;
  /**
   * Thirty percent of the window's width, measured once on creation: 117 pixels in a window of
   * 390.
   */
  protected readonly swipeWay = 0.3 * window.innerWidth;

  protected readonly ends = ['from', 'to'] as const;
  protected readonly focused = signal<RangeEnd>('from');
  /**
   * Edits are kept until an input read here changes; then the range is built anew from the inputs.
   * Passing the start through `pickDay` drops an end that does not lie after it, and moves the
   * start to midnight when `dateOnly` is set.
   */
  protected readonly dates = linkedSignal<DateRange>(() => {
    const from = this.startDate() ?? dayjs().startOf('day');
    return pickDay({ from, to: this.endDate() }, 'from', from, this.dateOnly());
  });
  /**
   * An open end falls back to the start, so there is a moment to show for either focus.
   */
  protected readonly edited = computed(() => this.dates()[this.focused()] ?? this.dates().from);
  /**
   * Taken from the start of the day, so that the range may end on the day on which it begins.
   */
  protected readonly earliest = computed(() =>
    this.focused() === 'to' ? this.dates().from.startOf('day') : this.minDate(),
  );

  /**
   * The signals are read outside the returned function: each change of the range gives a new
   * function, by which the widget can notice it.
   */
  protected readonly cellClasses = computed<MatCalendarCellClassFunction<Date>>(() => {
    const { from, to } = this.dates();
    const end = this.range() ? to : undefined;
    return (date, view) => {
      const is = (other?: Dayjs) =>
        other?.format(cellFormats[view]) === dayjs(date).format(cellFormats[view]);
      // Checked before the end, because one cell can be both: a single date, or a range within one
      // day, gets both marks. In the year view this holds for a range within one month.
      if (is(from)) return ['selected-date', 'start-date', ...(!end || is(end) ? ['end-date'] : [])];
      if (is(end)) return ['selected-date', 'end-date'];
      // Both borders are excluded and have been marked above: from 3 to 6 May, this leaves the 4th
      // and 5th.
      return end && dayjs(date).isBetween(from, end) ? 'range-date' : '';
    };
  });
  private readonly widget = viewChild.required<MatCalendar<Date>>(MatCalendar);

  constructor() {
    // The widget keeps the cells it has built. Reading `cellClasses` ties the effect to the range,
    // and `updateTodaysDate` makes the widget build them again, after rendering has handed it the
    // new function.
    afterRenderEffect(() => {
      this.cellClasses();
      this.widget().updateTodaysDate();
    });
  }

  ngOnInit(): void {
    // whoever shows the calendar has a value from the start
    if (!this.startDate()) this.emit();
  }

  protected pick(day: Date | null): void {
    if (day) this.change(pickDay(this.dates(), this.focused(), dayjs(day), this.dateOnly()));
  }

  /**
   * Opening a missing end places it on the start's day and tells the host. With times that is
   * 23:55, the last moment the time picker's steps of five minutes can reach.
   */
  protected focus(end: RangeEnd): void {
    this.focused.set(end);
    if (end === 'to' && !this.dates().to) {
      const { from } = this.dates();
      this.change({ from, to: this.dateOnly() ? from.endOf('day') : atTime(from, 23, 55) });
    }
    this.dates.update((dates) => pickDay(dates, end, this.edited(), this.dateOnly()));
    // Turns the widget to the month of the end that is now edited.
    this.widget().activeDate = this.edited().toDate();
  }

  protected changeTime(moment: Dayjs): void {
    this.change({ ...this.dates(), [this.focused()]: moment });
  }

  protected turnMonth({ success, endDirection }: SwipeEnd): void {
    if (!success) return;
    const widget = this.widget();
    // Counts from the first of the month: from 31 March, a swipe to the left leads to 1 April. The
    // view is set as well, so a swipe over the years also ends at the days of a month.
    const shown = dayjs(widget.activeDate).startOf('month');
    widget.activeDate = shown.add(endDirection === 'left' ? 1 : -1, 'month').toDate();
    widget.currentView = 'month';
  }

  private change(dates: DateRange): void {
    this.dates.set(dates);
    this.emit();
  }

  private emit(): void {
    this.dateSelectionChanged.emit(this.range() ? this.dates() : this.dates().from);
  }
}
