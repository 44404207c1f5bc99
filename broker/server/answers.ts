import type { Backing } from '@core/codec/backing';
import { ErrorPayload } from '@core/errors/command-error';
import { ResultCode } from '@core/errors/result-code';
import { TaggedRecord, fill, type Fields, type RecordClass, type Values } from '@core/codec/record';
import type { Entry } from '@sdk/command-service';
import type { Client } from './client';

/** How one command is answered. */
export interface Answer {
  readonly id: number;
  answer(payload: Backing, client: Client): Backing;
}

/** What the app's table says that a command emits; where it reads the payload itself, nothing has to come. */
type Reply<Value> = Value extends TaggedRecord
  ? Value
  : Value extends readonly (infer One)[]
    ? readonly One[]
    : ReturnType<VoidFunction>;

/** Answers a command of the app's own table; the handler gets the command's record. */
export function on<F extends Fields, Value>(
  command: Entry<never, Value> & { readonly request: RecordClass<F> },
  handler: (request: TaggedRecord & Values<F>, client: Client) => Reply<Value>,
): Answer;
export function on<Value>(
  command: Entry<never, Value>,
  handler: (payload: Backing, client: Client) => Reply<Value>,
): Answer;
export function on(
  command: { readonly id: number; readonly request?: RecordClass<Fields> },
  handler: (request: never, client: Client) => unknown,
): Answer {
  const { id, request } = command;
  return {
    id,
    answer: (payload, client) => packed(handler((request ? new request(payload) : payload) as never, client)),
  };
}

/** What the app reads nothing of. */
export const silently = (...commands: readonly { readonly id: number }[]): Answer[] =>
  commands.map(({ id }) => ({ id, answer: () => ({}) }));

/** A list travels even when it is empty. */
export function packed(reply: unknown): Backing {
  if (reply instanceof TaggedRecord) return reply.backingObject ?? {};
  if (!Array.isArray(reply)) return {};
  return { a1: reply.map((record: TaggedRecord) => record.backingObject ?? {}) };
}

/** Thrown by a handler: the command fails with this code. */
export class Refusal extends Error {
  constructor(
    readonly code: ResultCode,
    readonly payload = new ErrorPayload(),
  ) {
    super(`Refused: ${ResultCode[code]}`);
  }
}

/** A refusal in words that the client may be shown. */
export const refusal = (message: string) =>
  new Refusal(ResultCode.ERR_ERROR_PARAM, fill(ErrorPayload, { message }));

/** What was found, or the refusal that there is no such thing. */
export function found<T>(thing: T | null | undefined): T {
  if (thing === null || thing === undefined) throw new Refusal(ResultCode.ERR_NOT_FOUND);
  return thing;
}
