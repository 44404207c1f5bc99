/*
 * Keeps trading rules by symbol in two slices: those of the current account, with a record of
 * failed loads, and the default ones. New rules are merged into what is held, and a change of
 * account empties both maps. The failed loads outlast such a change, because their keys name the
 * account.
 */
import { createReducer, on } from '@ngrx/store';
import { sessionUpdate } from '@core/state/actions';
import type { InstrumentRule } from '@sdk/accounts/instrument-rule';
import { changeCurrentAccount } from '../accounts/actions';
import { withItems } from '../maps';
import { addDefaultInstrumentRule, addInstrumentRules, addInstrumentRulesError } from './actions';

type Rules = ReadonlyMap<string, InstrumentRule>;
/**
 * Shared by the initial states and the resets, so resetting an empty slice keeps the same map and
 * wakes no selector that reads it.
 */
const noRules: Rules = new Map();

/** What the current account may trade, by symbol. */
export interface InstrumentRulesState {
  rules: Rules;
  /** The rules that could not be loaded, by `ruleErrorKey`. */
  rulesInError: ReadonlySet<string>;
}

/**
 * EURUSD on account 7 gives `EURUSD-7`. The reducer and the selector must both build their keys
 * here, or errors would not be found.
 */
export const ruleErrorKey = (symbol: string | null, accountId: number | null) => `${symbol}-${accountId}`;

const initial: InstrumentRulesState = { rules: noRules, rulesInError: new Set() };

export const instrumentRulesReducer = createReducer(
  initial,
  on(addInstrumentRules, (state, { rules, accountId }) => {
    // A loaded rule clears its own error on its own account: EURUSD for account 7 removes
    // `EURUSD-7` and leaves `EURUSD-8`.
    const loaded = new Set(rules.map(({ instrument }) => ruleErrorKey(instrument, accountId)));
    return {
      rules: withItems(state.rules, rules, ({ instrument }) => instrument),
      rulesInError: new Set([...state.rulesInError].filter((key) => !loaded.has(key))),
    };
  }),
  on(addInstrumentRulesError, (state, { ruleErrors }) => ({
    ...state,
    rulesInError: new Set([
      ...state.rulesInError,
      ...ruleErrors.map(({ symbol, accountId }) => ruleErrorKey(symbol, accountId)),
    ]),
  })),
  on(changeCurrentAccount, (state) => ({ ...state, rules: noRules })),
  on(sessionUpdate, (state, { authResponse }) => (authResponse ? state : initial)),
);

export interface DefaultInstrumentRulesState {
  defaultRules: Rules;
}

export const defaultInstrumentRulesReducer = createReducer<DefaultInstrumentRulesState>(
  { defaultRules: noRules },
  on(addDefaultInstrumentRule, ({ defaultRules }, { rule }) => ({
    defaultRules: withItems(defaultRules, [rule], ({ instrument }) => instrument),
  })),
  on(changeCurrentAccount, () => ({ defaultRules: noRules })),
);
