/*
 * Turns the chips of the rating's filter into what the server is asked for and into a search
 * through what it answers. Enabled date and number chips go into the request's header, and chips
 * that aren't enabled become search words for the returned sections. The same list of chips has to
 * be given to both steps, or the result would match neither choice.
 */
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import type { FusePipe } from '@core/text/fuse.pipe';
import {
  CopyTradeSection,
  CopyTradeSectionType,
  KeyValue,
  type RatingField,
  RatingHeader,
  RatingSection,
} from '@sdk/arrangement/copy-trade-sections';
import { type FilterConfig, FilterValueType, type RatingFilterEntry } from './model';

/**
 * `digits` is the number of decimals, so whole numbers need none.
 */
const keyValue = (key: string, value: number, digits = 0) =>
  fill(KeyValue, { key, value: createFromNumber(value, digits) });

/** What the server is asked for: period, bounds and the order by profit. */
export function ratingHeader(entries: readonly RatingFilterEntry[], sort: 1 | -1): RatingHeader {
  const sent = (type: FilterValueType) => entries.filter((entry) => entry.enabled && entry.type === type);
  // With several periods the last one counts; with none the header has no period at all.
  const period = sent(FilterValueType.DATE).at(-1)?.value;
  // A value that isn't a number is sent as 0, since `Number` gives NaN for it; "12.5" with
  // precision 1 goes out as 12.5.
  const filter = sent(FilterValueType.NUMERIC).map(({ id, value, precision }) =>
    keyValue(id, Number(value) || 0, precision),
  );
  return fill(RatingHeader, {
    ...(period && { period }),
    ...(filter.length > 0 && { filter }),
    sort: [keyValue('profit_percent', sort)],
  });
}

/** The entries that the server doesn't get are words to look for in its answer. */
export function buildPostFiltering(
  sections: readonly CopyTradeSection[],
  entries: readonly RatingFilterEntry[],
  fuse: FusePipe,
): readonly CopyTradeSection[] {
  const words = entries.flatMap(({ enabled, value }) => (enabled ? [] : [value])).join(' ');
  if (!words) return sections;
  return sections.flatMap(({ type, rating, order }) => {
    // While words are searched for, sections of other types are left out; without words they all
    // pass through untouched.
    if (type !== CopyTradeSectionType.Rating || !rating) return [];
    const items = [...fuse.transform(rating.items ?? [], words, { keys: ['accountId', 'strategy'] })];
    // The matches go into a new section built from a copy of the fields, so the server's answer
    // keeps its full list.
    const found = Object.assign(new RatingSection({ ...rating.backingObject }), { items });
    return items.length ? [fill(CopyTradeSection, { type, order, rating: found })] : [];
  });
}

export const chipText = (field: RatingField, value: string | number) => `${field.localized} ${value}`;

/** The entries whose text comes from the server's lists, in the language of these. */
export const relabelled = (entries: readonly RatingFilterEntry[], { periods, fields }: FilterConfig) =>
  entries.flatMap((entry) => {
    const field = entry.type === FilterValueType.NUMERIC ? fields.get(entry.id) : undefined;
    const period = entry.type === FilterValueType.DATE ? periods.get(entry.value) : undefined;
    // A number chip on a field shown as "Profit" with the value 10 reads "Profit 10". An entry
    // unknown to the lists gets no text and is left out of the result.
    const text = field ? chipText(field, entry.value) : period?.filterName;
    return text ? [{ ...entry, text }] : [];
  });
