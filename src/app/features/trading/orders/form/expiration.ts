import type { Dayjs } from '@core/text/dates';
import { OrderExpiration } from '../order-enums';

/** The moment of each kind, in milliseconds. The custom one is 0 until it is picked. */
export type ExpirationTimes = Readonly<Record<OrderExpiration, number>>;

const FRIDAY = 5;

/** In the order of their list. */
export const expirationChoices = [
  OrderExpiration.DAY,
  OrderExpiration.WEEK,
  OrderExpiration.MONTH,
  OrderExpiration.CUSTOM,
] as const;

/** The last milliseconds of the day, the working week and the month, on the device's clock. */
export const expirationTimes = (now: Dayjs): ExpirationTimes => ({
  [OrderExpiration.GTC]: 0,
  [OrderExpiration.DAY]: now.endOf('day').valueOf(),
  [OrderExpiration.WEEK]: now
    .add((FRIDAY - now.day() + 7) % 7, 'day')
    .endOf('day')
    .valueOf(),
  [OrderExpiration.MONTH]: now.endOf('month').valueOf(),
  [OrderExpiration.CUSTOM]: 0,
});

/** The kind that an order's `expirationTime` stands for. */
export function getExpiration(time: number | null, times: ExpirationTimes): OrderExpiration {
  if (!time) return OrderExpiration.GTC;
  return expirationChoices.find((kind) => times[kind] === time) ?? OrderExpiration.CUSTOM;
}
