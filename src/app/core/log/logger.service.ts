import { Injectable, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { logsDebug, logsError, logsInfo, logsWarn } from '../state/actions';
import { WindowRef } from '../window-ref';

/** Writes a line to the console and keeps it for the log viewer. No call ever throws. */
export interface Logger {
  info(content: unknown): void;
  warn(content: unknown): void;
  error(content: unknown): void;
  debug(content: unknown): void;
}

@Injectable({ providedIn: 'root' })
export class LoggerService implements Logger {
  private readonly store = inject(Store);
  // an old web view may have no console
  private readonly console: Partial<Console> = inject(WindowRef).NativeWindow.console ?? {};

  info(content: unknown): void {
    this.console.log?.(`INFO: ${textOf(content)}`);
    this.store.dispatch(logsInfo({ content }));
  }

  warn(content: unknown): void {
    this.console.log?.(`WARNING: ${textOf(content)}`);
    this.store.dispatch(logsWarn({ content }));
  }

  error(content: unknown): void {
    this.console.error?.(`ERROR ${textOf(content)}`);
    this.store.dispatch(logsError({ content }));
  }

  debug(content: unknown): void {
    this.console.debug?.(content);
    this.store.dispatch(logsDebug({ content }));
  }
}

/** The text form of any value, also of one that has none (an object without prototype). */
export function textOf(content: unknown): string {
  try {
    return String(content);
  } catch {
    return `[${typeof content}]`;
  }
}
