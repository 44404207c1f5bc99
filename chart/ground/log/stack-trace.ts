import { WrongResponseException } from '../errors/error-codes';
import { EngineException, ProxiedException, UmbrellaException } from '../errors/exceptions';

/** One link of a chain of failures. */
export interface Cause {
  type: string | null;
  message: string | null;
  frames: readonly string[];
}

/** Named in every frame; start-up sets it. */
export const engineScript = { address: '' };

/** The frames of a failure: class, function and the engine's script. */
export function formatFrames(failure: unknown): string[] {
  return stackLines(failure).map((line) => {
    const name = /^at (?:new |async )?([^\s(]+) \(/.exec(line)?.[1] ?? /^([^@\s]+)@/.exec(line)?.[1];
    const qualified = name?.includes('.') ? name : `Unknown.${name ?? 'anonymous'}`;
    return inScript(qualified);
  });
}

/** What is known of a value that a script threw, or of a failure of the script environment. */
export function thrownValue(thrown: unknown): { name: string; message: string } {
  if (thrown === null || thrown === undefined) return { name: 'null', message: String(thrown) };
  if (typeof thrown !== 'object') return { name: thrown.constructor.name, message: String(thrown).trim() };
  const { name, message } = thrown as Partial<Error>;
  return {
    name: textOf(name ?? (thrown instanceof Error ? '' : (thrown.constructor?.name ?? 'Object'))).trim(),
    message: textOf(message ?? thrown).trim(),
  };
}

/** Also of an object that can't make a text of itself. */
export function textOf(value: unknown): string {
  try {
    return String(value);
  } catch {
    return Object.prototype.toString.call(value);
  }
}

/** The failures behind this one and itself, the innermost first. */
export function causeChain(failure: unknown): Cause[] {
  const chain: Cause[] = [];
  let next: unknown = failure;
  while (next !== undefined) {
    const current: unknown = next;
    if (current instanceof UmbrellaException) {
      const first = current.causes[0];
      if (first === undefined || first instanceof UmbrellaException) {
        return [...(first ? causeChain(first) : []), causeOf(current), ...chain];
      }
      chain.unshift(causeOf(first));
      next = causeBehind(first);
    } else {
      chain.unshift(causeOf(current));
      next = causeBehind(current);
    }
    if (next === current) break;
  }
  return chain;
}

/** Each failure of the chain with its frames behind a tab. */
export function stackTrace(failure: unknown): string[] {
  return causeChain(failure).flatMap(({ type, message, frames }) => [
    `${type}: ${message}`,
    ...frames.map((frame) => `\t${frame}`),
  ]);
}

/** The frames of the failure alone; several failures stand for their first. */
export function ownFrames(failure: unknown): readonly string[] {
  const first = failure instanceof UmbrellaException ? failure.causes[0] : undefined;
  return causeOf(first === undefined || first instanceof UmbrellaException ? failure : first).frames;
}

/** What the logger writes below its text. */
export function exceptionLines(failure: unknown): readonly string[] {
  return failure instanceof ProxiedException ? failure.stackTraceLines : stackTrace(failure);
}

export function describe(failure: unknown): string {
  const frames = formatFrames(failure)
    .map((frame) => `${frame}\n`)
    .join('');
  if (failure instanceof UmbrellaException) {
    const first = failure.causes[0];
    return first === undefined ? `${failure.kind}: ${failure.message}` : describe(first);
  }
  if (failure instanceof ProxiedException) {
    const { kind, message, errorMessage, errorType, stackTraceLines } = failure;
    const lines = stackTraceLines.map((line) => `\tat ${line}\n`).join('');
    return (
      `${kind}: ${message}\n${lines}message: ${message}\n` +
      `ProxiedMessage: ${errorMessage}\nProxiedType: ${errorType}\n${frames}Class: ${kind}\n`
    );
  }
  if (failure instanceof WrongResponseException) {
    return `WrongResponseException\ncode: ${failure.code}\nmessage: ${failure.detail}\n${frames}`;
  }
  if (failure instanceof EngineException) return frames;
  const { name, message } = thrownValue(failure);
  return `${frames}Class: ${name}\n${message}\nDescription: ${message}`;
}

function causeOf(failure: unknown): Cause {
  if (failure instanceof ProxiedException) {
    return { type: failure.errorType, message: failure.errorMessage, frames: failure.stackTraceLines };
  }
  if (failure instanceof EngineException) {
    const type = failure.kind.slice(failure.kind.lastIndexOf('.') + 1);
    return { type, message: failure.message, frames: formatFrames(failure) };
  }
  const { name, message } = thrownValue(failure);
  return { type: name, message, frames: scriptFrames(failure, `${name}: ${message}`) };
}

/** A failure of the script environment ends its chain. */
function causeBehind(failure: unknown): unknown {
  return failure instanceof EngineException ? failure.cause : undefined;
}

/** A script's own stack, without its first line where that only repeats the header. */
function scriptFrames(failure: unknown, header: string): string[] {
  if (typeof failure !== 'object' || failure === null) return [];
  const [first = '', ...frames] = textOf((failure as Partial<Error>).stack ?? '<unknown>')
    .trim()
    .split('\n')
    .map((line) => line.trim());
  return [...(first === header ? [] : [first]), ...frames.map(inScript)];
}

function stackLines(failure: unknown): string[] {
  const stack = (failure as Partial<Error> | null | undefined)?.stack;
  const lines = textOf(stack ?? '')
    .split('\n')
    .map((line) => line.trim());
  return lines.filter((line) => line.startsWith('at ') || line.includes('@'));
}

function inScript(frame: string): string {
  return `${frame} [${engineScript.address}]`;
}
