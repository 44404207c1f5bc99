/*
 * Checks how filter, sorting and clock become a request, and how rows and chips are written.
 * Moments are built with a fixed offset of three hours, so the zone of the machine running the
 * tests does not shift them. Requests carry the local clock figures as though they were UTC, which
 * is why the expected dates use `Date.UTC` with the same figures.
 */
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { dayjs } from '@core/text/dates';
import { Dividend, Split } from '@sdk/events/corporate-events';
import {
  CorporateEventFilterKind,
  CorporateEventPeriod,
  type CorpEventsFilterEntry,
  dividendRow,
  eventsRequest,
  rangeOf,
  rangeText,
  type ReadyPeriod,
  SortDirection,
  splitRow,
} from './model';

/** As a phone three hours ahead of UTC has it. */
const day = (text: string) => dayjs(text).utcOffset(180, true);
const now = day('2026-03-05T15:00');
const paging = { skip: 0, take: 30 };
const list = { filter: undefined, sort: SortDirection.ASC, fieldSort: 2 };

describe('a page of events', () => {
  it('begins today, whose date is the same for the server', () => {
    // Local midnight is 21:00 UTC on 4 March; the request adds the 180 minutes and gets 5 March,
    // 00:00 UTC. Month 2 is March, as `Date.UTC` counts from 0. Without a date chip there is no
    // `toDate`.
    expect(eventsRequest(list, paging, now)).toEqual({
      ...paging,
      sortBy: 2,
      fromDate: Date.UTC(2026, 2, 5),
    });
  });

  // The last column is the first moment after the period, one millisecond past the `toDate`
  // expected below.
  it.each([
    [CorporateEventPeriod.TODAY, Date.UTC(2027, 0, 3), Date.UTC(2027, 0, 4)],
    // a Sunday ends its week
    [CorporateEventPeriod.WEEK, Date.UTC(2026, 11, 28), Date.UTC(2027, 0, 4)],
    [CorporateEventPeriod.MONTH, Date.UTC(2027, 0, 1), Date.UTC(2027, 1, 1)],
  ])('shows the period %s of the day on which it is asked for', (type, from, end) => {
    // The chip's range is made in March 2026, the request in January 2027. The expected dates come
    // out only if the request works out the range again.
    const range = rangeOf(type as ReadyPeriod, now);
    const chip = { id: 'd', text: '', type: CorporateEventFilterKind.DATE as const, dates: { type, range } };
    const request = eventsRequest(
      { ...list, filter: new Map([['d', chip]]) },
      paging,
      day('2027-01-03T15:00'),
    );
    expect([request.fromDate, request.toDate]).toEqual([from, end - 1]);
  });

  it('follows the filter and the order', () => {
    const chips: CorpEventsFilterEntry[] = [
      {
        id: 'd',
        text: '',
        type: CorporateEventFilterKind.DATE,
        dates: {
          type: CorporateEventPeriod.OTHER,
          range: { from: day('2026-03-01'), to: day('2026-03-10T23:59') },
        },
      },
      { id: 'i', text: '', type: CorporateEventFilterKind.INSTRUMENT, symbol: 'TSLA.nq', feedId: 1 },
      { id: 'gb', text: '', type: CorporateEventFilterKind.COUNTRY, code: 'gb', searchCode: 'UK' },
      { id: 'x', text: '', type: CorporateEventFilterKind.DISABLED, disabled: false },
    ];
    const filter = new Map(chips.map((chip) => [chip.id, chip]));
    // Picked dates keep their own end of 23:59, descending order turns field 2 into -2, and
    // Britain goes out as `UK`, not `gb`. The `false` of the last chip must be sent too, though it
    // is falsy.
    expect(eventsRequest({ ...list, filter, sort: SortDirection.DESC }, paging, now)).toEqual({
      ...paging,
      sortBy: -2,
      fromDate: Date.UTC(2026, 2, 1),
      toDate: Date.UTC(2026, 2, 10, 23, 59),
      symbols: ['TSLA.nq'],
      countries: ['UK'],
      includeDisabledInstruments: false,
    });
  });
});

it('writes what an event is worth', () => {
  const flags = { USA: { code: 'us' } };
  const dividend = fill(Dividend, { amount: createFromNumber(0.25, 2), currency: 'USD', country: 'USA' });
  expect(dividendRow(dividend, flags)).toMatchObject({ value: '0.25 USD', flag: 'us' });
  expect(splitRow(fill(Split, { ratioFrom: 3, ratioTo: 1 }), flags).value).toBe('3:1');
  // A ratio with a zero has no text, rather than `3:0`.
  expect(splitRow(fill(Split, { ratioFrom: 3, ratioTo: 0 }), flags).value).toBeUndefined();
});

it('writes the dates of a chip, also without an end', () => {
  const words = { from: 'from', to: 'to' };
  expect(rangeText({ from: day('2026-03-01'), to: day('2026-03-10') }, words)).toBe(
    'from 01.03.2026 to 10.03.2026',
  );
  // The space at the end belongs to the expected text.
  expect(rangeText({ from: day('2026-03-01') }, words)).toBe('from 01.03.2026 ');
});
