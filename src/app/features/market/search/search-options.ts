import { InjectionToken } from '@angular/core';
import type { InstrumentFeed } from '@core/state/state';
import type { PickedInstrument } from '@store/search/model';

/** What the client has picked. The feed is missing when the app doesn't know it. */
export interface InstrumentPick {
  readonly symbol: string;
  readonly feedId: number | undefined;
}

/** Without a feed there are no prices: nothing that shows any can take such a pick. */
export const hasFeed = (pick: InstrumentPick): pick is InstrumentFeed => pick.feedId !== undefined;

/** As the search remembers what is on the opener's list. */
export const pickedRow = ({ symbol, feedId }: InstrumentFeed): PickedInstrument => ({
  instrument: symbol,
  feedId,
});

/** What the search offers; whatever is left out is off. */
export interface InstrumentSearchOptions {
  /** Lists to pick from before anything is typed: */
  defaultViewEnabled?: boolean;
  popularViewEnabled?: boolean;
  historyViewEnabled?: boolean;
  /** A button on each row that adds the instrument to a list of the opener's, or removes it. */
  actionsEnabled?: boolean;
  /** Beside the button that removes. */
  removeLabel?: string;
}

export const INSTRUMENT_SEARCH_ICONS = new InjectionToken('instrument_search_icons_token', {
  factory: () => ({
    add: 'assets/instrument-search/add.svg',
    back: 'assets/icons/icon_back.svg',
    clear: 'assets/instrument-search/clear.svg',
    empty: 'assets/icons/empty_box.svg',
    filter: 'assets/instrument-search/filter.svg',
    filter_marked: 'assets/instrument-search/filter_marked.svg',
  }),
});
