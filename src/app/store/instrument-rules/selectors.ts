/*
 * Builds selectors for one symbol or one order over the two rule slices, and joins the rule with
 * the instrument, the account and its volume to tell why an order is blocked. An order counts as
 * closing when the account is in netting mode and there is closable volume in the opposite
 * direction. Each call makes a new selector with a memory of its own, so keep the one you made
 * instead of calling again for each read.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import { oppositeOf } from '@sdk/trading/enums';
import {
  selectCurrentAccount,
  selectCurrentAccountId,
  selectCurrentAccountStats,
} from '../accounts/selectors';
import { selectInstrument } from '../instruments/selectors';
import { selectClosableVolume } from '../orders/selectors';
import { type IntendedOrder, orderBlockReason } from './model';
import { type DefaultInstrumentRulesState, type InstrumentRulesState, ruleErrorKey } from './reducer';

export const selectInstrumentRulesState = createFeatureSelector<InstrumentRulesState>('instrumentRules');
const selectDefaultRules = createFeatureSelector<DefaultInstrumentRulesState>('defaultInstrumentRules');

interface OfSymbol {
  readonly symbol: string;
}

/** What the current account may trade of the instrument. */
export const selectInstrumentRule = ({ symbol }: OfSymbol) =>
  createSelector(selectInstrumentRulesState, ({ rules }) => rules.get(symbol));

/**
 * The account's own rule wins, and the default fills in while there is none. The check of an order
 * reads the account's rule alone.
 */
export const selectInstrumentRuleOrDefault = ({ symbol }: OfSymbol) =>
  createSelector(
    selectInstrumentRule({ symbol }),
    selectDefaultRules,
    (rule, { defaultRules }) => rule ?? defaultRules.get(symbol),
  );

/**
 * The key names the current account, so a failure on account 1 doesn't show while account 2 is
 * current.
 */
export const selectInstrumentRuleInError = ({ symbol }: OfSymbol) =>
  createSelector(selectInstrumentRulesState, selectCurrentAccountId, ({ rulesInError }, accountId) =>
    rulesInError.has(ruleErrorKey(symbol, accountId)),
  );

/** Why the order can't be placed now; nothing when it can. */
export const selectOrderBlockReason = (order: IntendedOrder) =>
  createSelector(
    selectInstrument(order),
    selectInstrumentRule(order),
    selectCurrentAccount,
    selectCurrentAccountStats,
    selectClosableVolume({ symbol: order.symbol, direction: oppositeOf(order.direction) }),
    (instrument, rule, account, stats, closable) =>
      orderBlockReason(order, {
        instrument,
        rule,
        balance: stats?.balance?.value,
        isClosing: !!account?.nettingMode && closable > 0,
      }),
  );
