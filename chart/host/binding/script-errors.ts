import type { ChartError } from '../../api';
import {
  EngineException,
  NullPointerException,
  ProxiedException,
  UmbrellaException,
} from '../../ground/errors/exceptions';
import { formatFrames, ownFrames, stackTrace, textOf, thrownValue } from '../../ground/log/stack-trace';
import { page } from '../../ground/page';

/** What the page gets to catch for a failure inside the engine. */
export function toNativeError(failure: unknown): ChartError {
  if (failure instanceof UmbrellaException && failure.causes.length > 0) {
    return toNativeError(failure.causes[0]);
  }
  if (failure instanceof ProxiedException) {
    return newScriptError(failure.errorType, failure.errorMessage, failure.stackTraceLines);
  }
  if (failure instanceof EngineException) {
    const message = failure.message || (failure instanceof NullPointerException ? '' : null);
    const here = new Error(`${failure.kind}: ${message}`);
    return newScriptError(failure.kind, message, [...formatFrames(failure), ...ownFrames(here)]);
  }
  const { name, message } = thrownValue(failure);
  return newScriptError(name, message, [...formatFrames(failure), ...stackTrace(failure)]);
}

/** What the engine gets to catch for something that the page threw. */
export function toProxiedException(thrown: unknown): ProxiedException {
  const { errorType, errorMessage, stackTraceLines } = Object(thrown ?? {}) as Partial<ChartError>;
  const lines = Array.isArray(stackTraceLines) ? stackTraceLines.map(textOf) : [];
  const orNull = (value: unknown) => (value == null ? null : textOf(value));
  return new ProxiedException(orNull(errorType), orNull(errorMessage), lines);
}

/** An error of the page's own kind, so that it is an `Error` to the page too. */
function newScriptError(
  errorType: string | null,
  errorMessage: string | null,
  lines: readonly string[],
): ChartError {
  const error = new page.Error(`${errorType}: ${errorMessage}`);
  return Object.assign(error, { errorType, errorMessage, stackTraceLines: page.Array.from(lines) });
}
