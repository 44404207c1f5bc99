/*
 * Leads the client through the questionnaire, one question at a time. The number in the address is
 * the only record of the position: question, answer and the state of the button are all computed
 * from it and from the store, so moving on or back means navigating. Questions are loaded once the
 * connection is ready, and a number that fits no question sends the client to the terms. Steps
 * count from 1, while the list of questions and the answers count from 0, hence the `step() - 1`
 * throughout.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { ANALYTICS } from '@core/tokens';
import { canContinue } from '@store/advice/model';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { PageComponent } from '@ui/page/page.component';
import { ErrorComponent, retrying } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { AdviceNavigationService } from '../advice-navigation.service';
import { AdviceStoreService } from '../advice-store.service';
import { QaSelectionComponent } from './qa-selection.component';

/** One question a page; the address has its number. */
@Component({
  selector: 'kx-vexoadvising-question-options',
  imports: [
    BackButtonComponent,
    ErrorComponent,
    IonButton,
    LoaderComponent,
    PageComponent,
    QaSelectionComponent,
    TranslatePipe,
  ],
  template: `
    <kx-page>
      <kx-back-button back label="utils.back" (click)="back()" />
      @if (qa(); as qa) {
        @let answer = answers().get(step() - 1);
        <h1 class="-mb-3 text-sm text-medium">{{ 'vexoadv.question-x' | translate: { idx: step() } }}</h1>
        <kx-qaselection
          [data]="qa"
          [selected]="answer"
          (optionSelected)="storeService.updateSetupOption(step() - 1, $event)"
        />
        @if (answer && !canContinue()) {
          <p class="text-sm text-danger" role="alert">{{ 'vexoadv.unanswered' | translate }}</p>
        }
      } @else if (storeService.awaited().questions) {
        <kx-loader class="m-auto" />
      } @else if (!storeService.questions()) {
        <kx-error class="m-auto" [model]="retry" />
      }
      <ion-button actions [disabled]="!canContinue()" (click)="continue()">{{
        'vexoadv.continue' | translate
      }}</ion-button>
    </kx-page>
  `,
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QuestionOptionsComponent {
  private readonly helperService = inject(AdviceNavigationService);
  /**
   * The route gives its current parameters on subscription, which `requireSync` relies on: `step`
   * has a value from the first read.
   */
  private readonly parameters = toSignal(inject(ActivatedRoute).paramMap, { requireSync: true });
  protected readonly storeService = inject(AdviceStoreService);

  /** From 1. */
  protected readonly step = computed(() => Number(this.parameters().get('id')));
  /**
   * 0 until the questions are there.
   */
  private readonly lastStep = computed(() => this.storeService.questions()?.length ?? 0);
  /**
   * Undefined while nothing is loaded, and also for a step out of range: with 5 questions, step 6
   * reads index 5 and finds none. An id that is no number becomes NaN and finds none either.
   */
  protected readonly qa = computed(() => this.storeService.questions()?.[this.step() - 1]);
  protected readonly answers = computed(() => this.storeService.model().questionnaire);
  /**
   * The inner `canContinue` is the imported function, not this signal. Without a question on
   * screen the button stays disabled, whatever the answers say.
   */
  protected readonly canContinue = computed(
    () => !!this.qa() && canContinue(this.answers(), this.step(), this.lastStep()),
  );
  protected readonly retry = retrying(() => this.load());

  constructor() {
    void inject(ANALYTICS).logScreenView('Vexoadvising Q options');
    // May fire more than once, as after a reconnect; `load` sees to it that this doesn't fetch
    // twice.
    this.storeService.connectionReady$.pipe(takeUntilDestroyed()).subscribe(() => this.load());
    // Waits for the questions before it judges the step: until they are loaded, a missing question
    // says nothing about the address.
    effect(() => {
      if (this.storeService.questions() && !this.qa()) this.helperService.navigateToTermsAndConditions();
    });
  }

  /**
   * Reached through the button, which is disabled without a question, so the step is between 1 and
   * the last one here. With 5 questions, step 4 leads to 5, and step 5 to the portfolios.
   */
  protected continue(): void {
    if (this.step() === this.lastStep()) void this.helperService.navigateToPortfolioSelection();
    else void this.helperService.navigateToQA(this.step() + 1);
  }

  protected back(): void {
    // From a later question back leads to the one before. From the first it leads to the menu if
    // the terms are not acknowledged yet, and to the terms otherwise. With no question on screen,
    // as during loading, it leads to the terms whatever the step.
    if (this.qa() && this.step() > 1) {
      this.storeService.updateSetupStrategy();
      this.helperService.navigateBackToQA(this.step() - 1);
    } else if (this.qa() && !this.storeService.model().termsAck) {
      this.helperService.navigateToMenu();
    } else {
      this.helperService.navigateToTermsAndConditions();
    }
  }

  /**
   * Does nothing when the questions are there or on their way, so the connection and the retry
   * button can both call it at any time.
   */
  private load(): void {
    const { questions, awaited } = this.storeService;
    if (!questions() && !awaited().questions) this.storeService.loadQuestionnaire();
  }
}
