import { page } from '../../ground/page';
import { parseDecimalId } from './decimals';
import { UJSONArray, UJSONObject } from './json';
import { toNativeError, toProxiedException } from './script-errors';

/** How a value crosses between the engine and the page. */
export interface Kind {
  toEngine(value: unknown): unknown;
  /** An argument that the engine hands to a function of the page. */
  toScript(value: unknown): unknown;
  /** A result that the engine returns to the page. */
  toCaller(value: unknown): unknown;
  /** What the engine gets when the page has no such function. */
  readonly missing: unknown;
}

export interface Method {
  readonly name: string;
  readonly params: readonly Kind[];
  readonly result: Kind;
}

const unchanged = (value: unknown) => value;

function kind(toEngine: Kind['toEngine'], toScript: Kind['toScript'] = unchanged, missing: unknown = null) {
  return { toEngine, toScript, toCaller: toScript, missing };
}

const orNull = (convert: (value: never) => unknown) => (value: unknown) =>
  value ? convert(value as never) : null;

const scriptObjectOf = orNull((value: UJSONObject | UJSONArray) => value.scriptObject);

const kinds: Record<string, Kind> = {
  value: kind(unchanged),
  flag: kind(unchanged, unchanged, false),
  number: kind(unchanged, unchanged, 0),
  /** Elements, plain objects and arrays: the very object, or null. */
  object: kind(orNull(unchanged)),
  json: kind(
    orNull((value: object) => new UJSONObject(value)),
    scriptObjectOf,
  ),
  array: kind(
    orNull((value: unknown[]) => new UJSONArray(value)),
    scriptObjectOf,
  ),
  error: kind(orNull(toProxiedException), orNull(toNativeError)),
  id: kind(parseDecimalId, String),
  optionalId: kind((value) => (value == null ? 0n : parseDecimalId(value)), String),
  viewMode: kind((value) => ['GRANTEE', 'GRANTED'][value as number] ?? null),
  nothing: kind(
    () => undefined,
    () => undefined,
    undefined,
  ),
};

/** A list of the engine's objects, for the page. */
function listOf({ toCaller }: Kind): Kind {
  return kind(unchanged, (list) => page.Array.from(list as Iterable<unknown>, toCaller));
}

/**
 * Reads the methods of an interface: "getName() value; load(IChartHistoryRequest)". A word is one of the kinds
 * above or else the name of an interface, with "[]" behind it for a list.
 */
export function readSignature(signature: string, interfaceKind: (name: string) => Kind): Method[] {
  const kindOf = (word: string): Kind =>
    word.endsWith('[]') ? listOf(kindOf(word.slice(0, -2))) : (kinds[word] ?? interfaceKind(word));
  return [...signature.matchAll(/(\w+)\(([^)]*)\) *([\w[\]]*)/g)].map(
    ([, name = '', params = '', result]) => ({
      name,
      params: (params.match(/\w+/g) ?? []).map(kindOf),
      result: kindOf(result || 'nothing'),
    }),
  );
}
