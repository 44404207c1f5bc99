/*
 * Declares the requests for trading rules and their outcomes, both for the rules of an account and
 * for default rules, which name no account.
 */
import { createAction, props } from '@ngrx/store';
import type { InstrumentRule } from '@sdk/accounts/instrument-rule';

/** For the current account unless told otherwise. */
export const loadInstrumentRule = createAction(
  '[Instrument Rule] load rule',
  props<{ symbol: string; accountId?: number }>(),
);
/**
 * The account id tells which failed loads the new rules make good.
 */
export const addInstrumentRules = createAction(
  '[Instrument Rule] add rules',
  props<{ rules: readonly InstrumentRule[]; accountId: number }>(),
);
/**
 * Holds an entry for each symbol asked for, since a request for several fails as a whole.
 */
export const addInstrumentRulesError = createAction(
  '[Instrument Rule] add rules error',
  props<{ ruleErrors: readonly { symbol: string; accountId: number }[] }>(),
);
export const loadDefaultInstrumentRule = createAction(
  '[Instrument Rule] load default rule',
  props<{ symbol: string }>(),
);
export const addDefaultInstrumentRule = createAction(
  '[Instrument Rule] add default rule',
  props<{ rule: InstrumentRule }>(),
);
