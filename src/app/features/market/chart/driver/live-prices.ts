import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import {
  concatMap,
  filter,
  map,
  type Observable,
  of,
  type OperatorFunction,
  startWith,
  switchMap,
  take,
  withLatestFrom,
} from 'rxjs';
import { selectOnce } from '@core/state/select-once';
import type { ReceivedBlock } from '@store/charts/model';
import { selectHasLastPrices } from '@store/feeds/selectors';
import { selectLastPrice, selectQuote } from '@store/quotes/selectors';
import type { ChartSource } from './chart-source';

export interface Tick {
  /** Seconds. */
  readonly time: number;
  readonly price: number;
  readonly volume: number;
}

/** The prices that bars are made of: trades where the source reports them, else bids. None comes before `newest$`. */
export function livePrices(): (source: ChartSource, newest$: Observable<ReceivedBlock>) => Observable<Tick> {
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
  return (source, newest$) =>
    store.pipe(
      selectOnce(selectHasLastPrices({ feedId: source.feedId, path: source.instrument.path })),
      switchMap((hasTrades) => (hasTrades ? trades(source) : bids(source))),
      // there may have been no price yet
      filter(({ price }) => price > 0),
      heldBackFor(newest$),
    );
}

/**
 * Keeps prices back until the newest bars are there. Whatever had come by then is in the newest bar's volume already,
 * and adds none. A price from before that bar opened is left out.
 */
function heldBackFor(newest$: Observable<ReceivedBlock>): OperatorFunction<Tick, Tick> {
  /** When that price was made: it comes again whenever the feeds are loaded. */
  let outdated: number | undefined;
  return (ticks$) =>
    ticks$.pipe(
      withLatestFrom(newest$.pipe(startWith(null))),
      concatMap(([tick, known]) =>
        known
          ? of(tick)
          : newest$.pipe(
              take(1),
              map(({ time, timeframeMinutes }) => {
                const opened = time.at(-1) ?? 0;
                if (tick.time < opened) outdated = tick.time;
                return tick.time < opened + timeframeMinutes * 60 ? { ...tick, volume: 0 } : tick;
              }),
            ),
      ),
      filter(({ time }) => time !== outdated),
    );
}
