/*
 * Requests the portfolios for the stored answers and shows them in a slider. Slider and store
 * follow each other: a slide change writes the strategy to the model, and the model's strategy,
 * after a pause, sets the active slide. Every load first drops the selection, so what can be
 * started comes from the list now shown. Without answers the client is sent to the terms instead.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { debounceTime } from 'rxjs';
import { ANALYTICS } from '@core/tokens';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { PageComponent } from '@ui/page/page.component';
import { SliderComponent } from '@ui/slider/slider.component';
import { ErrorComponent, type ErrorModel } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { AdviceNavigationService } from '../advice-navigation.service';
import { AdviceStoreService } from '../advice-store.service';
import { PortfolioSlideComponent } from './portfolio-slide.component';

/** Milliseconds of quiet before the slider follows the store. */
const FOLLOW_AFTER = 100;

/** The portfolios that fit the answers, one a slide. The one in view is the selected one. */
@Component({
  selector: 'kx-vexoadvising-porfolio-selection',
  imports: [
    BackButtonComponent,
    ErrorComponent,
    IonButton,
    LoaderComponent,
    PageComponent,
    PortfolioSlideComponent,
    SliderComponent,
    TranslatePipe,
  ],
  template: `
    <kx-page>
      <kx-back-button back label="utils.back" (click)="back()" />
      <h1 class="-mb-3 text-2xl">{{ 'vexoadv.portfolio.header' | translate }}</h1>
      @if (plans().length) {
        <div class="relative -mx-4 -mb-4 flex-1">
          <kx-slider class="absolute inset-0" [active]="followed()" (slideChange)="onSlideToChange($event)">
            @for (plan of plans(); track plan) {
              <section class="swiper-slide px-4">
                @if ($index === selected()) {
                  <kx-portfolio-wrapper [data]="plan" />
                }
              </section>
            }
          </kx-slider>
        </div>
      } @else if (storeService.awaited().portfolios) {
        <kx-loader class="m-auto" />
      } @else {
        <kx-error class="m-auto" [model]="retry" />
      }
      <ion-button actions [disabled]="!canSubmit()" (click)="submit()">{{
        'utils.submit' | translate
      }}</ion-button>
    </kx-page>
  `,
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PortfolioSelectionComponent {
  private readonly helperService = inject(AdviceNavigationService);
  protected readonly storeService = inject(AdviceStoreService);

  protected readonly canSubmit = computed(() => !this.storeService.awaited().portfolios);
  protected readonly plans = computed(() => this.storeService.plans() ?? []);
  /**
   * -1 while nothing is selected or the selected portfolio is not in the list. The template fills
   * only the slide at this index, so at -1 all stay empty.
   */
  protected readonly selected = computed(() =>
    this.plans().findIndex(({ id }) => id === this.storeService.model().strategy),
  );
  /**
   * Math.max turns -1 into 0, the first slide. A quick swipe from 0 over 1 to 2 yields just the 2
   * once 100 ms have passed, so the slider is not pulled back to a slide it has already left.
   */
  protected readonly followed = toSignal(
    toObservable(computed(() => Math.max(this.selected(), 0))).pipe(debounceTime(FOLLOW_AFTER)),
    { initialValue: 0 },
  );
  protected readonly retry: ErrorModel = {
    primaryText: 'vexoadv.portfolio.none',
    action: async () => this.load(),
  };

  constructor() {
    void inject(ANALYTICS).logScreenView('Vexoadvising portfolio selection');
    // Happens when the address is opened without going through the questions. Returning here also
    // leaves out the subscription below, so no request goes out with an empty Map.
    if (!this.storeService.model().questionnaire.size) {
      this.helperService.navigateToTermsAndConditions();
      return;
    }
    this.load();
    this.storeService.connectionReady$.pipe(takeUntilDestroyed()).subscribe(() => {
      // A renewed connection loads only if there is nothing to show and nothing on its way.
      // Loading regardless would drop the client's selection, as load() clears it.
      if (!this.plans().length && !this.storeService.awaited().portfolios) this.load();
    });
  }

  /**
   * A position without a plan is ignored. The name is stored with the id because the finalize
   * screen and the watchlist build translation keys from it.
   */
  protected onSlideToChange(position: number): void {
    const plan = this.plans()[position];
    if (plan) this.storeService.updateSetupStrategy(plan.id, plan.name);
  }

  protected submit(): void {
    // a button that is new on the page is disabled a moment late
    if (this.canSubmit()) void this.helperService.navigateToFinalizeSetup();
  }

  /**
   * Accepted terms mean that the client came through the questions. Without them but with a plan,
   * he came from the plan view, which withdraws the acceptance before it leads here. With neither,
   * the terms are the place to start.
   */
  protected back(): void {
    const { termsAck, questionnaire } = this.storeService.model();
    const planId = this.storeService.ownPlanId();
    if (termsAck) {
      // The answers may change now, so a portfolio chosen for the old ones must not stay selected.
      this.storeService.updateSetupStrategy();
      this.helperService.navigateBackToQA(questionnaire.size);
    } else if (planId) {
      // The list may by now hold the proposals without the client's own plan, which the plan view
      // needs, so it is requested again if missing.
      if (!this.storeService.plan(planId)) this.storeService.loadPortfolioById(planId);
      this.helperService.navigateBackToPortfolioView(planId);
    } else {
      this.helperService.navigateToTermsAndConditions();
    }
  }

  private load(): void {
    const accountId = this.storeService.currentAccount()?.id;
    if (!accountId) return;
    // should none come, the one selected before must not be started
    this.storeService.updateSetupStrategy();
    // The answers are read from the model at this moment, so a retry sends the current ones.
    this.storeService.loadPortfolios(accountId, this.storeService.model().questionnaire);
  }
}
