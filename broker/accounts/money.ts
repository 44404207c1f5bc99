import { createFromNumber, type Decimal } from '@core/codec/decimals';

/** To so many digits, a half upwards, as the app rounds too. */
const rounded = (value: number, digits: number) => Math.round(value * 10 ** digits) / 10 ** digits;

/** Money of every account has two digits. */
const MONEY_DIGITS = 2;
export const cents = (value: number) => rounded(value, MONEY_DIGITS);
export const money = (value: number): Decimal => createFromNumber(value, MONEY_DIGITS);
/** A profit of nothing comes as "0". */
export const profitMoney = (value: number): Decimal => (value ? money(value) : createFromNumber(0, 0));
