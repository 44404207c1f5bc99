import { IllegalArgumentException } from '../../ground/errors/exceptions';

const limit = 2n ** 63n;

/** An id of an order or a deal: a whole number of 64 bits with an optional sign. */
export function parseDecimalId(text: unknown): bigint {
  if (text == null) throw new IllegalArgumentException('null');
  const digits = /^([+-]?)0*(\d{1,19})$/.exec(String(text));
  const id = digits && BigInt(digits[2]!) * (digits[1] === '-' ? -1n : 1n);
  if (id === null || id >= limit || id < -limit) throw notANumber(text);
  return id;
}

const decimal = /^\s*([+-]?(?:NaN|Infinity|(?:\d+\.?\d*|\.\d+)))((?:[eE][+-]?\d+)?)[dDfF]?\s*$/;

/** A price or a volume: a number, or its text in the form that the trading server writes. */
export function parseDecimalNumber(text: unknown): number {
  const parts = decimal.exec(String(text));
  if (!parts || text == null) throw notANumber(text);
  return Number(parts[1]! + parts[2]!);
}

function notANumber(text: unknown): IllegalArgumentException {
  return new IllegalArgumentException(`For input string: "${String(text)}"`);
}
