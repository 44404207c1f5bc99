/*
 * Turns the list of instruments a screen shows into subscribe and unsubscribe actions, by
 * comparing what is wanted with what the connection was last asked for. Both maps go by `itemKey`
 * and are replaced whole, so they may share one object. A new list is settled at once; a new
 * connection empties `taken`, so that the next `clientReady` asks for everything wanted again.
 */
import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { clientReady, updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import type { InstrumentOnFeed } from '../feeds/model';
import { subscribeQuotes, unsubscribeQuotes } from './actions';
import { itemKey } from './model';

type Items = ReadonlyMap<string, InstrumentOnFeed>;

/**
 * Keeps the prices coming of whatever a screen shows, through reconnections and until the screen is gone:
 *
 *   private readonly prices = new QuoteHold();
 *   … this.prices.replace([{ symbol, feedId }]);
 */
export class QuoteHold {
  private readonly store = inject(Store);
  private wanted: Items = new Map();
  /** What the current connection has been asked for. */
  private taken: Items = new Map();

  /**
   * Needs an injection context, as in a field initializer: `inject` and `takeUntilDestroyed`
   * without arguments throw elsewhere.
   */
  constructor() {
    inject(Actions)
      .pipe(ofType(updateConnectionState, clientReady), takeUntilDestroyed())
      .subscribe((action) => {
        if (action.type === clientReady.type) this.settle();
        else if (action.status === ConnectionStatus.Connected) this.taken = new Map();
      });
    inject(DestroyRef).onDestroy(() => this.release());
  }

  replace(items: Iterable<InstrumentOnFeed>): void {
    this.wanted = new Map([...items].map((item) => [itemKey(item), item]));
    this.settle();
  }

  release(): void {
    this.replace([]);
  }

  private settle(): void {
    const { wanted, taken } = this;
    // Recorded before dispatching, so that a call set off by the dispatches compares with the new
    // list. With A and B wanted and B and C taken, A is subscribed and C unsubscribed.
    this.taken = wanted;
    const added = missing(wanted, taken);
    const gone = missing(taken, wanted);
    if (added.length) this.store.dispatch(subscribeQuotes({ items: added }));
    if (gone.length) this.store.dispatch(unsubscribeQuotes({ items: gone }));
  }
}

const missing = (items: Items, from: Items) =>
  [...items].filter(([key]) => !from.has(key)).map(([, item]) => item);
