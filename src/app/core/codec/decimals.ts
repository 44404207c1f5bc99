/** The most that `toFixed` writes. */
const MOST_DIGITS = 100;

/** A number that knows how many fraction digits it is written with; -1 means none are known. */
export class Decimal {
  readonly digits: number;

  constructor(
    readonly value: number,
    digits = -1,
  ) {
    this.digits = Math.min(digits, MOST_DIGITS);
  }

  get hasDigits(): boolean {
    return this.digits >= 0;
  }

  /** The difference in units of this number's last digit: put the one that has digits on the left. */
  compareWith(other: Decimal): number {
    const difference = this.value - other.value;
    // + 0 turns a negative zero into a plain one
    return Math.round(this.hasDigits ? difference * 10 ** this.digits : difference) + 0;
  }

  plus(other: Decimal): Decimal {
    return new Decimal(this.value + other.value, this.digits);
  }

  minus(other: Decimal): Decimal {
    return new Decimal(this.value - other.value, this.digits);
  }
}

/** With the digits of the more precise one: a figure of nothing may come as a plain 0. */
export const sumOf = (one: Decimal, other: Decimal): Decimal =>
  other.digits > one.digits ? other.plus(one) : one.plus(other);

export function create(text: string | null | undefined): Decimal | null {
  const value = text ? Number(text) : NaN;
  return Number.isNaN(value) ? null : new Decimal(value, findDigits(text!));
}

export const createFromNumber = (value: number, digits = -1) => new Decimal(value, digits);

export function findDigits(text: string): number {
  const point = text.lastIndexOf('.');
  return point < 0 ? 0 : text.length - point - 1;
}

/** As it travels: with its digits, or else with all that its value has, and never with an exponent. */
export function plainText({ value, digits }: Decimal): string {
  if (digits >= 0) return value.toFixed(digits);
  if (Number.isInteger(value)) return BigInt(value).toString();
  const [mantissa = '', exponent = '0'] = value.toExponential().split('e');
  return value.toFixed(Math.min(findDigits(mantissa) - Number(exponent), MOST_DIGITS));
}

export const ZERO_DECIMAL = new Decimal(0);
