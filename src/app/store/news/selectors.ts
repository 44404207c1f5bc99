/*
 * Gives the news and their error flag separately, so that a change of one doesn't notify readers
 * of the other.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { InstrumentNewsState } from './reducer';

export const selectInstrumentNewsState = createFeatureSelector<InstrumentNewsState>('instrumentNewsState');
export const selectInstrumentNews = createSelector(selectInstrumentNewsState, (state) => state.news);
export const selectInstrumentNewsError = createSelector(selectInstrumentNewsState, (state) => state.error);
