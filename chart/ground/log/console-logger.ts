/*
 * Stamps each line with its level and the local time and hands it to a sink on the page. Plain
 * text also goes to the page's last lines through write, while exceptions use writeToConsole
 * alone. consoleSink puts its own sinks on the page only where none is defined, so a page's
 * functions win and later calls reuse what is there.
 */
import { page } from '../page';
import { pushLines, quietly, type Level } from './error-stack';
import type { Logger } from './logger';
import { describe, exceptionLines } from './stack-trace';

declare global {
  /** A page that defines these gets the engine's lines in place of its console. */
  var logNativeLog: ((text: string) => void) | undefined;
  var logNativeDebug: ((text: string) => void) | undefined;
}

/** Writes to the page's console and, but for exceptions, to the page's list of last lines. */
export class ConsoleLogger implements Logger {
  debug(text: string): void {
    write('DEBUG', text);
  }

  trace(text: string, enabled: boolean): void {
    if (enabled) this.debug(text);
  }

  info(text: string): void {
    write('INFO', text);
  }

  error(text: string, ...exception: [unknown?]): void {
    // The length tells a missing exception from one that is undefined: with an explicit undefined
    // it is 1, and the exception's lines are still written.
    if (exception.length === 0) write('ERROR', text);
    else writeToConsole('ERROR', [text, ...exceptionLines(exception[0])]);
  }

  exception(exception: unknown): void {
    writeToConsole('ERROR', [describe(exception), ...exceptionLines(exception)]);
  }
}

function write(level: Level, text: string): void {
  writeToConsole(level, [text]);
  pushLines(level, [text]);
}

function writeToConsole(level: Level, lines: readonly string[]): void {
  const sink = consoleSink(level);
  if (!sink) return;
  const time = localTime(new Date());
  // Each line has its own guard, so a sink that throws on one doesn't stop the next.
  for (const line of lines) quietly(() => sink(`[${level}-${time}] ${line}`));
}

function consoleSink(level: Level): ((text: string) => void) | undefined {
  const { console } = page as { console?: Partial<Console> };
  // Without console.log every level goes to the debug sink; without console.debug, DEBUG goes to
  // the log sink.
  if (console?.debug && (level === 'DEBUG' || !console.log)) {
    return (page.logNativeDebug ??= (text) => quietly(() => page.console.debug(text)));
  }
  if (console?.log) return (page.logNativeLog ??= (text) => quietly(() => page.console.log(text)));
  return undefined;
}

/** 2025.03.03/12:05:09.0370: the fraction has four digits. */
function localTime(time: Date): string {
  const two = (field: number) => String(field).padStart(2, '0');
  const day = [time.getFullYear(), two(time.getMonth() + 1), two(time.getDate())].join('.');
  const clock = [time.getHours(), time.getMinutes(), time.getSeconds()].map(two).join(':');
  return `${day}/${clock}.${String(time.getMilliseconds()).padStart(3, '0')}0`;
}
