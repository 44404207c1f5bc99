/*
 * Keeps the chosen chips of a filter in a map by id, changes it by upserts and deletions, and
 * picks out those of one type.
 */
import { withItems, withoutKeys } from './maps';

interface Chip {
  readonly id: string;
}

/** The chips of a filter by id, in the order in which they were first chosen. */
export type FilterChips<Entry extends Chip> = ReadonlyMap<string, Entry>;

/**
 * An upsert needs whole entries, a deletion nothing but their ids.
 */
export type FilterChange<Entry extends Chip> =
  { action: 'upsert'; filters: readonly Entry[] } | { action: 'delete'; filters: readonly Chip[] };

export function changedChips<Entry extends Chip>(
  chips: FilterChips<Entry> = new Map(),
  change: FilterChange<Entry>,
): FilterChips<Entry> {
  if (change.action === 'upsert') return withItems(chips, change.filters, ({ id }) => id);
  return withoutKeys(
    chips,
    change.filters.map(({ id }) => id),
  );
}

/**
 * The type guard narrows the result to the entries of that type; without chips the list is empty.
 */
export const chipsOfType = <Entry extends Chip & { readonly type: string }, Type extends Entry['type']>(
  chips: FilterChips<Entry> | undefined,
  type: Type,
) =>
  [...(chips?.values() ?? [])].filter((chip): chip is Extract<Entry, { type: Type }> => chip.type === type);
