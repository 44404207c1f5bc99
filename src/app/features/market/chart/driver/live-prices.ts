import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { filter, map, type MonoTypeOperatorFunction, type Observable, switchMap } from 'rxjs';
import { selectOnce } from '@core/state/select-once';
import { selectHasLastPrices } from '@store/feeds/selectors';
import { selectLastPrice, selectQuote } from '@store/quotes/selectors';
import type { ChartSource } from './chart-source';

export interface Tick {
  /** Seconds. */
  readonly time: number;
  readonly price: number;
  readonly volume: number;
}

/**
 * The prices that bars are made of: trades where the source reports them, else bids. `lastBar` is when the newest bar
 * opened, in seconds.
 */
export function livePrices(): (source: ChartSource, lastBar: number) => Observable<Tick> {
  const store = inject(Store);

  const trades = (source: ChartSource) =>
    store.select(selectLastPrice(source)).pipe(
      filter((last) => last !== null),
      map(({ priceTime, decimalPrice, formattedVolume }) => ({
        time: priceTime,
        price: decimalPrice,
        volume: formattedVolume.value,
      })),
    );
  const bids = (source: ChartSource) =>
    store.select(selectQuote(source)).pipe(
      filter((quote) => quote !== null),
      map(({ bidAskTime, decimalBid, tickCount }) => ({
        time: bidAskTime,
        price: decimalBid,
        volume: tickCount,
      })),
    );
  return (source, lastBar) =>
    store.pipe(
      selectOnce(selectHasLastPrices({ feedId: source.feedId, path: source.instrument.path })),
      switchMap((hasTrades) => (hasTrades ? trades(source) : bids(source))),
      // there may have been no price yet
      filter(({ price }) => price > 0),
      withoutEarlierVisit(lastBar),
      // the newest bar has the volume of the price that is there already
      map((tick, index) => (index ? tick : { ...tick, volume: 0 })),
    );
}

/** The store may still have a price from before the newest bar. It comes again whenever the feeds are loaded. */
function withoutEarlierVisit(lastBar: number): MonoTypeOperatorFunction<Tick> {
  let earlier: number | undefined;
  return filter(({ time }, index) => {
    if (index === 0 && time < lastBar) earlier = time;
    return time !== earlier;
  });
}
