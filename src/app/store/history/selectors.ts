/*
 * Reads the single parts of the history state, some for display and some for the effects that load
 * it.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { TradeHistoryState } from './reducer';

const selectHistoryState = createFeatureSelector<TradeHistoryState>('tradeHistoryState');

/** Absent before the first page. */
export const selectHistoryItems = createSelector(selectHistoryState, (state) => state.itemsToDisplay);
/** Only the rows of closed deals have an id. */
export const selectHistoryItemById = ({ id }: { readonly id: string }) =>
  createSelector(selectHistoryItems, (items) => items?.find((item) => item.id === id));

export const selectTradesSum = createSelector(selectHistoryState, (state) => state.tradesSum);
export const selectTransactionsSum = createSelector(selectHistoryState, (state) => state.transSum);
export const selectPaymentsSum = createSelector(selectHistoryState, (state) => state.paymentsSum);

/**
 * With the bottomed flags, this decides what the next page asks for, and whether it asks at all.
 */
export const selectHistoryRest = createSelector(selectHistoryState, (state) => state.rest);
export const selectHistoryBottomed = createSelector(selectHistoryState, (state) => state.collectionsBottomed);
export const selectHistoryPeriod = createSelector(selectHistoryState, (state) => state.historyPeriod);
/**
 * A new value is merely stored: the rows shown keep their order until the history is loaded anew.
 */
export const selectHistorySorting = createSelector(selectHistoryState, (state) => state.historySorting);
/**
 * Set when a page or the sums fail; beginning a load or setting a period clears it.
 */
export const selectHistoryError = createSelector(selectHistoryState, (state) => state.isError);
