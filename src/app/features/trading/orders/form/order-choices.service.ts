/*
 * Opens the lists of volumes and expirations and hands back what was picked as an observable.
 * Nothing is kept or written here: the subscriber has to put the pick into the form. An expiration
 * can take two steps, as the custom kind goes on to a calendar.
 */
import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, of, switchMap } from 'rxjs';
import { type Dayjs, dayjs } from '@core/text/dates';
import { decimalText } from '@core/text/number-text';
import { ModalService } from '@ui/modal/modal.service';
import { OrderExpiration } from '../order-enums';
import { expirationChoices, type ExpirationTimes } from './expiration';

/**
 * The key is the kind without its first character, so a new kind needs a one-character prefix too.
 */
export const expirationText = (kind: OrderExpiration, times: ExpirationTimes) => ({
  label: `orders.dialog.${kind.slice(1)}`,
  labelParams: { date: dayjs(times[kind]).format('DD.MM.YYYY') },
});

/** The lists that the order form opens. Each ends without a value when the client backs out. */
@Injectable({ providedIn: 'root' })
export class OrderChoicesService {
  private readonly modals = inject(ModalService);

  showVolumeOptions(presets: readonly number[]): Observable<number> {
    return this.modals.pick(
      presets.map((value) => ({ value, text: { label: decimalText(value) } })),
      { modalClass: 'volume-modal' },
    );
  }

  showExpirationOptions(times: ExpirationTimes): Observable<{ kind: OrderExpiration; time?: number }> {
    const items = expirationChoices.map((kind) => ({
      id: kind,
      value: kind,
      text: expirationText(kind, times),
    }));
    // Just the custom kind carries a `time`, in milliseconds. The calendar starts at the next full
    // hour: opened at 14:20, it proposes 15:00.
    return this.modals.pick(items, { modalClass: 'expiration-modal' }).pipe(
      switchMap((kind) =>
        kind === OrderExpiration.CUSTOM
          ? this.modals
              .showCalendarModal<Dayjs>({
                showTimePicker: true,
                minDate: dayjs().startOf('day'),
                props: { startDate: dayjs().add(1, 'hour').startOf('hour') },
              })
              .pipe(switchMap((moment) => (moment ? of({ kind, time: moment.valueOf() }) : EMPTY)))
          : of({ kind }),
      ),
    );
  }
}
