import { Decimal } from '@core/codec/decimals';
import { roundToDigits } from '@store/positions/model';

/** What the client typed, as a number: blanks between groups are left out, a comma and a point are the same. */
export function parseLocaleNumber<Value>(value: Value): Value extends string ? number : Value;
export function parseLocaleNumber(value: unknown): unknown {
  if (typeof value !== 'string') return value;
  const [number] = /^[+-]?(\d+\.?\d*|\.\d+)/.exec(value.replace(/[ \u00a0]/g, '').replace(/,/g, '.')) ?? [];
  return number === undefined ? NaN : Number(number);
}

/** For an input: with exactly that many decimals and without groups. A Decimal has its own. */
export function formatToDigits(value: Decimal | number | null, digits?: number): string {
  const decimals = value instanceof Decimal ? Math.max(value.digits, 0) : digits;
  if (decimals === undefined) throw new Error('digits should be set as a parameter');
  const number = value instanceof Decimal ? value.value : (value ?? 0);
  return roundToDigits(number, decimals).toFixed(decimals);
}

export const formatPips = (pips: number) => formatToDigits(pips, 0);

/** The first "," or "." is the point and later ones go; a fraction longer than `digits` is cut, not rounded. */
export function normalizeTyped(text: string, digits?: number): string {
  const [whole = '', ...rest] = text.split(/[.,]/);
  return rest.length ? `${whole}.${rest.join('').slice(0, digits)}` : whole;
}
