/*
 * Reads the `instruments` slice through memoized selectors, so a change to another slice gives the
 * same results as before.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { Instrument } from '@sdk/instruments/instrument';
import type { InstrumentsState } from './reducer';

export const selectInstrumentsState = createFeatureSelector<InstrumentsState>('instruments');
export const selectInstruments = createSelector(selectInstrumentsState, (state) => state.instruments);

export const selectMissingInstrument = createSelector(selectInstrumentsState, (state) => state.missing);
export const selectMeantInstrument = createSelector(selectInstrumentsState, (state) => state.meant);

/**
 * Each call makes a new selector with a memo of its own, so keep the result for reuse.
 */
export const selectInstrument = ({ symbol }: { readonly symbol: string | null }) =>
  createSelector(selectInstruments, (instruments): Instrument | undefined => instruments.get(symbol ?? ''));
