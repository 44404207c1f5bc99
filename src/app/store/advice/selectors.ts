/*
 * Gives the screens the parts of the advice state; the id of the client's own plan comes from his
 * current account instead.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import { selectCurrentAccount } from '../accounts/selectors';
import type { AdviceState } from './reducer';

/**
 * Must match the key under which the reducer is registered, or the selectors below would read from
 * undefined.
 */
const selectAdviceState = createFeatureSelector<AdviceState>('vexoAdvising');

export const selectCaptureModel = createSelector(selectAdviceState, (state) => state.captureModel);
export const selectQuestionnaire = createSelector(selectAdviceState, (state) => state.questionnaire);
export const selectPortfolioPlans = createSelector(selectAdviceState, (state) => state.portfolioPlans);
export const selectAwaitedAdvice = createSelector(selectAdviceState, (state) => state.awaited);

/** The portfolio of the current account's plan; nothing without a plan. */
export const selectOwnPlanId = createSelector(selectCurrentAccount, (account) => {
  const id = account?.vexoadvisingPortfolioId;
  // A missing id and one for which `isZero` holds both end as undefined.
  return (!id?.isZero() && id?.toHexStringOrNull()) || undefined;
});
