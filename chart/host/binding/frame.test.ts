/*
 * Drives the binding from both sides without a real engine. Page objects are wrapped for the
 * engine and handed out again, so one call on the result passes through both conversions, inwards
 * and back outwards. Stand-alone handles on small engine objects then show how failures are
 * translated for the page. The interfaces under test come from the catalogue, so a new `both`
 * entry is covered without a change here.
 */
import {
  IllegalArgumentException,
  NullPointerException,
  UmbrellaException,
} from '../../ground/errors/exceptions';
import { catalogue } from './catalogue';
import { interfaceKind, registerExports, toNative } from './frame';
import { UJSONObject } from './json';

type Script = Record<string, (...args: unknown[]) => unknown>;

// Needed up front: taking a page object in looks up its proxy class without registering first, and
// would throw UnableToBuildProxyException.
registerExports();

/** An object of the page, taken into the engine and handed out again. */
function thereAndBack(type: string, script: object): Script {
  const kind = interfaceKind(type);
  return kind.toCaller(kind.toEngine(script)) as Script;
}

/**
 * The generated methods are assigned to the prototype and so are enumerable, while a class's
 * `constructor` is not; the keys are exactly the names in the signature.
 */
const methodsOf = (handle: object) => Object.keys(Object.getPrototypeOf(handle) as object);
const failure = { errorType: 'Refused', errorMessage: 'not now', stackTraceLines: ['at host'] };

describe('objects of the page', () => {
  // Types listed only under `out` are left out, as they have no proxy class to come in through.
  const types = catalogue.flatMap(({ both }) => Object.keys(both ?? {}));

  it.each(types)('%s come in, and out again', (type) => {
    // An empty object is enough to learn the method names, since the handle takes them from the
    // signature and not from the page object.
    const script = Object.fromEntries(
      methodsOf(thereAndBack(type, {})).map((name) => [name, vi.fn((..._args: object[]) => undefined)]),
    );
    const kind = interfaceKind(type);
    const inside = kind.toEngine(script);
    expect(kind.toScript(inside)).toBe(script);
    // Handles are not cached: each crossing makes a new one, so the page cannot compare them by
    // identity.
    expect(kind.toCaller(inside)).not.toBe(kind.toCaller(inside));

    const handle = thereAndBack(type, script);
    for (const [name, method] of Object.entries(script)) {
      // one argument fits all kinds; only an error arrives as a new one
      handle[name]!(failure, failure, failure, 'left over');
      // The page's function must run once, with the page's own object as `this` rather than the
      // proxy or the handle.
      expect(method.mock.contexts).toEqual([script]);
      // No signature under `both` has more than three parameters, so the fourth argument must
      // never arrive; if it did, it would fail the identity check as a text.
      for (const arg of method.mock.calls[0]!) {
        // Spreading keeps the three assigned fields and drops `message`, which is not enumerable.
        if (arg instanceof Error) expect({ ...arg }).toEqual(failure);
        else expect(arg).toBe(failure);
      }

      method.mockImplementation(() => {
        throw failure;
      });
      // The thrown object becomes a ProxiedException inside and a new script error on the way out,
      // with its three fields intact.
      expect(() => handle[name]!()).toThrow(expect.objectContaining(failure) as Error);

      // A property that is not a function counts as a missing method.
      (script as Record<string, unknown>)[name] = 'no function';
      expect([undefined, null, false, 0]).toContain(handle[name]!());
    }
  });

  // The answer follows the kind of the result: false for a flag, 0 for a number, null for a value
  // or an interface, and undefined where the signature names no result.
  it.each<[string, string, unknown]>([
    ['IWidgetContainer', 'isMaximizable', false],
    ['IMainContentContainer', 'getMaxScrollPosition', 0],
    ['IDialogTabContainer', 'addScrollHandler', null],
    ['IPropertyStorage', 'keys', null],
    ['IDialogTabView', 'tabTag', null],
    ['IMainContentContainer', 'setInfinite', undefined],
  ])('%s without %s answer %s', (type, method, missing) => {
    expect(thereAndBack(type, {})[method]!()).toBe(missing);
  });

  it('hand back registrations and menus as handles that lead to them', () => {
    const removeHandler = vi.fn();
    const show = vi.fn();
    const handler = { onAttach: vi.fn() };
    const addAttachHandler = vi.fn(() => ({ removeHandler }));
    const container = thereAndBack('IWidgetContainer', {
      addAttachHandler,
      getContextMenu: () => ({ show }),
    });

    // The handler went in as a proxy and is unwrapped again before it reaches the page's function,
    // while the returned registration comes out as a handle whose call leads back to the page.
    (container['addAttachHandler']!(handler) as Script)['removeHandler']!();
    expect(addAttachHandler).toHaveBeenCalledWith(handler);
    expect(removeHandler).toHaveBeenCalledOnce();

    const callback = {};
    (container['getContextMenu']!() as Script)['show']!(1, 2, callback);
    expect(show).toHaveBeenCalledWith(1, 2, callback);
  });
});

