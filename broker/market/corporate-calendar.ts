/*
 * Derives the dividends, splits and earnings of stocks for last year, this year and the next from
 * hashes and seeded draws on their symbols, with dividend amounts based on the price walk.
 * corporateCalendar goes through the stocks, lets one builder per kind turn a listing into a
 * record, and sorts the lists by date at the end. Readers that take the next few events rely on
 * that order.
 */
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { Dividend, Earning, EarningEventStatus, EarningEventType, Split } from '@sdk/events/corporate-events';
import { InstrumentCategory } from '@sdk/instruments/instrument';
import { instanceId } from '../ids';
import type { Listing } from './listing';
import { hash, seeded } from './random';
import { DAY } from './schedule';

export interface Calendar {
  dividends: readonly Dividend[];
  splits: readonly Split[];
  earnings: readonly Earning[];
}

const quarters = [
  EarningEventType.FirstQuarter,
  EarningEventType.SecondQuarter,
  EarningEventType.ThirdQuarter,
  EarningEventType.FourthQuarter,
];

/** What the companies of these instruments do within a year before and after this day, by date. */
export function corporateCalendar(listings: readonly Listing[], now: number): Calendar {
  const calendar = { dividends: [] as Dividend[], splits: [] as Split[], earnings: [] as Earning[] };
  const year = new Date(now).getUTCFullYear();
  for (const listing of listings) {
    if (listing.category !== InstrumentCategory.CATEGORY_STOCK) continue;
    // Quarters are counted through, so the loop crosses year ends by itself: in 2026 it runs from
    // 8100, the first quarter of 2025, to 8111, the last of 2027.
    for (let at = (year - 1) * 4; at < (year + 2) * 4; at++) {
      const [inYear, quarter] = [Math.floor(at / 4), at % 4];
      // Date.UTC carries extra days into later months: a remainder of 45 in the second quarter
      // means 46 April, thus 16 May. Stopping at 80 keeps the earnings, nine days later, in the
      // same quarter.
      const day = Date.UTC(inYear, quarter * 3, 1 + (hash(listing.symbol) % 80));
      if (pays(listing)) calendar.dividends.push(dividendOf(listing, day));
      calendar.earnings.push(earningOf(listing, day + 9 * DAY, now, quarters[quarter]!, inYear));
    }
    if (hasAll(listing) || hash(listing.symbol) % 12 === 0) calendar.splits.push(splitOf(listing, year));
  }
  const byDate = (a: { date: number | null }, b: { date: number | null }) => a.date! - b.date!;
  calendar.dividends.sort(byDate);
  calendar.splits.sort(byDate);
  calendar.earnings.sort(byDate);
  return calendar;
}

/** The instrument that the app opens with has events of every kind. */
const hasAll = ({ symbol }: Listing) => symbol === 'TSLA.nq';
const pays = (listing: Listing) => hasAll(listing) || hash(listing.symbol) % 3 > 0;

const common = (listing: Listing, kind: string, date: number) => ({
  id: instanceId(kind, listing.symbol, date),
  date,
  symbol: listing.symbol,
  description: listing.description,
  country: listing.country ?? null,
  feedId: listing.feedIds[0] ?? null,
  datasourceId: 2,
  instrumentEnabled: listing.oddity !== 'not tradable',
});

function dividendOf(listing: Listing, date: number): Dividend {
  const price = listing.walk.day(listing.schedule.indexOf(date / DAY)).close * listing.tickSize;
  // The date is not part of the seed, so a stock pays the same share of its price each time: a
  // draw of 0.5 gives 0.006, or 1.20 at a price of 200.
  const share = 0.002 + 0.008 * seeded('dividend', listing.symbol)();
  return fill(Dividend, {
    ...common(listing, 'dividend', date),
    amount: createFromNumber(Math.max(0.01, price * share), 2),
    currency: listing.profitCurrency,
    type: 'Cash',
    isProcessed: false,
    processingAllowed: true,
    region: listing.country ?? null,
  });
}

function splitOf(listing: Listing, year: number): Split {
  const random = seeded('split', listing.symbol);
  // Draws are taken in the order year, month, ratio, and one more in between would change the
  // splits. In 2026 three draws of 0.5 give 15 July 2026 and 1 to 4.
  const date = hasAll(listing)
    ? Date.UTC(year - 1, 11, 15)
    : Date.UTC(year - 1 + Math.floor(random() * 3), Math.floor(random() * 12), 15);
  return fill(Split, {
    ...common(listing, 'split', date),
    ratioFrom: 1,
    ratioTo: 2 + Math.floor(random() * 4),
  });
}

function earningOf(listing: Listing, date: number, now: number, eventType: EarningEventType, year: number) {
  return fill(Earning, {
    ...common(listing, 'earning', date),
    eventTime: hash(listing.symbol) % 2 ? 'Before Open' : 'After Close',
    eventStatus: date < now + 30 * DAY ? EarningEventStatus.Confirmed : EarningEventStatus.Estimated,
    eventType,
    eventFiscalYear: year,
    dateOfUpdateInProvider: Math.min(now, date) - 3 * DAY,
  });
}
