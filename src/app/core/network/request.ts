import type { Subscriber } from 'rxjs';
import type { Backing } from '../codec/backing';

export enum RequestType {
  Request = 0,
  Subscription = 1,
}

export interface RequestEntry {
  readonly type: RequestType;
  /** The command's id, or those of the notifications that are asked for. */
  readonly commandIds: readonly number[];
  readonly requestId: number;
  readonly payload?: Backing;
  readonly subscriber: Subscriber<Backing>;
}

/** The request as it travels. */
export function requestText({ type, commandIds, requestId, payload = {} }: RequestEntry): string {
  return JSON.stringify(
    type === RequestType.Subscription
      ? { m: 'Subscribe', p: { r: requestId, f: commandIds } }
      : { m: 'Request', p: { m: commandIds[0], r: requestId, f: payload } },
  );
}
