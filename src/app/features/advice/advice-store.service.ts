/*
 * Stands between the advice screens and the NgRx store. Reads come out as signals or observables,
 * and the load, update, create and close methods turn their arguments into one dispatched action
 * each. A dispatch returns nothing, so callers learn the outcome from signals such as model, plans
 * and awaited. No state of its own is kept here.
 */
import { Injectable, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { ZERO, fromHexString } from '@core/codec/instance-ids';
import { fill } from '@core/codec/record';
import { CoreStoreService } from '@core/state/core-store.service';
import { Account } from '@sdk/accounts/account';
import { VexoAdvisingSelection } from '@sdk/accounts/advice';
import { updateServerAccount } from '@store/accounts/actions';
import { selectCurrentAccount, selectCurrentAccountId } from '@store/accounts/selectors';
import * as Advice from '@store/advice/actions';
import { type AdviceAnswer, type AdviceAnswers, inStepOrder } from '@store/advice/model';
import type { AdviceCaptureModel } from '@store/advice/reducer';
import {
  selectAwaitedAdvice,
  selectCaptureModel,
  selectOwnPlanId,
  selectPortfolioPlans,
  selectQuestionnaire,
} from '@store/advice/selectors';
import { loadPositions } from '@store/positions/actions';
import { selectDealPrices, selectDealsError, selectDealsForSymbols } from '@store/positions/selectors';

/** All that the screens of the advice read of the store and ask of it. */
@Injectable({ providedIn: 'root' })
export class AdviceStoreService {
  private readonly store = inject(Store);
  private readonly translations = inject(TranslateService);

  readonly connectionReady$ = inject(CoreStoreService).isReady$;
  /**
   * filter(Boolean) drops null, undefined and 0, so a subscriber waits until an account is
   * selected. The outlet takes just the first value and relies on this.
   */
  readonly currentAccountId$ = this.store.select(selectCurrentAccountId).pipe(filter(Boolean));
  readonly vexoadvisingModel$ = this.store.select(selectCaptureModel);

  readonly currentAccount = this.store.selectSignal(selectCurrentAccount);
  readonly ownPlanId = this.store.selectSignal(selectOwnPlanId);
  readonly model = this.store.selectSignal(selectCaptureModel);
  readonly questions = this.store.selectSignal(selectQuestionnaire);
  readonly plans = this.store.selectSignal(selectPortfolioPlans);
  readonly awaited = this.store.selectSignal(selectAwaitedAdvice);
  readonly loadedDeals = this.store.selectSignal(selectDealPrices);
  readonly dealsError = this.store.selectSignal(selectDealsError);

  /**
   * Undefined both while no plans are loaded and when none has this id. Whoever must tell the two
   * apart looks at awaited as well.
   */
  plan(id: string | undefined) {
    return this.plans()?.find((plan) => plan.id === id);
  }

  /**
   * Makes a new signal at each call, bound to these symbols. Call it within a computed, as the
   * plan view does, so that a new one is made when the symbols change.
   */
  planDeals(symbols: readonly string[]) {
    return this.store.selectSignal(selectDealsForSymbols({ symbols }));
  }

  loadQuestionnaire(): void {
    this.store.dispatch(Advice.loadQuestionnaire());
  }

  loadQuestionnaireById(accountId: number): void {
    this.store.dispatch(Advice.loadSelectedQuestionnaire({ accountId }));
  }

  /**
   * A Map iterates in order of insertion, not of step, hence inStepOrder before the answers go
   * out.
   */
  loadPortfolios(accountId: number, questionnaire: AdviceAnswers): void {
    this.store.dispatch(Advice.loadPortfolios({ accountId, qa: inStepOrder(questionnaire) }));
  }

  loadPortfolioById(id: string): void {
    this.store.dispatch(Advice.loadPortfolio({ id }));
  }

  loadPositions(accountId: number): void {
    this.store.dispatch(loadPositions({ accountId }));
  }

  updateTermsAndConditions(agreement: boolean): void {
    this.store.dispatch(Advice.updateTermsAndConditions({ agreement }));
  }

  /** `step` counts from 0. */
  updateSetupOption(step: number, qa: AdviceAnswer): void {
    this.store.dispatch(Advice.updateSelectedQaOption({ step, qa }));
  }

  /**
   * Without arguments both id and name go out undefined, which is how the portfolio screen drops a
   * selection.
   */
  updateSetupStrategy(id?: string, name?: string): void {
    this.store.dispatch(Advice.updateSelectedStrategy({ id, name }));
  }

  updateAccount(accountId: number): void {
    this.store.dispatch(Advice.updateSelectedAccount({ accountId }));
  }

  /**
   * The default is made anew at each call, so no two calls share a Map. The welcome screen uses it
   * to start with no answers.
   */
  updateQuestionnaireModel(questionnaire: AdviceAnswers = new Map()): void {
    this.store.dispatch(Advice.updateSelectedQuestionnaire({ questionnaire }));
  }

  /**
   * Callers set the account again with updateAccount right after this.
   */
  clearStore(): void {
    this.store.dispatch(Advice.clearAdvice());
  }

  /**
   * Expects a chosen strategy, which the finalize screen checks first. The watchlist's name is
   * translated here, so it is stored in the language in use at this moment and does not follow a
   * later switch.
   */
  createInvestmentPlan({ accountId, strategy, strategyName }: AdviceCaptureModel): void {
    const model = fill(VexoAdvisingSelection, {
      accountId: accountId ?? null,
      portfolioId: fromHexString(strategy),
      watchlistName: this.translations.instant(`vexoadv.${strategyName}.name`),
    });
    this.store.dispatch(Advice.createInvestmentPlan({ model }));
  }

  /**
   * The id is the account's, not the plan's: a plan is closed by updating its account with ZERO as
   * the portfolio id.
   */
  closeInvestmentPlan(id: number): void {
    this.store.dispatch(
      updateServerAccount({ account: fill(Account, { id, vexoadvisingPortfolioId: ZERO }) }),
    );
  }
}
