/** Lets a test keep things waiting for as long as it needs, however slow the machine. */
export class Gate {
  private waiting: (() => void)[] | undefined;

  pass(action: () => void): void {
    if (this.waiting) this.waiting.push(action);
    else action();
  }

  hold(): void {
    this.waiting ??= [];
  }

  release(): void {
    const waiting = this.waiting ?? [];
    this.waiting = undefined;
    waiting.forEach((action) => action());
  }
}
