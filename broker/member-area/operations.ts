import type { Person } from '../users/people';

type Body = Readonly<Record<string, unknown>>;

/** A request to the personal area, as an operation sees it. */
export interface Call {
  /** The parts of the path that have a name. */
  readonly path: Readonly<Record<string, string>>;
  readonly query: URLSearchParams;
  readonly body: Body;
}

export interface SignedCall extends Call {
  readonly person: Person;
}

/** One row of a table: method and path, and who may call. */
export interface Operation {
  readonly method: string;
  readonly pattern: readonly string[];
  /** Without a bearer the caller is nobody. */
  readonly isOpen: boolean;
  run(call: SignedCall): object | undefined;
}

type Result = object | undefined;

/** An operation that asks for a bearer: "POST /v1/wallet/{account}/deposit". */
export const signed = (route: string, run: (call: SignedCall) => Result): Operation => ({
  ...parsed(route),
  isOpen: false,
  run,
});

export const open = (route: string, run: (call: Call) => Result): Operation => ({
  ...parsed(route),
  isOpen: true,
  run,
});

function parsed(route: string) {
  const [method, path] = route.split(' ') as [string, string];
  return { method, pattern: path.split('/') };
}

/** The named parts of a path when it fits the operation. */
export function fitted({ pattern }: Operation, path: string): Record<string, string> | null {
  const parts = path.split('/');
  if (parts.length !== pattern.length) return null;
  const named: Record<string, string> = {};
  for (const [i, part] of pattern.entries()) {
    if (part.startsWith('{')) named[part.slice(1, -1)] = decodeURIComponent(parts[i]!);
    else if (part !== parts[i]) return null;
  }
  return named;
}

/** A failure that the answer reports: `data` holds its result code. */
export class Problem extends Error {
  constructor(
    message: string,
    readonly data: object,
    readonly code = 'error',
  ) {
    super(message);
  }
}

export const textOf = (body: Body, name: string): string => {
  const value = body[name];
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';
};

/** Pushes a notification to a client's sockets. */
export type Push = (person: Person, type: string, message: object) => void;

/** Names the second factors that the app has to ask for before it goes on. */
export const withFactors = (person: Person, data: object): object =>
  person.smsFactor ? { ...data, factors: ['sms'] } : data;
