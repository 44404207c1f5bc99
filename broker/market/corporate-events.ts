/*
 * Answers queries for corporate events from the calendar that the world holds. Except for ticker
 * changes, which get an empty list, the handlers give selected a list, its record type and the
 * filter; it sifts the events and passes them on to paged. Chart events do so for three lists
 * under one filter.
 */
import { fill, type Fields, type RecordClass, type TaggedRecord } from '@core/codec/record';
import {
  ChartEvents,
  Dividend,
  Earning,
  Split,
  type CorporateEventsFilter,
} from '@sdk/events/corporate-events';
import { CorporateEventsService } from '@sdk/events/corporate-events-service';
import { paged } from '../accounts/paging';
import { on, type Answer } from '../server/answers';
import type { World } from '../world';

const { commands } = CorporateEventsService;

export const corporateEventAnswers = ({ calendar }: World): readonly Answer[] => [
  on(commands.findDividends, (filter) => selected(Dividend, calendar.dividends, filter)),
  on(commands.findSplits, (filter) => selected(Split, calendar.splits, filter)),
  on(commands.findEarnings, (filter) => selected(Earning, calendar.earnings, filter)),
  on(commands.findTickerChanges, () => []),
  on(commands.findChartEvents, (filter) =>
    fill(ChartEvents, {
      dividends: selected(Dividend, calendar.dividends, filter),
      splits: selected(Split, calendar.splits, filter),
      earnings: selected(Earning, calendar.earnings, filter),
    }),
  ),
];

type Event = TaggedRecord & {
  date: number | null;
  symbol: string | null;
  country: string | null;
  instrumentEnabled: boolean | null;
};

/**
 * Conditions left out or empty do not restrict, and both date bounds are inclusive. An event of a
 * disabled instrument comes through only if includeDisabledInstruments is exactly true; a flag of
 * null counts as enabled. Paging comes last, so pages are cut from what matched.
 */
function selected<F extends Fields, E extends Event>(
  type: RecordClass<F>,
  events: readonly E[],
  filter: CorporateEventsFilter,
): E[] {
  const { fromDate, toDate, symbol, symbols, countries, includeDisabledInstruments } = filter;
  const matching = events.filter(
    (event) =>
      (!fromDate || event.date! >= fromDate) &&
      (!toDate || event.date! <= toDate) &&
      (!symbol || event.symbol === symbol) &&
      (!symbols?.length || symbols.includes(event.symbol)) &&
      (!countries?.length || countries.includes(event.country)) &&
      (event.instrumentEnabled !== false || includeDisabledInstruments === true),
  );
  return paged(type, matching, filter);
}
