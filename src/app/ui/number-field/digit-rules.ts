/** What may stand in a number field. Separators are "," and "."; the field keeps the configured one. */
export interface DigitRules {
  decimal: boolean;
  decimalSeparator: string;
  wholeDigitsLimit: number | undefined;
  /** The most digits after the separator. */
  decimalStep: number | undefined;
  allowNegatives: boolean;
  negativeSign: string;
  min: number;
  max: number;
  digitOnlyPattern: string | undefined;
}

export interface FieldText {
  value: string;
  /** The selection. */
  start: number;
  end: number;
}

/** What soft keyboards call a key that they don't name. */
const UNNAMED_KEY = 'Unidentified';

const isSeparator = (text: string) => text === ',' || text === '.';

/** As the field keeps it. */
export const withOwnSeparator = (text: string, { decimalSeparator }: DigitRules) =>
  text.replace(/[.,]/g, decimalSeparator);

const count = (text: string, character: string) => text.split(character).length - 1;
const separators = (text: string) => count(text, ',') + count(text, '.');
const withInserted = ({ value, start, end }: FieldText, text: string) =>
  value.slice(0, start) + text + value.slice(end);

/** Whether typed text may go in, as soft keyboards deliver it. */
export function acceptsInput(text: string, field: FieldText, rules: DigitRules): boolean {
  if (rules.allowNegatives && text === rules.negativeSign) return acceptsSign(field, rules);
  if (isSeparator(text)) {
    const forecast = withInserted(field, text);
    return (
      rules.decimal && separators(forecast) === 1 && /\d/.test(forecast.charAt(forecast.indexOf(text) - 1))
    );
  }
  // a dictated number comes whole
  if (!(rules.decimal ? /^\d+([.,]\d+)?$/ : /^\d+$/).test(text)) return false;

  const forecast = withInserted(field, withOwnSeparator(text, rules));
  return (
    !(rules.decimal && separators(forecast) > 1) &&
    !hasLateSign(forecast, rules) &&
    !hasLongFraction(forecast, rules) &&
    !hasLongWholePart(forecast, rules) &&
    matchesPattern(forecast, rules)
  );
}

/**
 * Whether a key that would type something may do so. Each key by itself has to keep the limits: where 5 is the least, 15
 * can't be typed digit by digit, and that is meant.
 */
export function acceptsKey(key: string, field: FieldText, rules: DigitRules): boolean {
  if (rules.decimal && (isSeparator(key) || key === UNNAMED_KEY)) {
    const forecast = withOwnSeparator(withInserted(field, rules.decimalSeparator), rules);
    return (
      separators(forecast) === 1 && forecast !== rules.decimalSeparator && !hasLongFraction(forecast, rules)
    );
  }
  if (rules.allowNegatives && key === rules.negativeSign) return acceptsSign(field, rules);
  if (!/^\d$/.test(key)) return false;

  const forecast = withInserted(field, key);
  const number = Number(forecast.replace(rules.decimalSeparator, '.'));
  return (
    matchesPattern(forecast, rules) &&
    !(number > rules.max) &&
    !(number < rules.min) &&
    !hasLongWholePart(forecast, rules)
  );
}

/** Removing the separator must not join the fraction to a whole part that is then too long. */
export function acceptsDeletion(
  key: 'Backspace' | 'Delete',
  { value, start, end }: FieldText,
  rules: DigitRules,
): boolean {
  const from = start === end && key === 'Backspace' ? Math.max(start - 1, 0) : start;
  const to = start === end && key === 'Delete' ? end + 1 : end;
  const forecast = value.slice(0, from) + value.slice(to);
  const joined = value.includes(rules.decimalSeparator) && !forecast.includes(rules.decimalSeparator);
  return !(rules.decimal && joined && hasLongWholePart(forecast, rules));
}

/** What of a pasted or dropped text goes into the field. */
export function cleanText(text: string, field: FieldText, rules: DigitRules, maxLength: number): string {
  const { decimalSeparator: separator, negativeSign: sign } = rules;
  const kept = field.value.slice(0, field.start) + field.value.slice(field.end);
  const uniform = withOwnSeparator(rules.decimal ? withoutGroups(text) : text, rules);

  const isDecimal = rules.decimal && count(uniform, separator) <= (kept.includes(separator) ? 0 : 1);
  const digits = [...uniform]
    .filter((character) => /\d/.test(character) || (isDecimal && character === separator))
    .join('');
  const signed = rules.allowNegatives && uniform.startsWith(sign) && !kept.includes(sign);
  const clean = signed ? sign + digits : digits;

  const room = maxLength > 0 ? Math.max(maxLength - field.value.length + (signed ? 1 : 0), 0) : Infinity;
  const fitting = clean.slice(0, room);
  const fits = !hasLongFraction(fitting, rules) && !hasLateSign(withInserted(field, fitting), rules);
  return fits ? fitting : '';
}

/** "1,234.50" is not 123450: before a separator of the other kind they only set groups apart. */
function withoutGroups(text: string): string {
  const fraction = text.search(/[.,][^.,]*$/);
  return fraction < 0 ? text : text.replaceAll(text[fraction] === ',' ? '.' : ',', '');
}

const acceptsSign = (field: FieldText, rules: DigitRules) =>
  !hasLateSign(withInserted(field, rules.negativeSign), rules);

/** A sign stands first or nowhere. */
const hasLateSign = (text: string, { allowNegatives, negativeSign }: DigitRules) =>
  allowNegatives && text.lastIndexOf(negativeSign) > 0;

function hasLongFraction(text: string, { decimal, decimalSeparator, decimalStep }: DigitRules): boolean {
  const at = text.indexOf(decimalSeparator);
  return decimal && decimalStep !== undefined && at >= 0 && text.length - at - 1 > decimalStep;
}

function hasLongWholePart(text: string, { decimalSeparator, wholeDigitsLimit }: DigitRules): boolean {
  const at = text.indexOf(decimalSeparator);
  return wholeDigitsLimit !== undefined && (at > 0 ? at : text.length) > wholeDigitsLimit;
}

function matchesPattern(text: string, { digitOnlyPattern }: DigitRules): boolean {
  return !digitOnlyPattern || new RegExp(digitOnlyPattern).test(text);
}
