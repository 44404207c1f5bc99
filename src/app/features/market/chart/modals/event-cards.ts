/*
 * Shows one corporate event as a sheet with a heading, an icon and pairs of label and value.
 * EventCardComponent does the drawing and knows nothing of the event types. The three components
 * after it each take one event through data, format its date and pass an object of rows to the
 * card. A new row therefore needs only another key in that object and a text of the same name
 * under 'corp-events.list.header.'.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import type { Dividend, Earning, Split } from '@sdk/events/corporate-events';
import { LocalizedDatePipe } from '@ui/dates/localized-date.pipe';
import { IonIcon } from '@ui/elements/ion-icon';
import { SheetHandleComponent } from '@ui/modal/sheet-handle.component';

@Component({
  selector: 'kx-event-card',
  imports: [IonIcon, SheetHandleComponent, TranslatePipe],
  template: `
    <kx-sheet-handle />
    <h2 class="flex items-center gap-3 px-5 text-lg">
      <ion-icon aria-hidden="true" class="kx-icon kx-icon-lg text-medium" [src]="icons[kind()]" />
      {{ 'corp-events.list.type.' + kind() | translate }}
    </h2>
    <dl class="flex flex-col gap-3 p-5">
      @for (row of list(); track row[0]) {
        <div class="flex justify-between gap-4">
          <dt class="text-medium">{{ 'corp-events.list.header.' + row[0] | translate }}</dt>
          <dd class="text-right">{{ row[1] }}</dd>
        </div>
      }
    </dl>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EventCardComponent {
  /**
   * Serves twice: as the end of the heading's translation key and as the key into COMMON_ICONS. A
   * new kind needs an entry in both.
   */
  readonly kind = input.required<'dividends' | 'earnings' | 'splits'>();
  /** By the last part of the label's translation key. */
  readonly rows = input.required<Readonly<Record<string, string | number | null | undefined>>>();
  /**
   * Rows appear in the order in which the caller writes the keys, so a dividend shows amount,
   * ex-date, country. A null or undefined value keeps its row, with the label beside an empty
   * cell. Keys of an object are unique, which lets the template track by row[0].
   */
  protected readonly list = computed(() => Object.entries(this.rows()));
  protected readonly icons = inject(COMMON_ICONS);
}

@Component({
  selector: 'kx-modal-dividends',
  imports: [EventCardComponent, LocalizedDatePipe],
  template: `
    @let event = data();
    @let date = event.date | kxLocalizedDate: 'monthAbrDate' : 'LOCAL';
    <kx-event-card
      kind="dividends"
      [rows]="{ amount: event.amount?.value, 'ex-date': date, country: event.country }"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DividendsModalComponent {
  readonly data = input.required<Dividend>();
}

@Component({
  selector: 'kx-modal-earning',
  imports: [EventCardComponent, LocalizedDatePipe],
  template: `
    @let event = data();
    @let date = event.date | kxLocalizedDate: 'monthAbrDate' : 'LOCAL';
    <kx-event-card kind="earnings" [rows]="{ date, country: event.country }" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EarningsModalComponent {
  readonly data = input.required<Earning>();
}

/**
 * The ratio is joined into one text here: ratioFrom 1 and ratioTo 4 show as 1:4.
 */
@Component({
  selector: 'kx-modal-splits',
  imports: [EventCardComponent, LocalizedDatePipe],
  template: `
    @let event = data();
    @let date = event.date | kxLocalizedDate: 'monthAbrDate' : 'LOCAL';
    <kx-event-card
      kind="splits"
      [rows]="{ ratio: event.ratioFrom + ':' + event.ratioTo, date, country: event.country }"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SplitsModalComponent {
  readonly data = input.required<Split>();
}
