/*
 * Turns advice actions into calls of the accounts service, and what comes back into further
 * actions. The requests are built by `adviceEffect`, which hands an answer to `answer` and an
 * error to `failureOf`; the reducer has raised a flag for the request by then, and the resulting
 * action takes it down again. The last effect sends no request: it moves the client on to his
 * watchlists once the plan exists.
 */
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import type { Action } from '@ngrx/store';
import { filter, map, type Observable, switchMap, take, tap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { fromHexString } from '@core/codec/instance-ids';
import { fill } from '@core/codec/record';
import { CoreStoreService } from '@core/state/core-store.service';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { VexoAdvisingAnswer } from '@sdk/accounts/advice';
import { injectCommands } from '@sdk/inject-commands';
import { answered, commandEffect, type Creator } from '../effects';
import { selectWatchlistId } from '../watchlists/actions';
import * as Advice from './actions';
import { failureOf } from './failure';
import { isAtFinalize, portfolioView, questionView, storedAnswers } from './model';

/**
 * What differs from one request to the next. `Trigger` is the action that starts it, `Answer` what
 * `ask` emits and `answer` turns into one action or several.
 */
interface AdviceEffect<Trigger, Answer> {
  request: Advice.AdviceRequest;
  ask: (accounts: AccountsService, trigger: Trigger) => Observable<Answer>;
  until?: readonly Creator[];
  answer: (answer: Answer) => Action | Action[];
}

/** Each request ends in its answer or a failure. It is sent once, and not before Ready: that would drop it. */
const adviceEffect = <Made extends Creator, Answer>(
  trigger: Made,
  { request, ask, ...rest }: AdviceEffect<ReturnType<Made>, Answer>,
) =>
  commandEffect<Made, Answer>(trigger, {
    ...rest,
    order: 'newest',
    // `inject` works only in an injection context, so the services are fetched here and not in the
    // returned function, which runs when an action arrives. Without `take(1)` a later emission of
    // `isReady$` would run `ask` again.
    call: () => {
      const accounts = injectCommands(AccountsService);
      const { isReady$ } = inject(CoreStoreService);
      return (action) =>
        isReady$.pipe(
          take(1),
          switchMap(() => ask(accounts, action)),
          answered(`The advice's request for "${request}"`),
        );
    },
    failure: failureOf(request),
  });

export const loadQuestionnaire$ = adviceEffect(Advice.loadQuestionnaire, {
  request: 'questions',
  ask: (accounts) => accounts.accountVexoadvisingQuestions(),
  answer: (questions) => Advice.updateQuestionnaire({ questionnaire: questions.map(questionView) }),
});

export const loadSelectedQuestionnaire$ = adviceEffect(Advice.loadSelectedQuestionnaire, {
  request: 'answers',
  ask: (accounts, { accountId }) => accounts.accountVexoadvisingGetAnswers({ accountId }),
  until: [Advice.clearAdvice, Advice.updateSelectedQuestionnaire],
  answer: (stored) => Advice.updateSelectedQuestionnaire({ questionnaire: storedAnswers(stored) }),
});

export const loadPortfolios$ = adviceEffect(Advice.loadPortfolios, {
  request: 'portfolios',
  ask: (accounts, { accountId, qa }) =>
    accounts.accountVexoadvisingPortfolios({
      accountId,
      answers: qa.map((answer) => fill(VexoAdvisingAnswer, answer)),
    }),
  until: [Advice.clearAdvice, Advice.loadPortfolio],
  // The order matters: the reducer takes the first portfolio as the chosen strategy.
  answer: (portfolios) => Advice.updatePortfolios({ portfolioPlans: portfolios.map(portfolioView) }),
});

/**
 * Fills the same `portfolioPlans` as the effect above, so each names the other's trigger in
 * `until`: a late answer to one must not replace the plans of the other.
 */
export const loadPortfolioById$ = adviceEffect(Advice.loadPortfolio, {
  request: 'portfolios',
  ask: (accounts, { id }) => accounts.accountVexoadvisingGetPortfolio({ id: fromHexString(id) }),
  until: [Advice.clearAdvice, Advice.loadPortfolios],
  answer: (portfolio) => Advice.updatePortfolio({ portfolioPlan: portfolioView(portfolio) }),
});

export const createInvestmentPlan$ = adviceEffect(Advice.createInvestmentPlan, {
  request: 'start',
  // An answer without a watchlist's id is filtered out before `answered` sees it, so it counts as
  // no answer.
  ask: (accounts, { model }) =>
    accounts.accountVexoadvisingSelect(model).pipe(
      map(({ watchlistId }) => watchlistId?.toHexString()),
      filter((wlId) => wlId !== undefined),
    ),
  // The watchlist is selected first, since the success action then leads the client to the page
  // that shows it.
  answer: (wlId) => [selectWatchlistId({ wlId }), Advice.createInvestmentPlanSuccess({ wlId })],
});

/**
 * `dispatch: false` is essential: the stream emits the success action itself, which would
 * otherwise be dispatched again without end.
 */
export const investmentPlanCreated$ = createEffect(
  () => {
    const router = inject(Router);
    return inject(Actions).pipe(
      ofType(Advice.createInvestmentPlanSuccess),
      // whoever has gone elsewhere meanwhile stays there
      filter(() => isAtFinalize(router.url)),
      tap(() => void router.navigate([AppRoutes.WATCHLISTS])),
    );
  },
  { functional: true, dispatch: false },
);
