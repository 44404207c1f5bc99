/** Counts who wants a thing that the server sends only while it is asked for. */
export class Holds {
  private readonly counts = new Map<string, number>();

  /** The held keys, in the order in which they were first taken. */
  get keys(): readonly string[] {
    return [...this.counts.keys()];
  }

  /** True when a key is new. */
  take(keys: Iterable<string>): boolean {
    const before = this.counts.size;
    for (const key of keys) this.counts.set(key, (this.counts.get(key) ?? 0) + 1);
    return this.counts.size > before;
  }

  /** True when a key is no longer held. Giving back what isn't held does nothing. */
  release(keys: Iterable<string>): boolean {
    const before = this.counts.size;
    for (const key of keys) {
      const count = this.counts.get(key) ?? 0;
      if (count > 1) this.counts.set(key, count - 1);
      else this.counts.delete(key);
    }
    return this.counts.size < before;
  }

  clear(): void {
    this.counts.clear();
  }
}
