/*
 * Names the events by which the advice screens, effects and reducer work together. A `load…`
 * action or `createInvestmentPlan` makes an effect send a request; the matching `update…` or
 * `…Success` action carries the answer into the state, and `adviceFailed` ends a request that got
 * none. The actions for the terms, an option, an account or a strategy carry a choice of the
 * client, which the reducer merges into its capture model.
 */
import { createAction, props } from '@ngrx/store';
import type { VexoAdvisingSelection } from '@sdk/accounts/advice';
import type { AdviceAnswer, AdviceAnswers, AdvicePortfolioView, AdviceQuestionView } from './model';

export const loadQuestionnaire = createAction('[VexoAdvising] Load Questionnaire Collection');
export const updateQuestionnaire = createAction(
  '[VexoAdvising] Update Questionnaire Collection',
  props<{ questionnaire: readonly AdviceQuestionView[] }>(),
);
/** The answers that the server keeps for an account. */
export const loadSelectedQuestionnaire = createAction(
  '[VexoAdvising] Load Selected QA Collection',
  props<{ accountId: number }>(),
);
export const updateSelectedQuestionnaire = createAction(
  '[VexoAdvising] Update Selected QA Collection',
  props<{ questionnaire: AdviceAnswers }>(),
);

/**
 * The answers are sent in the order given here; `inStepOrder` makes such a list from the map in
 * the state.
 */
export const loadPortfolios = createAction(
  '[VexoAdvising] Load Portfolio Collection',
  props<{ accountId: number; qa: readonly AdviceAnswer[] }>(),
);
export const updatePortfolios = createAction(
  '[VexoAdvising] Update Portfolio Collection',
  props<{ portfolioPlans: readonly AdvicePortfolioView[] }>(),
);
/** The portfolio of a plan that stands. */
export const loadPortfolio = createAction('[VexoAdvising] Load Portfolio', props<{ id: string }>());
export const updatePortfolio = createAction(
  '[VexoAdvising] Update Portfolio',
  props<{ portfolioPlan: AdvicePortfolioView }>(),
);

export const updateTermsAndConditions = createAction(
  '[VexoAdvising] Update VexoAdvising Model Terms and Conditions',
  props<{ agreement: boolean }>(),
);
/**
 * `step` is the question's place from 0, the key in the map of answers, whereas `canContinue`
 * counts its steps from 1.
 */
export const updateSelectedQaOption = createAction(
  '[VexoAdvising] Update VexoAdvising Model QA',
  props<{ step: number; qa: AdviceAnswer }>(),
);
export const updateSelectedAccount = createAction(
  '[VexoAdvising] Update VexoAdvising Model Account',
  props<{ accountId: number }>(),
);
export const updateSelectedStrategy = createAction(
  '[VexoAdvising] Update VexoAdvising Model Strategy',
  props<{ id: string | undefined; name: string | undefined }>(),
);

export const createInvestmentPlan = createAction(
  '[VexoAdvising] VexoAdvising Create Investment Plan',
  props<{ model: VexoAdvisingSelection }>(),
);
export const createInvestmentPlanSuccess = createAction(
  '[VexoAdvising] VexoAdvising Create Investment Plan Success',
  props<{ wlId: string }>(),
);
export const clearAdvice = createAction('[VexoAdvising] Clean Store');

/**
 * These names are also the keys of `awaited` in the state. 'portfolios' serves both the proposals
 * and the single portfolio of a plan.
 */
export type AdviceRequest = 'questions' | 'answers' | 'portfolios' | 'start' | 'close';

/** Refused by the server, or lost with the line: then nobody knows what has become of it. */
export const adviceFailed = createAction(
  '[VexoAdvising] Request Failed',
  props<{ request: AdviceRequest; isLost: boolean }>(),
);
