import { createFromNumber, type Decimal } from '@core/codec/decimals';

/** To so many digits, a half upwards, as the app rounds too. */
const rounded = (value: number, digits: number) => Math.round(value * 10 ** digits) / 10 ** digits;

/** Money of every account has two digits. */
const MONEY_DIGITS = 2;
export const cents = (value: number) => rounded(value, MONEY_DIGITS);
/** Nothing is written as "0", without digits. */
export const money = (value: number): Decimal => createFromNumber(value, value ? MONEY_DIGITS : 0);
