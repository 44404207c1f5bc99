import { createAction, props } from '@ngrx/store';
import type { Instrument } from '@sdk/instruments/instrument';

export const addInstruments = createAction(
  '[Instrument] add instruments',
  props<{ instruments: readonly Instrument[] | null }>(),
);
/** Fetches those that the store neither holds nor waits for. */
export const loadInstruments = createAction(
  '[Instrument] load instruments',
  props<{ symbols: readonly string[] }>(),
);
/** Fetches the instrument and makes it the active one. */
export const loadWidgetInstruments = createAction(
  '[Instrument] load widget instruments',
  props<{ symbol: string }>(),
);
/** The server has no such instrument, or didn't say. "tsla" may have meant "TSLA.nq". */
export const instrumentMissing = createAction(
  '[Instrument] missing',
  props<{ symbol: string; meant?: string | null | undefined }>(),
);
export const sessionTradingStarted = createAction(
  '[Instrument] symbol trading started',
  props<{ symbols: readonly string[] }>(),
);
export const sessionTradingEnded = createAction(
  '[Instrument] symbol trading ended',
  props<{ symbols: readonly string[] }>(),
);
