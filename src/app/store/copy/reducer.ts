import { createReducer, on } from '@ngrx/store';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import type { CopyTradeSection } from '@sdk/arrangement/copy-trade-sections';
import { resetCopyTrading } from './actions';

export enum FilterValueType {
  DATE = 'a',
  NUMERIC = 'b',
  TEXT = 'c',
}

/** A chip of the rating's filter. */
export interface RatingFilterEntry {
  id: string;
  type: FilterValueType;
  /** Goes to the server; the others are looked for in its answer. */
  enabled: boolean;
  value: string | number;
  precision?: number;
  text: string;
}

/** Sections that are absent are being loaded. */
interface CopyScreen {
  sections?: readonly CopyTradeSection[];
}

export interface CopyState {
  /** The screen from which a trader's page was last opened. */
  origin: ArrangementType;
  top: CopyScreen;
  rating: CopyScreen & {
    filter?: Readonly<Record<string, RatingFilterEntry>>;
    /** By profit: 1 ascending, -1 or absent descending. */
    sort?: 1 | -1;
    favoritesOnly?: boolean;
  };
  subscriptions: CopyScreen;
  strategy: CopyScreen;
  trader: object;
  /** Of the last request that failed. */
  error?: unknown;
}

const ALL_RATING_PERIOD = 'TraderRatingPeriod::All';

const initial: CopyState = {
  origin: ArrangementType.Top,
  top: {},
  rating: {
    filter: {
      period: {
        id: 'period',
        type: FilterValueType.DATE,
        enabled: true,
        text: ALL_RATING_PERIOD,
        value: ALL_RATING_PERIOD,
      },
    },
  },
  subscriptions: {},
  strategy: {},
  trader: {},
};

export const copyReducer = createReducer(
  initial,
  on(resetCopyTrading, () => initial),
);
