const formats = new Map<number, (value: number) => string>();

/** Writes numbers with exactly so many fraction digits, in groups of three: "1,234.50". There is no negative zero. */
export function priceFormat(digits: number): (value: number) => string {
  let format = formats.get(digits);
  if (!format) {
    const smallest = 0.5 / 10 ** digits;
    format = (value) => {
      const text = (Math.abs(value) < smallest ? 0 : value).toFixed(digits);
      return Math.abs(value) < 999 ? text : text.replace(/\d+/, inGroups);
    };
    formats.set(digits, format);
  }
  return format;
}

const inGroups = (whole: string) => whole.replace(/\B(?=(\d{3})+$)/g, ',');
