/*
 * Two factories, called where injection is possible, carry corporate events to the chart and back.
 * The first joins the store's events with the chart's type and hands the engine labels and values
 * each time either changes, once its result is subscribed to. The second takes the id and type of
 * a tapped mark, finds the event in the store and opens the matching card.
 */
import { inject } from '@angular/core';
import type { IChart, ShownEvent } from '@chart-api';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { combineLatest, type Observable, tap } from 'rxjs';
import type { InstanceId } from '@core/codec/instance-ids';
import { selectFindChartEvents } from '@store/events/selectors';
import { ChartModalService, type EventCardOptions } from '../modals/chart-modal.service';
import { engineCalls } from './engine-calls';

/**
 * Zero is falsy, so the type has to be compared with ===, not tested for truth.
 */
const CANDLES = 0;

/** Marks the instrument's dividends, splits and earnings on the chart. Only candles carry marks. */
export function corporateEvents(): (chart: IChart, chartType$: Observable<number>) => Observable<unknown> {
  const store = inject(Store);
  const texts = inject(TranslateService);
  const callEngine = engineCalls();
  const label = (kind: string): string => texts.instant(`corp-events.shorttype.${kind}`);

  // Nothing is sent until both sources have emitted. With another chart type, or without events,
  // the call is still made, with an empty object as the values.
  return (chart, chartType$) =>
    combineLatest([store.select(selectFindChartEvents), chartType$]).pipe(
      tap(([events, type]) =>
        callEngine(() =>
          chart.setCorporateActions({
            corpEvents: {
              textLabelD: label('dividends'),
              textLabelE: label('earnings'),
              textLabelS: label('splits'),
              values: { backingObject: (type === CANDLES && events?.backingObject) || {} },
            },
          }),
        ),
      ),
    );
}

/** Opens the card of an event whose mark was tapped. */
export function corporateEventCards(): (tapped: ShownEvent) => void {
  const modals = inject(ChartModalService);
  const events = inject(Store).selectSignal(selectFindChartEvents);

  // The signal is read at the tap, so the search runs over the events the store holds then.
  return ({ id, type }) => {
    const show = <Event extends { id: InstanceId | null }>(
      list: readonly Event[] | null | undefined,
      card: (options: EventCardOptions<Event>) => Observable<unknown>,
    ) => {
      // An event without an id yields undefined here and so matches no id text; when nothing
      // matches, no card opens.
      const data = list?.find((event) => event.id?.toHexStringOrNull() === id);
      if (data) card({ props: { data } }).subscribe();
    };
    // A type that is neither earnings nor dividends is looked up among the splits.
    if (type === 'earnings') show(events()?.earnings, (options) => modals.showEarningsModal(options));
    else if (type === 'dividends') show(events()?.dividends, (options) => modals.showDividendsModal(options));
    else show(events()?.splits, (options) => modals.showSplitsModal(options));
  };
}
