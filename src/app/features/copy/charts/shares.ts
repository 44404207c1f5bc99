import type { KeyValue } from '@sdk/arrangement/copy-trade-sections';

const COLORS = ['#3764EC', '#B87DF3', '#C92FA2', '#F37D7D', '#ECBF37', '#B7F37D'];
export const OTHER_COLOR = '#A4AAB3';

/** The largest shares each have a colour. The others are one: what the largest leave of 100. */
export function sharesOf(entries: readonly KeyValue[]) {
  const sorted = entries
    .map(({ key, value }) => ({ text: key, value: value?.value }))
    .sort((a, b) => (b.value ?? 0) - (a.value ?? 0));
  const leading = sorted.slice(0, COLORS.length).map((share, rank) => ({ ...share, color: COLORS[rank] }));
  const rest = sorted.slice(COLORS.length);
  const sum = leading.reduce((total, { value }) => total + (value ?? 0), 0);
  return { leading, rest, other: rest.length ? Math.max(0, 100 - sum) : 0 };
}
