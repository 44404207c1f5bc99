import { page } from '../page';

declare global {
  /** The page's own list of the last lines, if it wants one. */
  var globalErrorStackVar: string[] | undefined;
}

export const levels = ['DEBUG', 'INFO', 'WARN', 'ERROR', 'CRITICAL'] as const;
export type Level = (typeof levels)[number];

const capacity = 50;

/** Adds lines to the page's list. A page without one keeps nothing. */
export function pushLines(level: Level, lines: readonly string[]): void {
  const stack = page.globalErrorStackVar;
  if (!Array.isArray(stack)) return;
  quietly(() => {
    for (const line of lines) {
      if (stack.length >= capacity) stack.shift();
      stack.push(`[${level}-${Date.now()}] ${line}`);
    }
  });
}

/** Goes past the logger, so it tells of a failure even while the engine is silent. */
export function pushErrorStack(level: Level, text: string): void {
  const stack = page.globalErrorStackVar;
  if (!Array.isArray(stack)) return;
  quietly(() => page.console.log(stack.length));
  pushLines(level, [text]);
}

/** For whatever writes to something of the page's. */
export function quietly(write: () => void): void {
  try {
    write();
  } catch {
    // no log line is worth a failure
  }
}
