import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { map, type Observable } from 'rxjs';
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

export const isSameSource = (a: ChartSource | null, b: ChartSource | null) =>
  a?.symbol === b?.symbol && a?.feedId === b?.feedId && a?.datasource.id === b?.datasource.id;

/** Gives nothing while the source isn't known. */
export function sourceFinder(): (shown: InstrumentWithFeed) => Observable<ChartSource | null> {
  const store = inject(Store);
  return ({ instrument, feed }) => {
    const symbol = instrument.symbol ?? '';
    const feedId = feed.id ?? -1;
    return store
      .select(selectDatasourceForInstrumentFeed(symbol, feedId))
      .pipe(map((datasource) => datasource && { instrument, symbol, feedId, datasource }));
  };
}
