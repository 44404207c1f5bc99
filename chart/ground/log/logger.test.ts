// @vitest-environment jsdom
import { toNativeError, toProxiedException } from '../../host/binding/script-errors';
import { WrongResponseException } from '../errors/error-codes';
import { IllegalArgumentException, ProxiedException, UmbrellaException } from '../errors/exceptions';
import { ConsoleLogger } from './console-logger';
import { BrowserDebugger, Logger, reportUncaught } from './logger';
import { causeChain, stackTrace, describe as textOf } from './stack-trace';

describe('the console logger', () => {
  const logger = new ConsoleLogger();
  const lines: string[] = [];

  beforeEach(() => {
    // Months count from 0, so 2 is March. The clock stands still, so Date.now() in an expectation
    // equals the stamp that pushLines wrote.
    vi.useFakeTimers({ now: new Date(2025, 2, 3, 12, 5, 9, 37) });
    lines.length = 0;
    globalThis.globalErrorStackVar = [];
    // consoleSink keeps a sink that is already defined, so these two catch the lines, and the
    // prefix below tells which one was taken.
    globalThis.logNativeLog = (line) => lines.push(line);
    globalThis.logNativeDebug = (line) => lines.push(`debug ${line}`);
  });

  afterEach(() => {
    vi.useRealTimers();
    // Undefined lets the next logger put its own sinks here again.
    globalThis.globalErrorStackVar = globalThis.logNativeLog = globalThis.logNativeDebug = undefined;
  });

  it('writes to the console and to the page’s list of last lines', () => {
    logger.info('Charts loaded');
    logger.trace('1', false);
    logger.trace('2', true);
    expect(lines).toEqual([
      '[INFO-2025.03.03/12:05:09.0370] Charts loaded',
      'debug [DEBUG-2025.03.03/12:05:09.0370] 2',
    ]);
    expect(globalThis.globalErrorStackVar).toEqual([
      `[INFO-${Date.now()}] Charts loaded`,
      `[DEBUG-${Date.now()}] 2`,
    ]);
    // With the two lines from above that makes 62, of which the oldest 12 are shifted out.
    for (let i = 0; i < 60; i++) logger.info(String(i));
    expect(globalThis.globalErrorStackVar).toHaveLength(50);
  });

  it('fails on nothing that the page does to its lines', () => {
    // A frozen array still passes Array.isArray, so the push is tried and throws inside quietly.
    globalThis.globalErrorStackVar = Object.freeze([]) as unknown as string[];
    globalThis.logNativeLog = () => {
      throw new Error('full');
    };
    expect(() => logger.info('Charts loaded')).not.toThrow();
  });

  it.each<[string, unknown]>([
    ['lines that are no list', { stackTraceLines: 7 }],
    ['no prototype', Object.create(null)],
    ['a stack of null', Object.assign(new Error('m'), { stack: null })],
  ])('and the converters take a thrown object with %s', (_name, thrown) => {
    // Each value goes in both raw and converted. String() throws on the object without a
    // prototype, where textOf falls back to Object.prototype.toString.
    for (const failure of [thrown, toProxiedException(thrown)]) {
      logger.exception(failure);
      expect(toNativeError(failure)).toBeInstanceOf(Error);
    }
  });

  it('writes exceptions line by line, and to the console only', () => {
    logger.error('lost', new ProxiedException('Refused', 'not now', ['at host']));
    // The pattern strips level and time. A ProxiedException gives just its own stack lines, so
    // neither its type nor its message shows up.
    expect(lines.map((line) => line.replace(/.*\] /, ''))).toEqual(['lost', 'at host']);
    expect(globalThis.globalErrorStackVar).toEqual([]);
  });
});

describe('a chain of failures', () => {
  // stackTrace puts a tab before frames, so what is left is one header for each failure.
  const heads = (failure: unknown) => stackTrace(failure).filter((line) => !line.startsWith('\t'));

  it('begins with the innermost', () => {
    const c = new TypeError('c');
    const b = new IllegalArgumentException('b', { cause: c });
    const a = new WrongResponseException(404, 'file');
    // causeChain follows cause from a to b to c and puts each in front of the last, which gives c,
    // b, a. A TypeError is no EngineException, so the walk ends there.
    a.cause = b;
    expect(heads(a)).toEqual([
      'TypeError: c',
      'IllegalArgumentException: b',
      'WrongResponseException: Wrong response: Custom error code [file]',
    ]);
  });

  it('has the first of several in place of all', () => {
    const one = new UmbrellaException([new TypeError('x'), new TypeError('y')]);
    expect(heads(one)).toEqual(['TypeError: x']);
    // The outer one's first cause is itself an UmbrellaException, so its chain is taken first and
    // the outer one adds a header of its own behind it.
    expect(heads(new UmbrellaException([one]))).toEqual(['TypeError: x', 'UmbrellaException: ']);
    expect(textOf(new UmbrellaException([]))).toBe('UmbrellaException: ');
  });

  it('does not repeat the header that a script’s stack begins with', () => {
    const failure = Object.assign(new Error('m'), { stack: 'Error: m\n    at f (a.js:1)' });
    expect(causeChain(failure)[0]?.frames).toEqual(['at f (a.js:1) []']);
    // Without a stack the placeholder differs from the header and stays; as the first line it gets
    // no script address in brackets, unlike the frame above.
    expect(causeChain({ name: 'Error', message: 'm' })[0]?.frames).toEqual(['<unknown>']);
  });
});

it('hears of what nobody caught, and survives a failing logger', () => {
  const exception = vi.fn(() => {
    throw new Error('full');
  });
  // setLogger must come before the call of onerror: it runs Logger.get(), which installs the
  // window handlers when there is no logger yet.
  Logger.setLogger(Object.assign(new BrowserDebugger(), { exception }));
  const failure = new Error('lost');
  window.onerror!('lost', 'a.js', 1, 2, failure);
  expect(exception).toHaveBeenCalledWith(failure);
  expect(() => reportUncaught(failure)).not.toThrow();
});
