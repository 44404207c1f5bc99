import { decimalFormat } from '../../ground/format/numbers';

export const INT_MIN = -(2 ** 31);
export const INT_MAX = 2 ** 31 - 1;

const DECIMAL = /^(-?)(?:(∞)|([\d,]*\.?\d*)(E-?\d+)?)([%‰]?)$/;
const DIVISORS: Readonly<Record<string, number>> = { '': 1, '%': 100, '‰': 1000 };

/** Null for what is no whole number of 32 bits. */
export function readInteger(text: string): number | null {
  const value = /^[+-]?\d+$/.test(text) ? Number(text) : NaN;
  return value >= INT_MIN && value <= INT_MAX ? value : null;
}

/** Null for what is no number. Commas before the point group digits. */
export function readDecimal(text: string): number | null {
  const match = DECIMAL.exec(text);
  if (!match) return null;
  const [, sign, infinite, digits, exponent = '', unit] = match;
  const value = parseFloat(sign + (infinite ? 'Infinity' : digits.replaceAll(',', '') + exponent));
  return Number.isNaN(value) ? null : value / DIVISORS[unit];
}

/** Never with an exponent. */
export function decimalText(value: number, decimals: number): string {
  if (Math.abs(value) < 1e21 || !Number.isFinite(value)) return decimalFormat(value, decimals);
  return BigInt(value) + decimalFormat(0, decimals).slice(1);
}
