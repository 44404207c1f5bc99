/*
 * Shows the account, the current sorting and, on the history, the button for its period. Both
 * menus work alike: the options are built from the store's state at the press, the modal service
 * returns the choice, and an action takes it to the store, from which the signals update the
 * header. `route` decides which list's sorting is updated and whether the period button appears.
 * The two openers are streams handed to the buttons' directive, so their dispatches wait for a
 * subscription.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, map, type Observable, of, switchMap, tap } from 'rxjs';
import { COMMON_ICONS } from '@core/tokens';
import { selectCurrentAccount } from '@store/accounts/selectors';
import { setHistoryPeriod } from '@store/history/actions';
import { type HistoryPeriod, HistoryPeriodType } from '@store/history/model';
import { selectHistoryPeriod } from '@store/history/selectors';
import { updateHistorySorting, updateOrdersSorting, updatePositionsSorting } from '@store/sorting/actions';
import { selectSortingState } from '@store/sorting/selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import type { DateRange } from '@ui/calendar/date-range';
import { IonIcon } from '@ui/elements/ion-icon';
import { HeaderComponent } from '@ui/header/header.component';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { ModalService } from '@ui/modal/modal.service';
import { historyRoute, ordersRoute } from '../common/portfolio-paths';

/**
 * The menu shows the periods in this order. CUSTOM is treated apart in `openPeriod`, since it
 * needs a range as well.
 */
const periods = [
  [HistoryPeriodType.ALL, 'history.period.0'],
  [HistoryPeriodType.TODAY, 'corp-events.header.today'],
  [HistoryPeriodType.WEEK, 'corp-events.header.week'],
  [HistoryPeriodType.MONTH, 'corp-events.header.month'],
  [HistoryPeriodType.CUSTOM, 'corp-events.header.other'],
] as const;

/**
 * A route without an entry falls back to updatePositionsSorting in `openSortOptions`. A further
 * list needs its own entry, or its menu would change the sorting of the positions.
 */
const sortingActions: Readonly<Record<string, typeof updateHistorySorting | typeof updateOrdersSorting>> = {
  [historyRoute]: updateHistorySorting,
  [ordersRoute]: updateOrdersSorting,
};

/**
 * Mirrors the ascending icon top to bottom, so one icon serves both directions.
 */
const FLIPPED = '-scale-y-100';

/** Names the account, and opens the menus of sorting and of the history's period. */
@Component({
  selector: 'kx-portfolio-toolbar',
  imports: [HeaderComponent, IconButtonComponent, IonIcon, ProcessingActionDirective, TranslatePipe],
  template: `
    <kx-header>
      <div class="flex items-center pl-3">
        @if (account(); as account) {
          <h1 class="shrink-999 leading-tight">
            {{ 'accounts.list.type' + account.type | translate }}
            <bdi class="whitespace-nowrap" dir="ltr">#{{ account.id }}, {{ account.currency }}</bdi>
          </h1>
        }
        <span class="flex-1"></span>
        @if (sortingText(); as text) {
          <button
            type="button"
            class="flex h-touch min-w-0 items-center gap-1 rounded-control pr-3 pl-1 text-sm text-medium active:bg-pressed"
            [attr.aria-label]="
              (isDescending() ? 'sorting.descending' : 'sorting.ascending') | translate: { text }
            "
            [kxProcessingAction]="openSortOptions"
          >
            <span class="truncate">{{ text }}</span>
            <ion-icon
              aria-hidden="true"
              class="kx-icon"
              [class]="isDescending() ? FLIPPED : ''"
              [src]="icons.asc"
            />
          </button>
        }
        @if (route() === historyRoute) {
          <kx-icon-button
            label="history.period.title"
            [color]="period().periodType ? 'primary' : 'medium'"
            [icon]="icons.events"
            [kxProcessingAction]="openPeriod"
          />
        }
      </div>
    </kx-header>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PortfolioToolbarComponent {
  /** Of the list on screen. */
  readonly route = input.required<string>();

  private readonly store = inject(Store);
  private readonly modals = inject(ModalService);
  private readonly sorting = this.store.selectSignal(selectSortingState);

  /**
   * Repeated as a member, like `historyRoute` below, because a template can't see the constants of
   * its module.
   */
  protected readonly FLIPPED = FLIPPED;
  protected readonly historyRoute = historyRoute;
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly account = this.store.selectSignal(selectCurrentAccount);
  protected readonly period = this.store.selectSignal(selectHistoryPeriod);
  /**
   * The sign of `current` holds the direction and its size the field: -3 is field 3, descending.
   */
  protected readonly isDescending = computed(() => this.sorting().current < 0);
  /**
   * The items are keyed by the unsigned field, so -3 looks up 3. Without items or a match the text
   * is undefined, and the template leaves the sort button out.
   */
  protected readonly sortingText = computed(() => {
    const { items, current } = this.sorting();
    return items?.get(Math.abs(current))?.text;
  });

  /** Each option shows the direction that it would sort in. */
  protected readonly openSortOptions = (): Observable<unknown> => {
    // An arrow function in a property keeps `this` when the template passes it on as a value.
    const { items, current } = this.sorting();
    const update = sortingActions[this.route()] ?? updatePositionsSorting;
    // If `current` is 3, option 3 carries -3 and a flipped icon, so choosing it reverses the
    // order. If it is -3, option 3 carries 3 and an upright icon. The other options carry their
    // positive field, so a newly chosen field starts ascending. Comparing with the absolute value
    // keeps the current field bold in both directions.
    const options = [...(items?.values() ?? [])].map(({ field, text }) => ({
      value: field === current ? -field : field,
      text: { label: text, class: field === Math.abs(current) ? 'font-semibold' : '' },
      secondaryIcon: { src: this.icons.asc, color: 'medium', class: field === current ? FLIPPED : '' },
    }));
    // The dispatch sits in the stream, so a menu that closes without emitting a choice leaves the
    // sorting as it was.
    return this.modals.pick(options).pipe(tap((sortValue) => this.store.dispatch(update({ sortValue }))));
  };

  protected readonly openPeriod = (): Observable<unknown> => {
    // Spreading false adds nothing, so an option other than the current period has no
    // `secondaryIcon` at all.
    const options = periods.map(([value, label]) => ({
      value,
      text: { label },
      ...(value === this.period().periodType && {
        secondaryIcon: { src: this.icons.check, color: 'primary' },
      }),
    }));
    // A preset period goes straight on to the dispatch, while CUSTOM first waits for the calendar.
    // If that yields no range, nothing is dispatched and the former period stays.
    return this.modals.pick(options).pipe(
      switchMap((periodType) =>
        periodType === HistoryPeriodType.CUSTOM ? this.ownPeriod() : of({ periodType }),
      ),
      tap((period) => this.store.dispatch(setHistoryPeriod(period))),
    );
  };

  /**
   * Asks for a range of days and gives it the shape that the store keeps.
   */
  private ownPeriod(): Observable<HistoryPeriod> {
    // An empty result is filtered out and the stream then ends without a value. valueOf() turns
    // the dates into primitives, and a range without an end keeps `to` undefined.
    return this.modals.showCalendarModal<DateRange>({ rangeSelection: true, showTimePicker: false }).pipe(
      filter(Boolean),
      map(({ from, to }) => ({
        periodType: HistoryPeriodType.CUSTOM,
        range: { from: from.valueOf(), to: to?.valueOf() },
      })),
    );
  }
}
