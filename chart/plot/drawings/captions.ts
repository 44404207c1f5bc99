import { addMonths, addYears } from '../../ground/format/dates';

// What the tools write.

/** Zeros in the shape of the price, such as "0000.00": the room for it does not change with its figures. */
export function pricePattern(price: number, digits: number): string {
  const whole = '0'.repeat(price > 1 ? Math.ceil(Math.log10(price)) : 1);
  return digits > 0 ? `${whole}.${'0'.repeat(digits)}` : whole;
}

/** With as many digits as the pattern has, or more. */
export function formatLike(pattern: string, value: number): string {
  const text = Math.abs(value).toFixed(pattern.split('.')[1]?.length ?? 0);
  return (value < 0 && Number(text) ? '-' : '') + text.padStart(pattern.length, '0');
}

/** How far `to` lies from `from`, without a sign: "10.00%". Nothing is a share of 0. */
export function percentChange(from: number, to: number): string | null {
  return from ? `${(Math.abs((to - from) / from) * 100).toFixed(2)}%` : null;
}

const [MINUTE, HOUR, DAY] = [60_000, 3_600_000, 86_400_000];

/** A span of milliseconds that ends `now`, in the calendar's units. */
export function formatDuration(span: number, now: number, textOf: (key: string) => string): string {
  const end = now - (now % 1000);
  let reached = end - span;
  const take = (add: (time: number, count: number) => number) => {
    let count = 0;
    while (add(reached, count + 1) <= end) count++;
    reached = add(reached, count);
    return count;
  };
  const [years, month] = [take(addYears), take(addMonths)];
  const rest = end - reached;
  const large = { years, month, days: Math.trunc(rest / DAY), hours: Math.trunc((rest % DAY) / HOUR) };
  const text = Object.entries(large)
    .map(([unit, count]) => (count ? `${count} ${textOf(`ta_date_range_${unit}`)} ` : ''))
    .join('');
  const minutes = Math.trunc((rest % HOUR) / MINUTE);
  return minutes || !text ? `${text}${minutes} ${textOf('ta_date_range_minutes')}` : text;
}

/** Breaks at line feeds, and at blanks where a line would be too wide. A blank line takes no room. */
export function wrapText(text: string, fits: (line: string) => boolean): string[] {
  const lines: string[] = [];
  for (let rest of text.split('\n')) {
    while (rest) {
      const end = fits(rest) ? rest.length : breakIn(rest, fits);
      lines.push(rest.slice(0, end));
      rest = rest.slice(end + 1);
    }
  }
  return lines;
}

/** The last blank up to which the line fits; a word that is too wide by itself stays whole. */
function breakIn(line: string, fits: (line: string) => boolean): number {
  let last: number | undefined;
  for (const { index } of line.matchAll(/[ \t]/g)) {
    if (!fits(line.slice(0, index))) return last ?? index;
    last = index;
  }
  return last ?? line.length;
}
