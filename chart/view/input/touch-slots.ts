/** Gives each finger a small number for as long as it is down; the platform's own numbers may be anything. */
export class TouchSlots {
  private readonly identifiers: (number | undefined)[] = [];

  slotOf(identifier: number): number {
    const known = this.identifiers.indexOf(identifier);
    if (known >= 0) return known;
    const free = this.identifiers.indexOf(undefined);
    const slot = free >= 0 ? free : this.identifiers.length;
    this.identifiers[slot] = identifier;
    return slot;
  }

  free(identifier: number): void {
    const slot = this.identifiers.indexOf(identifier);
    if (slot >= 0) this.identifiers[slot] = undefined;
  }
}
