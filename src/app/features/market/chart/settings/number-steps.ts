import { tickSizeDigits } from '@sdk/instruments/tick-size';

export interface NumberRules {
  readonly inputType: 'integer' | 'decimal';
  readonly step: number;
  readonly min?: number | undefined;
  readonly max?: number | undefined;
}

/** A decimal number has as many decimals as its step. */
const atPrecision = (value: number, { inputType, step }: NumberRules) =>
  inputType === 'integer' ? Math.round(value) : Number(value.toFixed(tickSizeDigits(step)));

/** The value itself where a whole step would lead over the maximum. */
export function stepUp(value: number, rules: NumberRules): number {
  const next = value + rules.step;
  return next > (rules.max ?? Infinity) ? value : atPrecision(next, rules);
}

/** The last step may be a shorter one, to the minimum. */
export function stepDown(value: number, rules: NumberRules): number {
  const { min = -Infinity } = rules;
  const next = atPrecision(value - rules.step, rules);
  return next < min ? Math.min(value, min) : next;
}

/** What a typed text stands for: the nearest number that the rules allow, the least one for no number at all. */
export function readNumber(text: string, rules: NumberRules): number {
  const { min, max = Infinity } = rules;
  const number = text.trim() ? Number(text.replace(',', '.')) : NaN;
  if (!Number.isFinite(number)) return min ?? 0;
  return Math.min(Math.max(atPrecision(number, rules), min ?? -Infinity), max);
}
