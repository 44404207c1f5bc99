const formats = new Map<number, (value: number) => string>();

/** Writes numbers with exactly so many fraction digits, in groups of three: "1,234.50". */
export function priceFormat(digits: number): (value: number) => string {
  let format = formats.get(digits);
  if (!format) {
    const numbers = new Intl.NumberFormat('en-US', {
      minimumFractionDigits: digits,
      maximumFractionDigits: digits,
    });
    const smallest = 0.5 / 10 ** digits;
    format = (value) => numbers.format(Math.abs(value) < smallest ? 0 : value);
    formats.set(digits, format);
  }
  return format;
}
