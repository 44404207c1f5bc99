import { InjectionToken } from '@angular/core';
import type { Feed } from '@sdk/aggregator/feeds';
import { type InstrumentBrief, type InstrumentCategory, TradeMode } from '@sdk/instruments/instrument';
import { chipsOfType, type FilterChips } from '../filter-chips';

export const INSTRUMENT_SEARCH_CONFIG = new InjectionToken('instrument_search_config_token', {
  factory: () => ({
    /** Length of the list of instruments viewed last. */
    historyCount: 20,
    /** Rows that the popular instruments fill. */
    popularCount: 6,
    /** A shorter page is the last one. */
    resultsPageSize: 50,
  }),
});

export enum InstrumentSearchFilterKind {
  CATEGORY = 'a',
  COUNTRY = 'b',
  /** Open to copy trading. */
  TANDIX = 'c',
}

export type InstrumentSearchFilterEntry = { readonly id: string } & (
  | {
      readonly type: InstrumentSearchFilterKind.CATEGORY;
      /** A translation key. */
      readonly text: string;
      readonly category: InstrumentCategory;
    }
  | {
      readonly type: InstrumentSearchFilterKind.COUNTRY;
      /** The country's name in the app's language. */
      readonly text: string;
      /** In lower case. */
      readonly code: string;
      /** The country's name as the server searches it. */
      readonly searchCode: string;
    }
  | { readonly type: InstrumentSearchFilterKind.TANDIX; readonly value: boolean }
);

type EntryOf<Kind extends InstrumentSearchFilterKind> = Extract<InstrumentSearchFilterEntry, { type: Kind }>;

/** How each kind is asked for: categories by id only, and one entry at most for copy trading. */
export interface ChosenFilters {
  [InstrumentSearchFilterKind.CATEGORY]: readonly string[];
  [InstrumentSearchFilterKind.COUNTRY]: readonly EntryOf<InstrumentSearchFilterKind.COUNTRY>[];
  [InstrumentSearchFilterKind.TANDIX]: EntryOf<InstrumentSearchFilterKind.TANDIX> | undefined;
}

export type SearchFilter = FilterChips<InstrumentSearchFilterEntry>;

export interface PickedInstrument {
  readonly instrument: string;
  readonly feedId: number;
}
/** The feeds on which each symbol has been picked. */
export type Selection = ReadonlyMap<string, readonly number[]>;

/** One line of a search list: an instrument on one of its feeds. */
export interface InstrumentSearchRow {
  instrument: {
    ticker: string;
    description: string;
    /** Names the picture of its country's flag. */
    flag: string | undefined;
    marginCurrency: string;
    profitCurrency: string;
    path: string;
  };
  feed: { feedId: number | undefined; description: string };
  selected: boolean;
}

/** Countries by the name that the server writes; the code names the picture of the flag. */
export type FlagTable = Readonly<Record<string, { readonly code: string }>>;

export function searchRows(
  instruments: readonly InstrumentBrief[],
  feeds: ReadonlyMap<number, Feed>,
  selected: Selection,
  countries: FlagTable,
): InstrumentSearchRow[] {
  return instruments.flatMap((one) =>
    (one.feedIds ?? []).map((id) => {
      const feed = feeds.get(id);
      return {
        instrument: {
          ticker: one.symbol ?? '',
          description: one.description ?? '',
          flag: countries[one.country ?? '']?.code,
          marginCurrency: one.currencyMargin ?? '',
          profitCurrency: one.currencyProfit ?? '',
          path: one.path ?? '',
        },
        feed: {
          feedId: feed?.id ?? undefined,
          description: feed?.description ?? feed?.name ?? one.displayExchange ?? '',
        },
        selected: !!selected.get(one.symbol ?? '')?.includes(id),
      };
    }),
  );
}

/** All but those that can't be traded. */
const TRADE_MODES = [
  TradeMode.TM_BUY_ONLY,
  TradeMode.TM_CLOSE_ONLY,
  TradeMode.TM_FULL,
  TradeMode.TM_SELL_ONLY,
];

/** What the server is asked for; it finds the text in symbols as well as in names. */
export function searchRequest(
  text: string,
  filter: SearchFilter | undefined,
  skip: number,
  pageSize: number,
) {
  const categories = chipsOfType(filter, InstrumentSearchFilterKind.CATEGORY).map((chip) => chip.category);
  const countries = chipsOfType(filter, InstrumentSearchFilterKind.COUNTRY).map((chip) => chip.searchCode);
  const copying = chipsOfType(filter, InstrumentSearchFilterKind.TANDIX).at(-1);
  return {
    skip,
    pageSize,
    ...(text && { symbol: text, description: text }),
    tradeModes: TRADE_MODES,
    ...(categories.length && { categories }),
    ...(countries.length && { countries }),
    ...(copying && { copyTradeEnabled: copying.value }),
  };
}

/** The list of instruments viewed last, after one more. */
export function withViewed(
  viewed: readonly InstrumentBrief[],
  instrument: InstrumentBrief,
  most: number,
): InstrumentBrief[] {
  const others = viewed.filter(({ symbol }) => symbol !== instrument.symbol);
  return [instrument, ...others].slice(0, most);
}
