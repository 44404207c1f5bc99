import type { IChart, IChartHistoryRequest, IChartIndicator, IChartTA } from '../../api';
import { NullPointerException, UnableToBuildProxyException } from '../../ground/errors/exceptions';
import { localization } from '../../ground/handlers/localization';
import { catalogue } from './catalogue';
import { toNativeError, toProxiedException } from './script-errors';
import { readSignature, type Kind, type Method } from './signatures';

type Dynamic = Record<string, ((...args: unknown[]) => unknown) | undefined>;

/** The page's hold on an object of the engine: its methods convert, call and convert back. */
interface Export {
  readonly object: unknown;
}

/** The engine's hold on an object of the page, with the methods of its interface. */
interface Import {
  readonly scriptObject: unknown;
}

/** What the engine hands out by itself; all else crosses as an argument or a result. */
interface Handles {
  IChart: IChart;
  IChartIndicator: IChartIndicator;
  IChartTA: IChartTA;
  IChartHistoryRequest: IChartHistoryRequest;
}

const exportClasses = new Map<string, new (object: unknown) => Export>();
const importClasses = new Map<string, new (scriptObject: unknown) => Import>();

/** Makes the classes of all interfaces, once. */
export function registerExports(): void {
  if (exportClasses.size > 0) return;
  for (const { name, out, both } of catalogue) {
    for (const [type, signature] of Object.entries({ ...out, ...both })) {
      const methods = readSignature(signature, interfaceKind);
      exportClasses.set(type, defineExport(`${name}.${type}`, methods));
      if (both?.[type] !== undefined) importClasses.set(type, defineImport(methods));
    }
  }
}

/** A new handle for the page on an object of the engine. */
export function toNative<Name extends keyof Handles>(type: Name, object: object): Handles[Name] {
  return wrap(type, object) as unknown as Handles[Name];
}

function wrap(type: string, object: unknown): Export {
  registerExports();
  const Wrapper = exportClasses.get(type);
  if (!Wrapper) throw new UnableToBuildProxyException(type);
  return new Wrapper(object);
}

function defineExport(type: string, methods: readonly Method[]) {
  class Wrapper implements Export {
    static readonly type = type;
    constructor(readonly object: unknown) {}
  }
  // the registry of locale handlers serves whoever asks
  const owner = type.endsWith('.ILocaleObserver') ? localization : undefined;
  const prototype = Wrapper.prototype as unknown as Dynamic;
  for (const method of methods) {
    prototype[method.name] = function (this: Export | undefined, ...args) {
      return callEngine(owner ?? this?.object, method, args);
    };
  }
  return Wrapper;
}

function callEngine(object: unknown, { name, params, result }: Method, args: readonly unknown[]): unknown {
  try {
    const converted = params.map((param, index) => param.toEngine(args[index]));
    const target = object as Dynamic | null | undefined;
    if (!target?.[name]) throw new NullPointerException();
    return result.toCaller(target[name](...converted));
  } catch (failure) {
    throw toNativeError(failure);
  }
}

function defineImport(methods: readonly Method[]) {
  class Proxy implements Import {
    constructor(readonly scriptObject: unknown) {}
  }
  const prototype = Proxy.prototype as unknown as Dynamic;
  for (const method of methods) {
    prototype[method.name] = function (this: Import, ...args) {
      return callScript(this.scriptObject, method, args);
    };
  }
  return Proxy;
}

function callScript(object: unknown, { name, params, result }: Method, args: readonly unknown[]): unknown {
  const converted = params.map((param, index) => param.toScript(args[index]));
  const target = object as Dynamic;
  let answer: unknown;
  try {
    if (typeof target[name] !== 'function') return result.missing;
    answer = target[name](...converted);
  } catch (thrown) {
    throw toProxiedException(thrown);
  }
  return result.toEngine(answer);
}

/** How objects of an interface cross. Looks its classes up when a value crosses, as interfaces name one another in circles. */
export function interfaceKind(type: string): Kind {
  const toCaller = (object: unknown) => (object ? wrap(type, object) : null);
  return {
    toEngine(value) {
      const Proxy = importClasses.get(type);
      if (!Proxy) throw new UnableToBuildProxyException(type);
      return value ? new Proxy(value) : null;
    },
    toScript(object) {
      const Proxy = importClasses.get(type);
      // the page gets its own object back
      return Proxy && object instanceof Proxy ? object.scriptObject : toCaller(object);
    },
    toCaller,
    missing: null,
  };
}
