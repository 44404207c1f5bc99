import { Logger } from '../../ground/log/logger';

/** Reports its end by calling `done`, at once or later. */
export type Task = (done: () => void) => void;

/** Runs tasks one at a time, in the order in which they came. */
export class SyncExecutor {
  private readonly queue: { readonly key: string | undefined; readonly task: Task }[] = [];
  private running = false;
  private currentKey: string | undefined;

  /** Of the tasks with one key only one waits or runs; further ones are dropped. */
  add(key: string | undefined, task: Task): void {
    const taken = key === this.currentKey || this.queue.some((entry) => entry.key === key);
    if (key !== undefined && taken) return;
    this.queue.push({ key, task });
    if (this.running) return;
    this.running = true;
    this.runQueue();
  }

  private runQueue(): void {
    for (let next = this.queue.shift(); next; next = this.queue.shift()) {
      this.currentKey = next.key;
      if (!this.run(next.task)) return;
      this.currentKey = undefined;
    }
    this.running = false;
  }

  /** Whether the task is done; if not, its end resumes the queue. */
  private run(task: Task): boolean {
    let done = false;
    let waiting = false;
    try {
      task(() => {
        if (done) return;
        done = true;
        if (!waiting) return;
        this.currentKey = undefined;
        this.runQueue();
      });
    } catch (failure) {
      Logger.get().exception(failure);
      done = true;
    }
    waiting = !done;
    return done;
  }
}
