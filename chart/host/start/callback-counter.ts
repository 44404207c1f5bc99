/** Waits for a set of asynchronous steps and then calls back, once. */
export class CallbackCounter {
  private started = 0;
  private finished = 0;
  private sealed = false;

  constructor(private onAllFinished: (() => void) | null) {}

  /** A callback that counts as one step: the step is finished when the callback has returned. */
  wrap<Args extends unknown[]>(callback: (...args: Args) => void): (...args: Args) => void {
    this.started++;
    return (...args) => {
      callback(...args);
      this.finished++;
      this.check();
    };
  }

  /** No further steps will come. */
  seal(): void {
    this.sealed = true;
    this.check();
  }

  private check(): void {
    if (!this.sealed || this.finished < this.started) return;
    const call = this.onAllFinished;
    this.onAllFinished = null;
    call?.();
  }
}
