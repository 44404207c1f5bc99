import type { TaggedRecord } from '@core/codec/record';
import type { Feed } from '@sdk/aggregator/feeds';
import type { Entry } from '@sdk/command-service';
import type { Numbers } from '../ids';
import type { Market } from '../market/market';
import type { News } from '../server/client';

/** What everybody who trades works with. */
export interface Floor {
  readonly market: Market;
  readonly feeds: ReadonlyMap<number, Feed>;
  readonly numbers: Numbers;
  /** Hands a notification to every connection of a client. */
  tell<Value>(owner: string, notification: Entry<[], Value>, news: News<NoInfer<Value>>): void;
}

/** The same record with other values, so that what was sent stays as it was. */
export function copy<R extends TaggedRecord>(
  type: new (backing: R['backingObject']) => R,
  record: R,
  values: Partial<R> = {},
): R {
  return Object.assign(new type({ ...record.backingObject }), values);
}
