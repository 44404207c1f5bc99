import type { DataOf, Operation, Operations } from '@core/rest/operations';
import type { Person } from '../users/people';

type Body = Readonly<Record<string, unknown>>;

/** A request to the personal area, as an operation sees it. */
export interface Call {
  /** The parts of the path that have a name. */
  readonly path: Readonly<Record<string, string>>;
  readonly query: URLSearchParams;
  readonly body: Body;
}

/** Who calls, and by which of his logins. */
export interface Signature {
  readonly person: Person;
  readonly bearer: string;
}

export type SignedCall = Call & Signature;

/** An operation of the app's client with what it does here. Without a bearer the caller of an open one is nobody. */
export interface Answer extends Operation {
  run(call: SignedCall): unknown;
}

/** Answers operations of a table; each brings what the app reads. */
export function answer<Table extends Operations>(
  table: Table,
  runs: {
    [Name in keyof Table]?: (
      call: Table[Name] extends { isOpen: true } ? Call : SignedCall,
    ) => DataOf<Table[Name]>;
  },
): Answer[] {
  return Object.entries(table).flatMap(([name, operation]) => {
    const run = runs[name];
    return run ? [{ ...operation, run }] : [];
  });
}

/** The named parts of a path when it fits the operation. */
export function fitted(operation: Operation, path: string): Record<string, string> | null {
  const pattern = operation.path.split('/');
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
