/*
 * Rates a trader for a period and turns the result into what the lists and cards show. The figures
 * are joined with the follower count, and the measures looked up by field name serve both
 * filtering and sorting. The item for the client is then made from the rated trader and the values
 * its list chose.
 */
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import {
  RatingChartPoint,
  RatingField,
  RatingItem,
  ValueUnit,
  type RatingHeader,
} from '@sdk/arrangement/copy-trade-sections';
import type { AccountBook } from '../accounts/account-book';
import type { World } from '../world';
import { faceOf } from './answers';
import { figuresOf, type Figures, type Period, type Point } from './figures';

/** A trader as he stands in a period. */
export interface Rated extends Figures {
  readonly book: AccountBook;
  readonly followers: number;
}

/**
 * The period ends at the market's time, so figures move with that clock.
 */
export function rated({ copyTrading, market }: World, book: AccountBook, period: Period): Rated {
  const followers = copyTrading.subscriptions.followersOf(book.id);
  return { book, followers, ...figuresOf(book, period, market.time) };
}

/**
 * Labels have no number to compare, so they cannot be filtered.
 */
const field = (name: string, localized: string, unit: ValueUnit, more: Partial<RatingField> = {}) =>
  fill(RatingField, {
    name,
    localized,
    unit,
    filterEnabled: unit !== ValueUnit.Label,
    precision: 0,
    inverse: false,
    ...more,
  });

export const ratingFields = [
  field('profit_percent', 'Profit % from', ValueUnit.Percent, {
    precision: 2,
    minValue: -100,
    maxValue: 10_000,
  }),
  field('dd_max', 'Drawdown % up to', ValueUnit.BoundedPercent, {
    precision: 2,
    inverse: true,
    minValue: 0,
    maxValue: 100,
  }),
  field('subscriber_count', 'Followers from', ValueUnit.Count, { minValue: 0, maxValue: 100_000 }),
  field('account_id', 'Account', ValueUnit.Label),
  field('strategy_name', 'Strategy', ValueUnit.Label),
];

/**
 * Each key must also be the name of a rating field, because `isWithin` looks that field up without
 * a check.
 */
const measures = new Map<string | null, (trader: Rated) => number>([
  ['profit_percent', ({ profit }) => profit],
  ['dd_max', ({ drawdown }) => drawdown],
  ['subscriber_count', ({ followers }) => followers],
]);

/** A bound is a least value, of an inverse field a greatest. */
export const isWithin = (trader: Rated, { filter }: RatingHeader) =>
  (filter ?? []).every(({ key, value }) => {
    const measured = measures.get(key)?.(trader);
    // A key without a measure, or a filter without a bound, excludes nobody.
    if (measured === undefined || !value) return true;
    const isInverse = ratingFields.find(({ name }) => name === key)!.inverse;
    // With a bound of 15, a drawdown of 12 passes and a profit of 12 does not.
    return isInverse ? measured <= value.value : measured >= value.value;
  });

/** A negative direction puts the greatest first. */
export function sorted(
  traders: readonly Rated[],
  key: string | null = 'profit_percent',
  direction = -1,
): Rated[] {
  const measure = measures.get(key) ?? (() => 0);
  // Equal traders stand by ascending id in either direction. With an unknown key all are equal, so
  // the id alone decides.
  return traders.toSorted((a, b) => (measure(a) - measure(b)) * direction || a.book.id - b.book.id);
}

export const hundredths = (value: number) => createFromNumber(value, 2);

/** One to three persons. */
export const levelOf = ({ followers }: Rated) =>
  createFromNumber(followers >= 10 ? 3 : followers >= 3 ? 2 : 1, 0);

export const chartOf = (curve: readonly Point[]) => curve.map((point) => fill(RatingChartPoint, point));

export type ItemValues = Pick<RatingItem, 'primaryValue' | 'secondaryValue'>;

/**
 * The chart covers the period that the trader was rated for, which the values need not share.
 */
export const itemOf = (world: World, address: string, trader: Rated, values: ItemValues) =>
  fill(RatingItem, {
    accountId: trader.book.id,
    strategy: world.copyTrading.strategyOf(trader.book.id).strategy,
    profitPercentChart: chartOf(trader.profitCurve),
    ...faceOf(world, address, trader.book),
    ...values,
  });
