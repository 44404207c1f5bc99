/** A copy of the map in which each item stands under its key: replaced where it was, or added at the end. */
export function withItems<Key, Item>(
  map: ReadonlyMap<Key, Item>,
  items: Iterable<Item>,
  keyOf: (item: Item) => Key | null,
): ReadonlyMap<Key, Item> {
  const copy = new Map(map);
  for (const item of items) {
    const key = keyOf(item);
    if (key !== null) copy.set(key, item);
  }
  return copy;
}

export function withoutKeys<Key, Item>(
  map: ReadonlyMap<Key, Item>,
  keys: Iterable<Key>,
): ReadonlyMap<Key, Item> {
  const copy = new Map(map);
  for (const key of keys) copy.delete(key);
  return copy;
}

export const haveSameKeys = <Key>(a: ReadonlyMap<Key, unknown>, b: ReadonlyMap<Key, unknown>): boolean =>
  a.size === b.size && [...a.keys()].every((key) => b.has(key));

/** What is new or another item in `now`. */
export const changedSince = <Key, Item>(
  before: ReadonlyMap<Key, Item>,
  now: ReadonlyMap<Key, Item>,
): ReadonlyMap<Key, Item> => new Map([...now].filter(([key, item]) => before.get(key) !== item));

/**
 * The answer to a request for a list. What was notified since the request, and so has changed from `before` to `now`,
 * is newer than the answer: it takes the place of what the answer has, or follows at its end.
 */
export function withNewer<Key, Item>(
  answer: readonly Item[],
  before: ReadonlyMap<Key, Item>,
  now: ReadonlyMap<Key, Item>,
  keyOf: (item: Item) => Key | null,
): readonly Item[] {
  const newer = changedSince(before, now).values();
  return [...withItems(new Map<Key, Item>(), [...answer, ...newer], keyOf).values()];
}
