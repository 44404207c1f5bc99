import type { FactorType } from './codes';

/**
 * The personal area's operations are tables: one line each, whose key is the method's name.
 *
 *   createDeposit: signed('POST /v1/wallet/{account}/deposit', { createDepositRequestBody: body<NewDeposit>() },
 *     data<PersonalTransaction>()),
 *
 * The client sends them and the local broker answers them.
 */
export type Operations = Readonly<Record<string, Operation>>;

export interface Operation<
  Path extends string = string,
  Named extends Parameters = Parameters,
  Data = unknown,
> {
  readonly method: Method;
  /** A part in braces is a parameter. */
  readonly path: Path;
  /** Goes out without the client's token. */
  readonly isOpen: boolean;
  /** Beside those of the path, in the order in which they travel. */
  readonly parameters: Named;
  readonly data?: Data;
}
type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';

export interface Parameter<Value = unknown, IsRequired extends boolean = boolean> {
  readonly in: 'query' | 'body';
  readonly isRequired: IsRequired;
  /** Never there: it keeps the type of the values. */
  readonly value?: Value;
}
type Parameters = Readonly<Record<string, Parameter>>;

/** Travels in the query, by its name in snake case. */
export const query = <Value>(): Parameter<Value, false> => ({ in: 'query', isRequired: false });
export const requiredQuery = <Value>(): Parameter<Value, true> => ({ in: 'query', isRequired: true });
export const body = <Value>(): Parameter<Value, true> => ({ in: 'body', isRequired: true });
/** What an answer brings. */
export const data = <Data>(): { readonly data?: Data } => ({});

const operation =
  <IsOpen extends boolean>(isOpen: IsOpen) =>
  <Path extends string, Named extends Parameters = Record<never, never>, Data = unknown>(
    route: `${Method} ${Path}`,
    parameters?: Named,
    _answer?: { readonly data?: Data },
  ): Operation<Path, Named, Data> & { readonly isOpen: IsOpen } => {
    const [method, path] = route.split(' ') as [Method, Path];
    return { method, path, isOpen, parameters: parameters ?? ({} as Named) };
  };
/** Carries the client's token. */
export const signed = operation(false);
export const open = operation(true);

type InPath<Path> = Path extends `${string}{${infer Name}}${infer Rest}` ? Name | InPath<Rest> : never;
type Required<Named extends Parameters> = {
  [Name in keyof Named]: Named[Name] extends Parameter<unknown, true> ? Name : never;
}[keyof Named];
type ValueOf<P> = P extends Parameter<infer Value> ? Value : never;

/** One field a parameter. */
export type ParametersOf<O> =
  O extends Operation<infer Path, infer Named>
    ? Readonly<
        Record<InPath<Path>, string | number> & { [Name in Required<Named>]: ValueOf<Named[Name]> } & {
          [Name in Exclude<keyof Named, Required<Named>>]?: ValueOf<Named[Name]> | null | undefined;
        }
      >
    : never;
export type DataOf<O> = O extends Operation<string, Parameters, infer Data> ? Data : never;

export const pathParameters = ({ path }: Operation): string[] =>
  [...path.matchAll(/{(\w+)}/g)].map(([, name]) => name!);

/** Every answer, also one that reports a failure: its code is then "error". */
export interface RestEnvelope<Data = unknown> {
  readonly code: string;
  readonly msg: string;
  readonly data: Data;
}

export type RestFailure = RestEnvelope<{
  readonly result?: string;
  /** Second factors that the client still has to pass. */
  readonly factors?: readonly FactorType[];
  /** Milliseconds since 1970. */
  readonly blocked_until?: number;
}>;
