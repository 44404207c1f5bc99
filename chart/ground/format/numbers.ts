import { EngineException } from '../errors/exceptions';
import { pushErrorStack } from '../log/error-stack';

/** A number with its count of fraction digits, -1 for none. */
export interface ValueWithDigits {
  readonly value: number;
  readonly digits: number;
}

/** Exactly so many fraction digits behind a point, no grouping. */
export function decimalFormat(value: number, digits: number): string {
  return value.toFixed(Math.max(digits, 0));
}

/** As `decimalFormat`, but a failure is told to the page even while the engine is silent. */
export function convertDoubleToString(value: number, digits: number): string {
  try {
    return decimalFormat(value, digits);
  } catch (cause) {
    const { message } = cause as Error;
    pushErrorStack('CRITICAL', `convertDoubleToString${message}`);
    throw new EngineException(`convertDoubleToString: ${message}`, { cause });
  }
}

export function valueText({ value, digits }: ValueWithDigits): string {
  return digits < 0 ? String(value) : decimalFormat(value, digits);
}

/** As many of eight fraction digits as it takes: "0.1", "1250". */
export function shortNumber(value: number): string {
  return value.toFixed(8).replace(/\.?0+$/, '');
}
