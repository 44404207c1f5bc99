/** Counts who wants a thing that the server sends only while it is asked for. Things with one key are the same. */
export class Holds<Item> {
  private readonly held = new Map<string, { item: Item; count: number }>();

  constructor(private readonly keyOf: (item: Item) => string) {}

  /** What is held, in the order in which it was first taken. */
  get items(): readonly Item[] {
    return [...this.held.values()].map(({ item }) => item);
  }

  /** True when something is new. */
  take(items: Iterable<Item>): boolean {
    const before = this.held.size;
    for (const item of items) {
      const key = this.keyOf(item);
      this.held.set(key, { item, count: (this.held.get(key)?.count ?? 0) + 1 });
    }
    return this.held.size > before;
  }

  /** True when something is no longer held. Giving back what isn't held does nothing. */
  release(items: Iterable<Item>): boolean {
    const before = this.held.size;
    for (const item of items) {
      const key = this.keyOf(item);
      const held = this.held.get(key);
      if (held && held.count > 1) this.held.set(key, { item, count: held.count - 1 });
      else this.held.delete(key);
    }
    return this.held.size < before;
  }

  clear(): void {
    this.held.clear();
  }
}
