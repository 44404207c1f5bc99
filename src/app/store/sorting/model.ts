/** What can be sorted by: how each field, named by its number, is read from an item. */
export type SortFields<Item> = Readonly<Record<number, (item: Item) => string | number>>;

/**
 * Compares by the field whose number the sort value is, descending when it is negative. To any other value all
 * items are equal, and a sorting leaves them as they stand.
 */
export function signedComparator<Item>(fields: SortFields<Item>) {
  return (sortValue: number) => {
    const read = fields[Math.abs(sortValue)];
    const sign = Math.sign(sortValue);
    return (a: Item, b: Item): number => (read ? sign * compare(read(a), read(b)) : 0);
  };
}

const compare = (a: string | number, b: string | number) =>
  typeof a === 'number' && typeof b === 'number' ? a - b : String(a).localeCompare(String(b));
