import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { map, type Observable } from 'rxjs';
import type { Datasource, Feed } from '@sdk/aggregator/feeds';
import type { Instrument } from '@sdk/instruments/instrument';
import { historyMarkup } from '@store/feeds/model';
import { selectPriceSources } from '@store/feeds/selectors';

/** What a chart is asked to show: an instrument as a feed shows it. */
export interface InstrumentWithFeed {
  readonly instrument: Instrument;
  readonly feed: Feed;
}

/** Where the bars and prices of a chart come from. */
export interface ChartSource {
  readonly instrument: Instrument;
  readonly symbol: string;
  readonly feedId: number;
  readonly datasource: Datasource;
  /** What the feed adds to the bids that the bars are made of, in units of the last digit; 0 for bars of trades. */
  readonly bidMarkup: number;
}

export const isSameSource = (a: ChartSource | null, b: ChartSource | null) =>
  a?.symbol === b?.symbol &&
  a?.feedId === b?.feedId &&
  a?.datasource.id === b?.datasource.id &&
  a?.bidMarkup === b?.bidMarkup;

/** Gives nothing while the source isn't known. */
export function sourceFinder(): (shown: InstrumentWithFeed) => Observable<ChartSource | null> {
  const store = inject(Store);
  return ({ instrument, feed }) => {
    const symbol = instrument.symbol ?? '';
    const feedId = feed.id ?? -1;
    return store.select(selectPriceSources).pipe(
      map((find) => find({ symbol, feedId })),
      map((source) => {
        const datasource = source?.datasource;
        return datasource
          ? { instrument, symbol, feedId, datasource, bidMarkup: historyMarkup(source) }
          : null;
      }),
    );
  };
}
