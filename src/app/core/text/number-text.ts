import { Decimal, create } from '../codec/decimals';

export const GROUP_SEPARATOR = '\u00a0';

/** The same in every language: a point before the fraction, a no-break space between groups of three digits. */
function numberText(value: number, leastDigits: number, mostDigits: number): string {
  if (!Number.isFinite(value)) return '-';

  const { digits, wholeDigits } = round(Math.abs(value), mostDigits);
  const whole = digits.slice(0, wholeDigits).replace(/\B(?=(\d{3})+$)/g, GROUP_SEPARATOR);
  const fraction = digits.slice(wholeDigits).replace(/0+$/, '').padEnd(leastDigits, '0');
  const sign = value < 0 && /[1-9]/.test(digits) ? '-' : '';
  return sign + whole + (fraction && '.' + fraction);
}

/** Rounds half up in the shortest decimal form, so that 1.005 with two digits is 1.01. */
function round(value: number, mostDigits: number): { digits: string; wholeDigits: number } {
  const [mantissa = '', exponent] = value.toExponential().split('e');
  const significant = mantissa.replace('.', '');
  const point = Number(exponent) + 1;
  const digits = point > 0 ? significant.padEnd(point, '0') : '0'.repeat(1 - point) + significant;
  const wholeDigits = Math.max(point, 1);

  const kept = wholeDigits + mostDigits;
  if (digits.length <= kept) return { digits, wholeDigits };
  if (digits.charAt(kept) < '5') return { digits: digits.slice(0, kept), wholeDigits };
  const up = String(BigInt(digits.slice(0, kept)) + 1n).padStart(kept, '0');
  return { digits: up, wholeDigits: wholeDigits + up.length - kept };
}

type Figure = number | Decimal | string | null | undefined;

/**
 * Writes a price, an amount or a count; nothing for no value. A Decimal and a text keep their own count of
 * fraction digits, a plain number has up to eight. `leastDigits` and `mostDigits` say otherwise, for all but a
 * Decimal.
 */
export function decimalText(value: Figure, leastDigits?: number, mostDigits?: number): string {
  if (value == null || value === '') return '';
  if (value instanceof Decimal) {
    return value.hasDigits
      ? numberText(value.value, value.digits, value.digits)
      : numberText(value.value, 0, 8);
  }
  const decimal = typeof value === 'number' ? new Decimal(value) : create(value);
  if (!decimal) return '-';
  if (leastDigits === undefined) return decimalText(decimal);
  return numberText(decimal.value, leastDigits, Math.max(leastDigits, mostDigits ?? 0));
}

/**
 * Puts a plus before a gain, and sets a sign apart from its number unless `tight`, by a blank at which no line ends.
 * Zero has no sign.
 */
export function signedText(text: string, tight = false): string {
  const gap = tight ? '' : GROUP_SEPARATOR;
  if (!text) return text;
  if (text.startsWith('-')) return '-' + gap + text.slice(1);
  return parseFloat(text) === 0 ? text : '+' + gap + text;
}
