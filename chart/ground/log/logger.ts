import { ConsoleLogger } from './console-logger';

export interface Logger {
  debug(text: string): void;
  /** Progress lines stay in place and cost nothing while `enabled` is false. */
  trace(text: string, enabled: boolean): void;
  info(text: string): void;
  error(text: string, exception?: unknown): void;
  exception(exception: unknown): void;
}

/** Discards everything: the engine is silent inside an app. */
export class BrowserDebugger implements Logger {
  debug(): void {}
  trace(): void {}
  info(): void {}
  error(): void {}
  exception(): void {}
}

let active: Logger | undefined;

/** The one logger of the engine. Ask for it at every line: start-up replaces it. */
export const Logger = {
  get(): Logger {
    if (!active) {
      active = new ConsoleLogger();
      catchWindowErrors();
    }
    return active;
  },

  setLogger(logger: Logger): void {
    Logger.get();
    active = logger;
  },
};

/** Where a failure ends that has no caller to go to. */
export function reportUncaught(exception: unknown): void {
  try {
    Logger.get().exception(exception);
  } catch {
    // a failing logger must not fail its caller
  }
}

/** `globalThis` is the hidden frame that the engine runs in, `window` the page around it. */
function catchWindowErrors(): void {
  const windows = new Set([globalThis, typeof window === 'undefined' ? globalThis : window]);
  for (const target of windows) {
    target.onerror ??= (event, file, line, column, error) => {
      const place = [file, line, column].filter((part) => part !== undefined).join(':');
      reportUncaught(error ?? new Error(`${String(event)} (${place})`));
      return false;
    };
  }
}
