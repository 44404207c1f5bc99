import { createFeatureSelector, createSelector } from '@ngrx/store';
import { type CurrencyPair, pairKey } from './model';
import type { ConversionState } from './reducer';

export const selectConversionState = createFeatureSelector<ConversionState>('conversionState');

/** What converts a profit into the account's currency; none until the first rate of a held pair has come. */
export const selectConversionRate = (pair: CurrencyPair) =>
  createSelector(selectConversionState, (rates) => rates[pairKey(pair)]);
