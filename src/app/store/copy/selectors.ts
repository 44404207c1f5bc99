/*
 * Gives read access to the `copyState` feature slice. Each selector narrows the slice through
 * `from`, which memoizes on the slice object, so nothing is worked out again while the state stays
 * the same. The rating filter and the deals of the selected segment go a step further and build
 * new arrays from parts of the slice.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import { isCopiedDeal } from '../positions/deal-model';
import { compareDealStatus } from '../positions/model';
import { ALL_TIME, TraderTab } from './model';
import type { CopyState } from './reducer';

const selectCopyState = createFeatureSelector<CopyState>('copyState');
const from = <Value>(read: (state: CopyState) => Value) => createSelector(selectCopyState, read);

export const selectCopyError = from((state) => state.error);
export const selectCopyOrigin = from((state) => state.origin);
export const selectCopyFilterConfig = from((state) => state.filterConfig);
export const selectTopSections = from((state) => state.top.sections);
export const selectSubscriptionSections = from((state) => state.subscriptions.sections);
export const selectStrategySections = from((state) => state.strategy.sections);
export const selectRatingSections = from((state) => state.rating.sections);
/**
 * Only null or undefined becomes -1; a stored sort of 0 stays 0.
 */
export const selectRatingSort = from((state) => state.rating.sort ?? -1);
export const selectRatingFavoritesOnly = from((state) => !!state.rating.favoritesOnly);
/**
 * The second step runs only when the `filter` reference changes, so readers get the same array
 * until then. Without a filter the array is empty.
 */
export const selectRatingFilter = createSelector(
  from((state) => state.rating.filter),
  (filter) => [...(filter?.values() ?? [])],
);

export const selectCopyTrader = from((state) => state.trader.trader);
export const selectCopyTraderId = from((state) => state.trader.state.traderId);
export const selectCopyTraderSegment = from((state) => state.trader.state.selectedSegment);
/** Of the selected segment. */
export const selectCopyTraderFilter = from(
  ({ trader: { state } }) => state.filters[state.selectedSegment] ?? ALL_TIME,
);

/** A deal with only some of the signal ids is neither a copy nor the trader's own. */
export const selectSegmentDeals = createSelector(
  from((state) => state.trader.deals),
  selectCopyTraderSegment,
  (deals, segment) => {
    switch (segment) {
      case TraderTab.COPYPOSITIONS:
        // `filter` has already made a new array, so the in-place `sort` leaves the one in the
        // store alone. Undefined deals stay undefined and do not turn into an empty list.
        return deals?.filter(isCopiedDeal).sort(compareDealStatus);
      case TraderTab.COPYHISTORY:
        return deals?.filter(isCopiedDeal);
      case TraderTab.TRADEHISTORY:
        return deals?.filter(
          (deal) => !deal.signalDealId && !deal.signalTraderId && !deal.signalOpeningOrderId,
        );
      default:
        return undefined;
    }
  },
);