describe('handles on objects of the engine', () => {
  const engine = (build: () => void) => toNative('IChart', { build });

  // Nested UmbrellaExceptions are opened along their first cause, here two levels down to 'a'. An
  // empty one has no cause to open and is reported under its own name.
  it.each<[string, unknown, object]>([
    [
      'a missing object of the engine',
      new NullPointerException(),
      { errorType: 'NullPointerException', errorMessage: '', message: 'NullPointerException: ' },
    ],
    [
      'several failures by the first',
      new UmbrellaException([new UmbrellaException([new IllegalArgumentException('a')])]),
      { errorType: 'IllegalArgumentException', errorMessage: 'a' },
    ],
    ['none of several failures', new UmbrellaException([]), { errorType: 'UmbrellaException' }],
    [
      'a fault of the script environment',
      new TypeError('x is not a function'),
      { errorType: 'TypeError', errorMessage: 'x is not a function' },
    ],
    ['a thrown text', ' oops ', { errorType: 'String', errorMessage: 'oops' }],
    ['a thrown null', null, { errorType: 'null' }],
  ])('tell of %s', (_, thrown, told) => {
    const chart = engine(() => {
      throw thrown;
    });
    expect(() => chart.build()).toThrow(
      expect.objectContaining({ ...told, stackTraceLines: expect.any(Array) as string[] }) as Error,
    );
  });

  it('fail with a script error when taken off the handle', () => {
    // Taken off the handle, `build` runs with `this` undefined, so there is no target to call.
    const { build } = engine(() => undefined);
    expect(build).toThrow('NullPointerException: ');
  });

  it('tell nothing of what a callback threw without the three fields', () => {
    const request = interfaceKind('IChartHistoryLoader').toEngine({
      load() {
        throw new Error('lost');
      },
    }) as Script;
    const chart = engine(() => request['load']!(null));
    // Only the three fields are read from what the page threw, so the text 'lost' does not reach
    // the catcher, and the two nulls end up in the message as words.
    const blank = { message: 'null: null', errorType: null, errorMessage: null, stackTraceLines: [] };
    expect(() => chart.build()).toThrow(expect.objectContaining(blank) as Error);
  });

  it('convert ids before anything else fails', () => {
    // This object has no methods, so if the method were looked up before the arguments were
    // converted, '12a' would give a NullPointerException as well.
    const search = interfaceKind('IInstrumentSearchExtension').toCaller({}) as Script;
    expect(() => search['previewInstrumentById']!('12a')).toThrow('For input string: "12a"');
    expect(() => search['previewInstrumentById']!(null)).toThrow('NullPointerException');
  });
});

it('keeps the locale registry behind every observer', () => {
  // The empty object would fail any other interface's call; here it is passed over in favour of
  // the shared locale registry.
  const observer = interfaceKind('ILocaleObserver').toCaller({}) as Script;
  const registration = observer['addLocaleChangeHandler']!(null) as Script;
  registration['removeHandler']!();
  // Removing a second time must do nothing rather than throw.
  expect(registration['removeHandler']!()).toBeUndefined();
});

it('reads falsy properties of a page object as null', () => {
  const object = new UJSONObject({ zero: 0, none: null, one: 1 });
  expect(['zero', 'none', 'one', 'gone'].map((key) => object.get(key))).toEqual([null, null, 1, null]);
  // 0 does count as present here, although `get` returns null for it, so the two methods disagree
  // on falsy values.
  expect(['zero', 'none', 'gone'].map((key) => object.hasNonNull(key))).toEqual([true, false, false]);
  expect(object.has('none')).toBe(true);
});
