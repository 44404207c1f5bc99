import { createReducer, on } from '@ngrx/store';
import type { CurrencyRate } from '@sdk/wallet/currency';
import { updateConversions } from './actions';

/** The last rate of each pair, by the profit currency followed by the account's. */
export type ConversionState = Readonly<Record<string, CurrencyRate>>;

const initial: ConversionState = {};

export const conversionReducer = createReducer(
  initial,
  on(updateConversions, (state, { rates }) => ({
    ...state,
    ...Object.fromEntries(rates.map((rate) => [`${rate.name1}${rate.name2}`, rate])),
  })),
);
