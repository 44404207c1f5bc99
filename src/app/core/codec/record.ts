import type { Backing, None } from './backing';
import type { Field } from './fields';

export const MEMOIZED_FIELD_PREFIX = '_mem_';

export type Fields = Readonly<Record<string, Field>>;
type ValueOf<F> = F extends Field<infer Value> ? Value : never;
export type Values<F extends Fields> = { [Name in keyof F]: ValueOf<F[Name]> };

const NOTHING: Backing = Object.freeze({});

/** A typed view over a backing object, which it neither copies nor converts ahead of a read. */
export class TaggedRecord {
  [memo: `_mem_${number}`]: unknown;

  /** Without an argument a new record to be filled; null makes the stand-in for an absent child. */
  constructor(public backingObject: Backing | null = {}) {}
}

export type RecordOf<R extends TaggedRecord> = new (backing?: Backing | null) => R;
export interface RecordClass<F extends Fields> extends RecordOf<TaggedRecord & Values<F>> {
  readonly fields: F;
}

/** Makes the class of a record from its table of fields: name, kind and number. */
export function record<F extends Fields>(fields: F): RecordClass<F>;
/** Makes it from a table that it shares and its own fields, which replace shared ones of the same name. */
export function record<Shared extends Fields, F extends Fields>(
  shared: Shared,
  own: F,
): RecordClass<Omit<Shared, keyof F> & F>;
export function record(shared: Fields, own?: Fields): RecordClass<Fields> {
  // a spread is compiled to something that costs the start of the app more than all the rest of a record
  const fields = own ? Object.assign({}, shared, own) : shared;
  let isReady = false;
  class Tagged extends TaggedRecord {
    static readonly fields = fields;

    constructor(backing?: Backing | null) {
      super(backing);
      // hundreds of records are made at the start of the app, and most are never used
      if (!isReady) defineFields(Tagged.prototype, fields);
      isReady = true;
    }
  }
  return Tagged as unknown as RecordClass<Fields>;
}

function defineFields(prototype: TaggedRecord, fields: Fields): void {
  for (const [name, field] of Object.entries(fields)) {
    Object.defineProperty(prototype, name, { ...accessors(field), enumerable: true, configurable: true });
  }
}

function accessors({ number, memo, asSet, read, write }: Field) {
  const key = `${MEMOIZED_FIELD_PREFIX}${number}` as const;
  return {
    get(this: TaggedRecord) {
      if (!memo) return read(this.backingObject ?? NOTHING, number);
      let value = this[key];
      if (value === undefined) this[key] = value = read(this.backingObject ?? NOTHING, number);
      return value;
    },
    set(this: TaggedRecord, value: unknown) {
      if (memo) this[key] = asSet ? value : undefined;
      write((this.backingObject ??= {}), number, value);
    },
  };
}

/** A new record with the given values. */
export function fill<F extends Fields>(
  type: RecordClass<F>,
  values: NoInfer<{ [Name in keyof F]?: ValueOf<F[Name]> | None }>,
) {
  return Object.assign(new type(), values);
}

/** The named fields of a record that another one shares. */
export function pick<F extends Fields, Name extends keyof F & string>(
  fields: F,
  ...names: Name[]
): Pick<F, Name> {
  return Object.fromEntries(names.map((name) => [name, fields[name]])) as Pick<F, Name>;
}

/** The number of each field by its name: the trading server sorts a list by such a number. */
export function fieldNumbers<F extends Fields>(type: RecordClass<F>) {
  return Object.fromEntries(Object.entries(type.fields).map(([name, { number }]) => [name, number])) as {
    readonly [Name in keyof F]: number;
  };
}
