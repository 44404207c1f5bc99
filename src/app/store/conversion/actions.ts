import { createAction, props } from '@ngrx/store';
import type { CurrencyRate } from '@sdk/wallet/currency';
import type { CurrencyPair } from './model';

/** One more holder of the pair's rate; the same screen gives it back. Nothing to convert, nothing is held. */
export const subscribeConversion = createAction(
  '[Conversion] get conversion on demand subscribe',
  props<CurrencyPair>(),
);
export const unsubscribeConversion = createAction(
  '[Conversion] get conversion on demand unsubscribe',
  props<CurrencyPair>(),
);
export const updateConversions = createAction(
  '[Conversion] update by servers conversions',
  props<{ rates: readonly CurrencyRate[] }>(),
);
