import { withLatinDigits } from '@core/text/latin-digits';
import { decimalText } from '@core/text/number-text';

const MOST_DIGITS = 10;

/** What is taken for a number while it is typed, and what may be sent. */
export const depositRule = { typed: /^[\d\s]*$/, whole: /^[\d\s]*$/, min: 10, max: 10_000 };
export const withdrawRule = {
  typed: /^[\d\s]*(\.\d{0,2})?$/,
  whole: /^[\d\s]+(\.\d{1,2})?$/,
  min: 30,
  max: Infinity,
};
export type AmountRule = typeof depositRule;

/** As the server takes it. */
export const plainAmount = (text: string) => text.replace(/\s/g, '');

export function isAllowed(text: string, { whole, min, max }: AmountRule): boolean {
  const amount = parseFloat(plainAmount(text));
  return whole.test(text) && amount >= min && amount <= max;
}

/**
 * What a keystroke makes of the field; nothing when it is refused. The fraction is shown as it was typed, or the
 * next digit after "100.0" would make a thousand of it.
 */
export function typeAmount(
  keyed: string,
  { typed }: AmountRule,
): { value: string; shown: string } | undefined {
  const text = withLatinDigits(keyed);
  // the keypads of many phones have a comma alone
  const withPoint = text.replace(',', '.');
  const raw = typed.test(withPoint) ? withPoint : text;
  const compact = plainAmount(raw);
  const [whole = ''] = compact.split('.');
  if (whole.length > MOST_DIGITS) return undefined;
  const amount = parseFloat(compact);
  if (!typed.test(raw) || Number.isNaN(amount)) return { value: raw, shown: raw };
  return { value: decimalText(amount), shown: decimalText(Number(whole)) + compact.slice(whole.length) };
}

/** The place in the regrouped text that has as many characters behind it as the caret had, blanks aside. */
export function caretIn(shown: string, raw: string, caret: number): number {
  const behind = plainAmount(raw.slice(caret)).length;
  let place = 0;
  while (plainAmount(shown.slice(place)).length > behind) place++;
  return place;
}
