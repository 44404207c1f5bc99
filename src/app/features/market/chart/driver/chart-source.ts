import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { map, type Observable } from 'rxjs';
import { selectOnce } from '@core/state/select-once';
import type { Datasource, Feed } from '@sdk/aggregator/feeds';
import type { Instrument } from '@sdk/instruments/instrument';
import { selectDatasourceForInstrumentFeed } from '@store/feeds/selectors';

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
}

export const isSameSource = (a: ChartSource, b: ChartSource) =>
  a.symbol === b.symbol && a.feedId === b.feedId && a.datasource.id === b.datasource.id;

/** Finds the source once the feeds are loaded. */
export function sourceFinder(): (shown: InstrumentWithFeed) => Observable<ChartSource> {
  const store = inject(Store);
  return ({ instrument, feed }) => {
    const symbol = instrument.symbol ?? '';
    const feedId = feed.id ?? -1;
    return store.pipe(
      selectOnce(selectDatasourceForInstrumentFeed(symbol, feedId)),
      map((datasource) => ({ instrument, symbol, feedId, datasource })),
    );
  };
}
