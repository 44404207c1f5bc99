/*
 * Tests that each log call reaches both the console, as text with its level, and the store, as the
 * untouched value. The store is real; the console is handed in by each test.
 */
import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngrx/store';
import { logsReducer } from '../state/reducers';
import { selectLogs } from '../state/selectors';
import { WindowRef } from '../window-ref';
import { LoggerService } from './logger.service';

describe('LoggerService', () => {
  function logger(console: Partial<Console> | undefined) {
    TestBed.configureTestingModule({
      providers: [
        provideStore({ logs: logsReducer(9, () => 0) }),
        { provide: WindowRef, useValue: { NativeWindow: { console } } },
      ],
    });
    return TestBed.inject(LoggerService);
  }
  // Reads the kept entries from the store, newest first.
  const kept = () => TestBed.inject(Store).selectSignal(selectLogs)()!;

  it('writes the level before the console text only', () => {
    const lines: unknown[][] = [];
    const log = logger({
      log: (line) => lines.push(['log', line]),
      error: (line) => lines.push(['error', line]),
      debug: (line) => lines.push(['debug', line]),
    });
    log.info('abc');
    log.warn('abc');
    log.error('abc');
    log.debug('abc');
    // info and warn share console.log, so only the prefix tells them apart. debug passes its
    // content on without one.
    expect(lines).toEqual([
      ['log', 'INFO: abc'],
      ['log', 'WARNING: abc'],
      ['error', 'ERROR abc'],
      ['debug', 'abc'],
    ]);
    expect(kept().map(({ content, level }) => [content, level])).toEqual([
      ['abc', 'debug'],
      ['abc', 'error'],
      ['abc', 'warn'],
      ['abc', 'info'],
    ]);
  });

  it('takes any value, with or without a console', () => {
    // A symbol throws in a template string unless String converts it first, and an object without
    // prototype throws even in String.
    const values = [Symbol('s'), Object.create(null), null, new Error('e')];
    const log = logger(undefined);
    for (const value of values) log.error(value);
    expect(kept().map(({ content }) => content)).toEqual([...values].reverse());
    // TestBed can't be configured again once something was injected, so the second logger needs a
    // reset.
    TestBed.resetTestingModule();
    const loud = logger({ error: () => undefined });
    for (const value of values) expect(() => loud.error(value)).not.toThrow();
  });
});
