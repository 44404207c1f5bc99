/*
 * Checks how `tradingHoursTable` turns a flat list of openings and closings into a week by the
 * server's clock and by the device's. `hours` builds the reply from short texts such as '4 09:00',
 * and `ahead` stands in for the device's clock by a fixed shift. The first tests keep both clocks
 * equal to look at the rows alone; the later ones shift them.
 */
import { fill } from '@core/codec/record';
import type { Dayjs } from '@core/text/dates';
import { TradingHours, TradingHoursRecord } from '@sdk/aggregator/quotes';
import { tradingHoursTable } from './trading-hours';

/** Of January 2027, whose 4th is a Monday. */
const hours = (startingFrom: string, ...periods: readonly [from: string, to: string][]) =>
  fill(TradingHours, {
    startingFrom: time(startingFrom),
    records: periods.flat().map((text) => fill(TradingHoursRecord, { timestamp: time(text) })),
  });
/**
 * A text without a clock means midnight. The day is padded because `day` gives '4 09:00', which
 * must become 2027-01-04T09:00Z; the Z keeps the device's zone out of it.
 */
const time = (text: string) => {
  const [day = '', clock = '00:00'] = text.split(' ');
  return Date.parse(`2027-01-${day.padStart(2, '0')}T${clock}Z`);
};
const ahead = (minutes: number) => (serverTime: Dayjs) => serverTime.add(minutes, 'minute');
const day = (date: number): [string, string] => [`${date} 09:00`, `${date} 17:30`];

// A dash after a weekday marks a row without times. In the first case Friday the 8th is followed
// by Monday the 11th, so Saturday and Sunday are put in between, and the list stops there because
// Monday would come again.
it.each([
  ['a week that goes on', '4', [4, 5, 6, 7, 8, 11].map(day), 'Mo Tu We Th Fr Sa- Su-'],
  ['a reply that ends before the weekend', '4', [4, 5, 6, 7, 8].map(day), 'Mo Tu We Th Fr'],
  ['a start on a day off', '9', [11, 12, 13, 14, 15].map(day), 'Sa- Su- Mo Tu We Th Fr'],
  ['a start in mid-week', '6', [6, 7, 8, 11, 12, 13].map(day), 'We Th Fr Sa- Su- Mo Tu'],
  ['a single day a week', '5', [5, 11].map(day), 'Tu We- Th- Fr- Sa- Su- Mo'],
  ['a break at noon', '4', [day(4), day(4), day(5)], 'Mo Mo Tu'],
  ['no trading', '4', [], ''],
  ['an opening without a closing', '4', [day(4), ['5 09:00'] as never], 'Mo'],
])('lists %s', (_, start, periods, days) => {
  const { days: named, serverTime, localTime } = tradingHoursTable(hours(start, ...periods), ahead(0));
  const mark = ({ fromTimeText }: { fromTimeText?: string }) => (fromTimeText ? '' : '-');
  expect(named.map(({ weekDayText }, i) => weekDayText + mark(serverTime[i]!)).join(' ')).toBe(days);
  // With a shift of 0 both clocks must give the same rows.
  expect(localTime).toEqual(serverTime);
});

it("moves a period to the device's time, with its day", () => {
  // The start is shifted too, to 01:00 on the 4th. The opening at 00:30 on the 5th is less than a
  // whole day later, so no idle Monday is put before it.
  const table = tradingHoursTable(hours('4', ['4 23:30', '4 23:59']), ahead(60));
  expect(table.serverTime[0]).toMatchObject({ weekDayText: 'Mo', dateText: '04/01', fromTimeText: '23:30' });
  expect(table.localTime[0]).toMatchObject({
    weekDayText: 'Tu',
    dateText: '05/01',
    fromTimeText: '00:30',
    toTimeText: '00:59',
  });
});

it('closes a day by the clock that it is read from', () => {
  // from midnight to midnight of the server, on whose Saturday and Sunday nothing is traded
  const periods = [4, 5, 6, 7, 8, 11].map((date): [string, string] => [`${date} 00:00`, `${date} 23:59`]);
  // Two hours back, Monday's midnight opening falls on Sunday at 22:00. The idle days thus become
  // Friday and Saturday, and the opening of the 11th, again a Sunday, ends the week.
  const { localTime } = tradingHoursTable(hours('4', ...periods), ahead(-120));
  expect(localTime.map((one) => `${one.weekDayText} ${one.fromTimeText ?? '-'}`)).toEqual([
    'Su 22:00',
    'Mo 22:00',
    'Tu 22:00',
    'We 22:00',
    'Th 22:00',
    'Fr -',
    'Sa -',
  ]);
});

it("takes the device's clock as it is on each day", () => {
  // Imitates a clock change between the two days: 09:00 goes back 120 minutes to 07:00 on the 4th,
  // but 60 minutes to 08:00 on the 5th.
  const isSummer = (time: Dayjs) => time.isAfter('2027-01-05');
  const { localTime } = tradingHoursTable(hours('4', day(4), day(5)), (time) =>
    ahead(isSummer(time) ? -60 : -120)(time),
  );
  expect(localTime.map(({ fromTimeText }) => fromTimeText)).toEqual(['07:00', '08:00']);
});
