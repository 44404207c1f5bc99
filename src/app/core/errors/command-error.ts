import { bool, list, text, uint } from '../codec/fields';
import { record } from '../codec/record';
import { ResultCode } from './result-code';

/** `code` names a translation: "error.lk." and the code. */
export class FieldError extends record({ field: text(1), message: text(2), code: text(3) }) {}

/** What a failed reply says beside its result code. */
export class ErrorPayload extends record({
  message: text(1),
  code: text(2),
  fieldErrors: list(3, () => FieldError),
  showAttemptsWarning: bool(4),
  attemptsRemaining: uint(5),
  isBlocked: bool(6),
}) {}

/** The trading server refused a command as a whole. The code is a `ResultCode`. */
export class CommandError extends Error {
  constructor(
    /** -1 when a subscription was refused. */
    readonly Command: number,
    readonly ErrorCode: number,
    readonly ErrorPayload: ErrorPayload,
  ) {
    super(`command: ${Command}, errorCode: ${ErrorCode}`);
  }

  /** The server gave up on the command before it knew how it ended. */
  get isUnfinished(): boolean {
    return this.ErrorCode === ResultCode.ERR_NETWORK || this.ErrorCode === ResultCode.ERR_TIMEOUT;
  }
}

const absences: readonly number[] = [ResultCode.ERR_NOT_FOUND, ResultCode.ERR_ACCESS_DENIED];

/** Whether the server has said that there is no such thing, at least not for this client. */
export const isAbsence = (error: unknown) =>
  error instanceof CommandError && absences.includes(error.ErrorCode);

/** What is thrown need not be an `Error`: a request that never got there brings none, nor does a plugin. */
export function describeError(error: unknown) {
  // the personal area refuses with a `msg`
  const { name, message, msg, stack }: Record<string, unknown> = Object(error);
  const said = (value: unknown) => (value && typeof value === 'string' ? value : undefined);
  return { name: said(name), message: said(message) ?? said(msg) ?? String(error), stack: said(stack) };
}

/** What the log says of a failure: the server's own words, else the error's. */
export function failureText(error: unknown): string {
  return (error instanceof CommandError && error.ErrorPayload.message) || describeError(error).message;
}
