/*
 * Shows the account's own plan with the deals in its instruments, and lets the client close it or
 * choose another. The plan id in the store decides what is shown, and an effect brings the address
 * in line with it. Data is requested through load(), which runs when the connection is ready, on a
 * retry and when the address and the store disagree. Closing asks for confirmation and resets the
 * model; choosing fetches the stored answers and then moves on to the portfolios.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, distinctUntilChanged, map, of, skip, take } from 'rxjs';
import { answerOf } from '@core/network/answer-of';
import { ANALYTICS } from '@core/tokens';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { injectSendOnce } from '@ui/actions/send-once';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { DealListComponent } from '@ui/deal-list/deal-list.component';
import { ListStateComponent } from '@ui/lists/list-state.component';
import { ModalService } from '@ui/modal/modal.service';
import { PageComponent } from '@ui/page/page.component';
import { ErrorComponent, retrying } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { AdviceNavigationService } from '../advice-navigation.service';
import { AdviceStoreService } from '../advice-store.service';
import { CompositionComponent } from '../portfolios/composition.component';

const closing = {
  titleText: 'vexoadv.close-strategy',
  descriptionText: 'vexoadv.close-warning',
  buttonText: 'vexoadv.close-strategy',
  backBtnText: 'utils.back',
};

/** The plan that stands, with the account's positions in its instruments. */
@Component({
  selector: 'kx-vexoadvising-view',
  imports: [
    BackButtonComponent,
    BusyLabelComponent,
    CompositionComponent,
    DealListComponent,
    ErrorComponent,
    IonButton,
    ListStateComponent,
    LoaderComponent,
    PageComponent,
    ProcessingActionDirective,
    TranslatePipe,
  ],
  templateUrl: './plan-view.component.html',
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlanViewComponent {
  private readonly life = inject(DestroyRef);
  private readonly sendOnce = injectSendOnce();
  private readonly modals = inject(ModalService);
  /**
   * paramMap emits on subscription, so requireSync holds and the signal has a value from the
   * start. It has to be a signal because the router keeps this component when just the id in the
   * address changes.
   */
  private readonly parameters = toSignal(inject(ActivatedRoute).paramMap, { requireSync: true });
  protected readonly storeService = inject(AdviceStoreService);
  protected readonly helperService = inject(AdviceNavigationService);

  protected readonly retry = retrying(() => this.load());
  protected readonly plan = computed(() => this.storeService.plan(this.storeService.ownPlanId()));
  protected readonly isAwaited = computed(() => Object.values(this.storeService.awaited()).includes(true));
  /**
   * A signal that holds a signal, since planDeals makes a new one for each list of symbols. Until
   * the plan is loaded the list is empty.
   */
  private readonly dealsOfPlan = computed(() =>
    this.storeService.planDeals(this.plan()?.investmentPositions.map(({ instrument }) => instrument) ?? []),
  );
  /**
   * The first call fetches the current signal, the second its value. Both are tracked, so a new
   * plan and new deals alike reach the template.
   */
  protected readonly deals = computed(() => this.dealsOfPlan()());
  /** The client wants another portfolio, and the answers for that have not come yet. */
  private isChoosing = false;

  constructor() {
    void inject(ANALYTICS).logScreenView('Vexoadvising View');
    this.storeService.connectionReady$.pipe(takeUntilDestroyed()).subscribe(() => this.load());
    // the history, or another device, may have left him at a plan that no longer stands
    effect(() => {
      const planId = this.storeService.ownPlanId();
      // Without an account a missing plan id proves nothing, so the effect waits. With the address
      // at 'a' and the store at 'b', it loads and moves to 'b'; with no plan left, it goes to the
      // terms.
      if (!this.storeService.currentAccount() || planId === this.parameters().get('id')) return;
      // load() reads the plan and the awaited requests. Tracked, these would run the effect again
      // whenever a request starts or ends.
      untracked(() => {
        if (!planId) return this.helperService.navigateToTermsAndConditions();
        this.load();
        void this.helperService.navigateToPortfolioView(planId);
      });
    });
  }

  /**
   * Setting the terms to false has a second effect: back() on the portfolio screen then returns to
   * the plan instead of the questions.
   */
  protected chooseInvestmentPlan(): void {
    const accountId = this.storeService.currentAccount()?.id;
    if (!accountId || this.isChoosing) return;
    // Stays set for the life of this component: a second press does nothing, and load() asks for
    // the answers instead of the plan.
    this.isChoosing = true;
    // a questionnaire that he has begun beside the plan ends here: only the stored answers count
    this.storeService.updateTermsAndConditions(false);
    this.storeService.loadQuestionnaire();
    this.storeService.loadQuestionnaireById(accountId);
    // The model's present answers arrive first and are skipped; the next different Map moves the
    // client on. For the answers A, A, B, where the second A comes from a change elsewhere in the
    // model, only B counts. Subscribing after the dispatches puts whatever they change at once
    // into the skipped value.
    this.storeService.vexoadvisingModel$
      .pipe(
        map(({ questionnaire }) => questionnaire),
        distinctUntilChanged(),
        skip(1),
        take(1),
        takeUntilDestroyed(this.life),
      )
      .subscribe(() => void this.helperService.navigateToPortfolioSelection());
  }

  protected readonly closeInvestmentPlan = async (): Promise<void> => {
    // Read before the dialog opens, so that the plan closed is that of the account the client was
    // asked about, even if the current account changes meanwhile.
    const accountId = this.storeService.currentAccount()?.id;
    if (!(await answerOf(this.modals.showInfoModal({ props: { info: closing } })))) return;
    await this.sendOnce({
      name: 'vexoadv.close-strategy',
      // the store tells what becomes of it
      request: defer(() => {
        if (accountId) this.closePlanOf(accountId);
        return of(true);
      }),
      isToast: true,
    });
  };

  private closePlanOf(accountId: number): void {
    // The order matters: the model is cleared before the account is set and the questionnaire
    // requested, so that clearing cannot undo either.
    this.storeService.closeInvestmentPlan(accountId);
    this.storeService.clearStore();
    this.storeService.updateAccount(accountId);
    this.storeService.loadQuestionnaire();
    this.helperService.navigateToTermsAndConditions();
  }

  /** Asks for whatever is neither there nor on its way. */
  private load(): void {
    const { storeService } = this;
    const [accountId, planId] = [storeService.currentAccount()?.id, storeService.ownPlanId()];
    if (!accountId || !planId) return;
    storeService.loadPositions(accountId);
    const awaited = storeService.awaited();
    // While the client is choosing, a renewed connection repeats the request for the answers if
    // none is under way. The subscription in chooseInvestmentPlan is still waiting for them.
    if (this.isChoosing) {
      if (!awaited.answers) storeService.loadQuestionnaireById(accountId);
    } else if (!this.plan() && !awaited.portfolios) {
      storeService.loadPortfolioById(planId);
    }
  }
}
