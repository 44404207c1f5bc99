/*
 * Holds what has been loaded for the advice, what the client has chosen and which requests are
 * under way. The handlers, apart from the one for `clearAdvice`, build on three helpers: `asked`
 * raises a request's flag, `ended` lowers it on an answer or a failure, and `chosen` merges a
 * choice into the capture model. They return copies and leave the former state as it was.
 */
import { createReducer, on } from '@ngrx/store';
import * as Advice from './actions';
import type { AdviceAnswers, AdvicePortfolioView, AdviceQuestionView } from './model';

/** What the client has chosen on the way to an investment plan. */
export interface AdviceCaptureModel {
  termsAck: boolean;
  /**
   * The answers. They outlast a new load of the questions, but the ones kept by the server replace
   * the whole map.
   */
  questionnaire: AdviceAnswers;
  accountId?: number;
  /** The portfolio's id as 24 hexadecimal characters, and its name. */
  strategy?: string | undefined;
  strategyName?: string | undefined;
}

export interface AdviceState {
  captureModel: AdviceCaptureModel;
  /**
   * The questions, unlike the field of the same name in the capture model. Undefined from the
   * start of a load until its answer, and after a failure.
   */
  questionnaire?: readonly AdviceQuestionView[] | undefined;
  /** Those proposed, or the one of the account's plan; empty while they load. */
  portfolioPlans?: readonly AdvicePortfolioView[] | undefined;
  /** The requests that are on their way. */
  awaited: Readonly<Partial<Record<Advice.AdviceRequest, boolean>>>;
}
/**
 * `updatePortfolio` merges this capture model in to clear terms and answers; the account isn't
 * part of it and is therefore kept.
 */
const initial: AdviceState = { captureModel: { termsAck: false, questionnaire: new Map() }, awaited: {} };

/**
 * The helpers are constants declared further down, which works because the handlers run only after
 * the module has loaded. An empty list of proposals sets strategy and name to undefined, so no
 * earlier choice remains. A new answer goes into a copy of the map, since selectors notice a
 * change by its reference.
 */
export const adviceReducer = createReducer(
  initial,
  on(Advice.loadQuestionnaire, (state) => ({
    ...asked(state, 'questions'),
    questionnaire: undefined,
    portfolioPlans: undefined,
  })),
  on(Advice.updateQuestionnaire, (state, { questionnaire }) => ({
    ...ended(state, 'questions'),
    questionnaire,
  })),
  on(Advice.loadSelectedQuestionnaire, (state) => asked(state, 'answers')),
  on(Advice.updateSelectedQuestionnaire, (state, { questionnaire }) =>
    chosen(ended(state, 'answers'), { questionnaire }),
  ),

  on(Advice.loadPortfolios, Advice.loadPortfolio, (state) => ({
    ...asked(state, 'portfolios'),
    portfolioPlans: [],
  })),
  on(Advice.updatePortfolios, (state, { portfolioPlans }) =>
    chosen(
      { ...ended(state, 'portfolios'), portfolioPlans },
      { strategy: portfolioPlans[0]?.id, strategyName: portfolioPlans[0]?.name },
    ),
  ),
  on(Advice.updatePortfolio, (state, { portfolioPlan }) =>
    chosen({ ...ended(state, 'portfolios'), portfolioPlans: [portfolioPlan] }, initial.captureModel),
  ),

  on(Advice.updateTermsAndConditions, (state, { agreement }) => chosen(state, { termsAck: agreement })),
  on(Advice.updateSelectedQaOption, (state, { step, qa }) =>
    chosen(state, { questionnaire: new Map(state.captureModel.questionnaire).set(step, qa) }),
  ),
  on(Advice.updateSelectedAccount, (state, { accountId }) => chosen(state, { accountId })),
  on(Advice.updateSelectedStrategy, (state, { id, name }) =>
    chosen(state, { strategy: id, strategyName: name }),
  ),

  on(Advice.createInvestmentPlan, (state) => asked(state, 'start')),
  on(Advice.createInvestmentPlanSuccess, (state) => ended(state, 'start')),
  on(Advice.adviceFailed, (state, { request }) => ended(state, request)),
  on(Advice.clearAdvice, () => initial),
);

/**
 * Merges one level deep: a given map replaces the old one, and a key given as undefined overwrites
 * its value.
 */
const chosen = (state: AdviceState, choice: Partial<AdviceCaptureModel>): AdviceState => ({
  ...state,
  captureModel: { ...state.captureModel, ...choice },
});

/**
 * An ended request keeps its key with the value false, so readers must test the value and not the
 * presence of the key.
 */
const awaiting =
  (isAwaited: boolean) =>
  (state: AdviceState, request: Advice.AdviceRequest): AdviceState => ({
    ...state,
    awaited: { ...state.awaited, [request]: isAwaited },
  });
const asked = awaiting(true);
const ended = awaiting(false);
