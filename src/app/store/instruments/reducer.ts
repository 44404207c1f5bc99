import { createReducer, on } from '@ngrx/store';
import { Instrument } from '@sdk/instruments/instrument';
import { withItems } from '../maps';
import {
  addInstruments,
  instrumentMissing,
  loadWidgetInstruments,
  sessionTradingEnded,
  sessionTradingStarted,
} from './actions';

/** The instruments that the app has met so far, by symbol. */
export interface InstrumentsState {
  instruments: ReadonlyMap<string, Instrument>;
  /** The last one that was to become the active instrument and could not be had. */
  missing: string | null;
  /** What it may have meant, by the ticker alone or in other capitals. */
  meant: string | null;
}

const initial: InstrumentsState = { instruments: new Map(), missing: null, meant: null };

export const instrumentsReducer = createReducer(
  initial,
  on(addInstruments, (state, { instruments }) =>
    instruments?.length
      ? { ...state, instruments: withItems(state.instruments, instruments, ({ symbol }) => symbol) }
      : state,
  ),
  on(loadWidgetInstruments, (state) => ({ ...state, missing: null, meant: null })),
  on(instrumentMissing, (state, { symbol, meant = null }) => ({ ...state, missing: symbol, meant })),
  on(sessionTradingStarted, (state, { symbols }) => withTradingHours(state, symbols, true)),
  on(sessionTradingEnded, (state, { symbols }) => withTradingHours(state, symbols, false)),
);

function withTradingHours(
  state: InstrumentsState,
  symbols: readonly string[],
  isTradingHours: boolean,
): InstrumentsState {
  const held = symbols.flatMap((symbol) => state.instruments.get(symbol) ?? []);
  const turned = held.filter((instrument) => instrument.isTradingHours !== isTradingHours);
  if (!turned.length) return state;
  const changed = turned.map(({ backingObject }) =>
    // the time that was known is that of this change, which may have come early
    Object.assign(new Instrument({ ...backingObject }), {
      isTradingHours,
      nextIsTradingHoursStateChange: null,
    }),
  );
  return { ...state, instruments: withItems(state.instruments, changed, ({ symbol }) => symbol) };
}
