import { map, type Observable } from 'rxjs';
import { BackingFields, type Backing, type None } from '@core/codec/backing';
import { fromBytes, type InstanceId } from '@core/codec/instance-ids';
import type { Fields, RecordClass, RecordOf, TaggedRecord, Values } from '@core/codec/record';
import type { CommandNetwork } from '@core/network/command-network';

/**
 * A command service is a table: one line a command or notification stream, whose key is the method's name.
 *
 *   tradingOrderGet: command(2001, Order, ['orderId!', 'accountId!'], Order),
 *
 * Fields are named in the order in which they travel; "!" marks a required one. The reply is a record, a list
 * of records ([Order]), one of the readers below, or left out: then the payload comes as it is.
 */
export function commandService<Table extends Readonly<Record<string, Entry>>>(
  commands: Table,
): ServiceClass<Table> {
  let isReady = false;
  class Service {
    static readonly commands = commands;

    constructor(readonly network: CommandNetwork) {
      // most services are never asked for
      if (!isReady) defineMethods(Service.prototype, commands);
      isReady = true;
    }
  }
  return Service as unknown as ServiceClass<Table>;
}

function defineMethods(prototype: object, commands: Readonly<Record<string, Entry>>): void {
  for (const [name, entry] of Object.entries(commands)) {
    Object.defineProperty(prototype, name, {
      value(this: { network: CommandNetwork }, argument?: unknown) {
        return entry.call(this.network, name, argument);
      },
    });
  }
}

interface ServiceClass<Table extends Readonly<Record<string, Entry>>> {
  new (network: CommandNetwork): { readonly network: CommandNetwork } & {
    readonly [Name in keyof Table]: Table[Name] extends Entry<infer Arguments, infer Value>
      ? (...argument: Arguments) => Observable<Value>
      : never;
  };
  readonly commands: Table;
}

/** One line of a service: what it is called with (`Arguments`) and what it emits (`Value`). */
export interface Entry<Arguments extends unknown[] = never, Value = unknown> {
  readonly id: number;
  call(network: CommandNetwork, name: string, ...argument: Arguments | [unknown?]): Observable<Value>;
}

/** How a payload becomes the emitted value. Only a notification may lack its list. */
export interface ReplyReader<Value> {
  readonly read: (payload: Backing, mayLackList: boolean) => Value;
}
type Reply = RecordOf<TaggedRecord> | readonly [RecordOf<TaggedRecord>] | ReplyReader<unknown>;
type Emitted<R> =
  R extends RecordOf<infer One>
    ? One
    : R extends readonly [RecordOf<infer One>]
      ? One[]
      : R extends ReplyReader<infer Value>
        ? Value
        : never;

export const raw: ReplyReader<Backing> = { read: (payload) => payload };
export const firstUint: ReplyReader<number | null> = { read: (payload) => BackingFields.getUInt(payload, 1) };
export const firstIds: ReplyReader<InstanceId[]> = {
  read: (payload, mayLackList) => elements(payload, mayLackList).map((element) => fromBytes(element['s1'])),
};

function elements(payload: Backing, mayLackList: boolean): readonly Backing[] {
  const list = BackingFields.getArray(payload, 1);
  if (!list && !mayLackList) throw new TypeError('The reply has no list');
  return list ?? [];
}

function reader(reply: Reply, mayLackList = false): (payload: Backing) => unknown {
  if (typeof reply === 'function') return (payload) => new reply(payload);
  if ('read' in reply) return (payload) => reply.read(payload, mayLackList);
  const [type] = reply;
  return (payload) => elements(payload, mayLackList).map((element) => new type(element));
}

type Marked<F> = (keyof F & string) | `${keyof F & string}!`;
type Required<Names extends string> = Names extends `${infer Name}!` ? Name : never;
type Optional<Names extends string> = Names extends `${string}!` ? never : Names;

