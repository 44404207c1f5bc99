import { Logger } from '../../ground/log/logger';

export interface Dictionary {
  getText(key: string): string;
}

/** What a widget has from the dialog that it stands in. */
export interface Scope {
  /** Aborted when the dialog leaves the page: that ends every timer, and every listener on the page. */
  readonly signal: AbortSignal;
  /** Removed at the same moment. */
  readonly registrations: CompositeHandlerRegistration;
  readonly dictionary: Dictionary;
}

export function onEnd(signal: AbortSignal, action: () => void): void {
  signal.addEventListener('abort', action);
}

/** Runs its action once for the last `schedule`, and never after the signal. */
export class Timer {
  private id: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly signal: AbortSignal,
    private readonly action: () => void,
  ) {
    onEnd(signal, () => this.cancel());
  }

  schedule(delay = 0): void {
    this.cancel();
    if (!this.signal.aborted) this.id = setTimeout(() => this.flush(), delay);
  }

  /** What is scheduled happens now. */
  flush(): void {
    if (this.id === undefined) return;
    this.cancel();
    this.action();
  }

  cancel(): void {
    clearTimeout(this.id);
    this.id = undefined;
  }
}

type Registration = { removeHandler(): void } | (() => void);

/** Registrations that are removed as one. */
export class CompositeHandlerRegistration {
  private registrations: Registration[] | null = [];

  add(registration: Registration): void {
    if (this.registrations) this.registrations.push(registration);
    else setTimeout(() => remove(registration));
  }

  removeHandler(): void {
    const { registrations } = this;
    this.registrations = null;
    registrations?.forEach(remove);
  }
}

function remove(registration: Registration): void {
  try {
    if (typeof registration === 'function') registration();
    else registration.removeHandler();
  } catch (failure) {
    Logger.get().error('Error during removing handler registration', failure);
  }
}
