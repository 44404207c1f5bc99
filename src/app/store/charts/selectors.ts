/*
 * Reads the chart state for the views and completes a symbol's settings from the `DEFAULT` entry
 * and the built-in values.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import { selectActiveInstrument } from '@core/state/selectors';
import { DEFAULT, settingsFor } from './model';
import type { ChartState } from './reducer';

/**
 * The name has to match the key under which the reducer is registered.
 */
const selectChartState = createFeatureSelector<ChartState>('chartState');

export const selectLastReceivedChartData = createSelector(
  selectChartState,
  (state) => state.lastReceivedChartData,
);
export const selectChartIndicators = createSelector(selectChartState, (state) => state.indicators);
export const selectChartSettings = createSelector(selectChartState, (state) => state.settings);

/**
 * Each call makes a new selector with a memory of its own, so keep the result instead of calling
 * this for each read. A change to another symbol's entry also yields a new, equal object.
 */
export const selectChartSettingsForSymbol = ({ symbol }: { readonly symbol: string }) =>
  createSelector(selectChartSettings, (settings) => settingsFor(settings, symbol));

const selectDefaults = selectChartSettingsForSymbol({ symbol: DEFAULT });
export const selectCrosshairMode = createSelector(selectDefaults, ({ crossHairMode }) => crossHairMode);
export const selectShowDeals = createSelector(selectDefaults, ({ showDeals }) => showDeals);
export const selectShowOrders = createSelector(selectDefaults, ({ showOrders }) => showOrders);

/**
 * With no active instrument these are the default settings, so views needn't handle a missing
 * value.
 */
export const selectActiveInstrumentChartSettings = createSelector(
  selectChartSettings,
  selectActiveInstrument,
  (settings, active) => settingsFor(settings, active?.symbol ?? DEFAULT),
);
export const selectActiveInstrumentWithChartSettings = createSelector(
  selectActiveInstrument,
  selectActiveInstrumentChartSettings,
  (instrumentFeed, settings) => ({ instrumentFeed, settings }),
);