/** A record of the request's kind, or a plain object with the fields that the command sends. */
type RequestOf<F extends Fields, Names extends string> =
  | (TaggedRecord & Values<F>)
  | ({ [Name in Required<Names>]: NonNullable<Values<F>[Name]> } & {
      [Name in Optional<Names>]?: Values<F>[Name] | None;
    });

export function command(id: number): Entry<[], Backing>;
export function command<const R extends Reply>(id: number, reply: R): Entry<[], Emitted<R>>;
export function command<F extends Fields, const Names extends readonly Marked<F>[]>(
  id: number,
  request: RecordClass<F>,
  fields: Names,
): RequestEntry<F, Names[number], Backing>;
export function command<F extends Fields, const Names extends readonly Marked<F>[], const R extends Reply>(
  id: number,
  request: RecordClass<F>,
  fields: Names,
  reply: R,
): RequestEntry<F, Names[number], Emitted<R>>;
export function command(
  id: number,
  requestOrReply: RecordClass<Fields> | Reply = raw,
  marked?: readonly string[],
  reply: Reply = raw,
): Entry & { readonly request?: RecordClass<Fields> | undefined } {
  if (!marked) return new Command(id, requestOrReply);
  const request = requestOrReply as RecordClass<Fields>;
  const build = (name: string, argument: Readonly<Record<string, unknown>>) => {
    const values = new request();
    for (const mark of marked) {
      const field = mark.replace('!', '');
      const value = argument[field] ?? null;
      if (value !== null) Object.assign(values, { [field]: value });
      else if (field !== mark) throw new Error(`Command ${cmdName(name)} parameter cannot be undefined`);
    }
    return values.backingObject ?? {};
  };
  return new Command(id, reply, build, request);
}
type RequestEntry<F extends Fields, Names extends string, Value> = Entry<
  [request: RequestOf<F, Names>],
  Value
> & {
  readonly request: RecordClass<F>;
};

/** A command that sends a list of ids. */
export function idListCommand<const R extends Reply>(
  id: number,
  reply: R,
): Entry<[ids: readonly (number | string)[]], Emitted<R>>;
export function idListCommand(id: number, reply: Reply): Entry {
  return new Command(id, reply, (_, ids: readonly (number | string)[]) => ({ m1: [...ids] }));
}

/** A command that sends a list of records. */
export function recordListCommand<One extends TaggedRecord, const R extends Reply>(
  id: number,
  request: RecordOf<One>,
  reply: R,
): Entry<[records: readonly One[]], Emitted<R>>;
export function recordListCommand(id: number, _request: RecordOf<TaggedRecord>, reply: Reply): Entry {
  return new Command(id, reply, (_, records: readonly TaggedRecord[]) => ({
    a1: records.map((record) => record.backingObject ?? {}),
  }));
}

/** A stream of the server's notifications of one id; it never fails and never completes. */
export function notification(id: number): Entry<[], Backing>;
export function notification<const R extends Reply>(id: number, payload: R): Entry<[], Emitted<R>>;
export function notification(id: number, payload: Reply = raw): Entry {
  return { id, call: (network) => network.onNotification(id).pipe(map(reader(payload, true))) };
}

/** Hundreds are made at the start of the app, and most are never called: whatever can wait does. */
class Command<Argument> implements Entry {
  constructor(
    readonly id: number,
    private readonly reply: Reply,
    /** Without it the command takes no argument and sends no fields. */
    private readonly build?: (name: string, argument: Argument) => Backing,
    readonly request?: RecordClass<Fields>,
  ) {}

  call(network: CommandNetwork, name: string, argument?: unknown): Observable<unknown> {
    if (this.build && (argument === null || argument === undefined)) {
      throw new Error(`${name}: parameter cannot be empty`);
    }
    return network
      .commandRequest(this.id, this.build?.(name, argument as Argument))
      .pipe(map(reader(this.reply)));
  }
}

const cmdName = (method: string) => `CMD_${method.replace(/[A-Z]/g, '_$&').toUpperCase()}`;
