import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import {
  connect,
  delay,
  filter,
  forkJoin,
  map,
  merge,
  mergeMap,
  type MonoTypeOperatorFunction,
  type Observable,
  skipUntil,
  switchMap,
  take,
  takeUntil,
  toArray,
} from 'rxjs';
import { selectOnce } from '@core/state/select-once';
import type { ReceivedBlock } from '@store/charts/model';
import { selectHasLastPrices } from '@store/feeds/selectors';
import { TRADES_DELAY } from '@store/quotes/model';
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
      switchMap((hasTrades) =>
        (hasTrades ? trades(source) : bids(source)).pipe(heldBackFor(newest$, !!hasTrades)),
      ),
    );
}

/** Keeps prices back until the newest bars are there. */
function heldBackFor(newest$: Observable<ReceivedBlock>, areTrades: boolean): MonoTypeOperatorFunction<Tick> {
  // a trade that came before the bars may reach the store after them
  const known$ = (areTrades ? newest$.pipe(delay(TRADES_DELAY)) : newest$).pipe(take(1));
  return (prices$) =>
    prices$.pipe(
      // there may have been no price yet
      filter(({ price }) => price > 0),
      connect((ticks$) =>
        merge(
          forkJoin([ticks$.pipe(takeUntil(known$), toArray()), known$]).pipe(
            mergeMap(([early, newest]) => laidOver(newest, early, areTrades)),
          ),
          ticks$.pipe(skipUntil(known$)),
        ),
      ),
    );
}

/**
 * What the prices that came before the newest bars add to them. One from before the last bar is left out, and volume
 * that the last bar has already doesn't count again. It has that of all bids; of the trades a late answer may lack those
 * that came after the one at its close.
 */
function laidOver(
  { time, close, timeframeMinutes }: ReceivedBlock,
  early: readonly Tick[],
  areTrades: boolean,
): Tick[] {
  const opened = time.at(-1) ?? 0;
  const ticks = early.filter((tick) => tick.time >= opened);
  const last = areTrades ? ticks.findLastIndex(({ price }) => price === close.at(-1)) : -1;
  const isCounted = ({ time }: Tick, at: number) =>
    (last < 0 || at <= last) && time < opened + timeframeMinutes * 60;
  return ticks.map((tick, at) => (isCounted(tick, at) ? { ...tick, volume: 0 } : tick));
}
