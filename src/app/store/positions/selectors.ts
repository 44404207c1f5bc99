import { createFeatureSelector, createSelector } from '@ngrx/store';
import { selectInstruments } from '../instruments/selectors';
import type { DealModel } from './deal-model';
import { compareDealStatus, isActiveDealStatus } from './model';
import type { PositionsState } from './reducer';

export const selectPositionsState = createFeatureSelector<PositionsState>('positions');
export const selectPositions = createSelector(selectPositionsState, (state) => state.positions);
export const selectPositionByInstrument = ({ instrument }: { readonly instrument: string }) =>
  createSelector(selectPositions, (positions) => positions?.get(instrument));
export const selectPositionsError = createSelector(selectPositionsState, (state) => state.isError);
export const selectMissingDeal = createSelector(selectPositionsState, (state) => state.missingDeal);
export const selectPositionsSortingValue = createSelector(
  selectPositionsState,
  (state) => state.posSortingValue,
);
export const selectSingleDeal = createSelector(selectPositionsState, (state) => state.singleDeal);

/** By id; null while the deals aren't loaded. */
export const selectDealPrices = createSelector(selectPositionsState, (state) => state.dealPrices);

/** Whether the deals are missing because they could not be loaded. */
export const selectDealsError = createSelector(
  selectPositionsError,
  selectDealPrices,
  (isError, deals) => isError && !deals,
);

/** The open ones first, each group in the order of the list. */
export const selectDealsSorted = createSelector(
  selectDealPrices,
  (deals) => deals && [...deals.values()].sort(compareDealStatus),
);

export const selectDealsForSymbols = ({ symbols = [] }: { readonly symbols?: readonly string[] }) =>
  createSelector(selectDealsSorted, (deals) =>
    (deals ?? []).filter(({ instrument }) => symbols.includes(instrument ?? '')),
  );

/** The one that a screen has opened comes before the one of the list. */
export const selectDealById = ({ dealId }: { readonly dealId: string }) =>
  createSelector(selectSingleDeal, selectDealPrices, (single, deals): DealModel | undefined =>
    single?.id === dealId ? single : deals?.get(dealId),
  );

export const selectDealInstrument = ({ dealId }: { readonly dealId: string }) =>
  createSelector(selectDealById({ dealId }), selectInstruments, (deal, instruments) =>
    instruments.get(deal?.instrument ?? ''),
  );

/** Everything whose figures follow the market. */
export const selectLiveDeals = createSelector(selectDealPrices, selectSingleDeal, (deals, single) =>
  [...(deals?.values() ?? []), ...(single ? [single] : [])].filter(({ status }) =>
    isActiveDealStatus(status),
  ),
);
