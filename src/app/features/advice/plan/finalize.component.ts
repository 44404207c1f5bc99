/*
 * Shows the chosen strategy and account for a last look and asks the store to start the plan. What
 * is shown and sent comes from the store's model, so nothing is passed in by the route. A press
 * goes through sendOnce to createInvestmentPlan; the server's answer is not awaited here but
 * reaches the screen through the store's awaited signal.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, of } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { ANALYTICS } from '@core/tokens';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { injectSendOnce } from '@ui/actions/send-once';
import { NavigateBackComponent } from '@ui/back/navigate-back.component';
import { DetailComponent } from '@ui/lists/detail.component';
import { PageComponent } from '@ui/page/page.component';
import { AdviceStoreService } from '../advice-store.service';
import { AdviceTitleComponent } from './advice-title.component';

@Component({
  selector: 'kx-vexoadvising-finalize',
  imports: [
    AdviceTitleComponent,
    BusyLabelComponent,
    DetailComponent,
    IonButton,
    NavigateBackComponent,
    PageComponent,
    ProcessingActionDirective,
    TranslatePipe,
  ],
  template: `
    @let model = storeService.model();
    <kx-page>
      <kx-navigate-back back [data]="back" />
      <kx-vexoadvising-title />
      <div class="kx-card px-4 py-1">
        <kx-detail label="vexoadv.portfolio.table.header.stratvalue">{{
          (model.strategy ? 'vexoadv.' + model.strategyName + '.name' : 'vexoadv.finalize.none') | translate
        }}</kx-detail>
        <kx-detail label="vexoadv.finalize.account">{{ model.accountId }}</kx-detail>
      </div>
      <p class="text-justify hyphens-auto">{{ 'vexoadv.finalize.line1' | translate }}</p>
      <p class="text-justify hyphens-auto">{{ 'vexoadv.finalize.line2' | translate }}</p>
      <p class="text-justify hyphens-auto">{{ 'vexoadv.finalize.line3' | translate }}</p>
      <ion-button #button="kxProcessing" actions [disabled]="!canStart()" [kxProcessingAction]="start">
        <kx-busy-label label="vexoadv.start" [isBusy]="button.isBusy() || !!storeService.awaited().start" />
      </ion-button>
    </kx-page>
  `,
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FinalizeComponent {
  private readonly sendOnce = injectSendOnce();
  private readonly router = inject(Router);
  protected readonly storeService = inject(AdviceStoreService);
  /**
   * False when no strategy is selected, as after the portfolio screen has dropped it. The button
   * is then disabled and the card shows vexoadv.finalize.none.
   */
  protected readonly canStart = computed(() => !!this.storeService.model().strategy);
  protected readonly back = {
    text: 'utils.back',
    defaultRoute: `${AppRoutes.VEXOADVISING}/${AppRoutes.VEXOADVISING_PORTFOLIOS}`,
  };

  constructor() {
    void inject(ANALYTICS).logScreenView('Vexoadvising Finalize');
  }

  /** Each request makes a watchlist: none while one runs, nor while the watchlists are being opened. */
  protected readonly start = async (): Promise<void> => {
    // a button that is new on the page is disabled a moment late
    if (!this.canStart()) return;
    // The request given here ends at once with true, long before the plan exists. That is why the
    // template joins the button's own isBusy with awaited().start: the first covers the press, the
    // second the wait for the server.
    await this.sendOnce({
      name: 'vexoadv.start',
      // the store tells what becomes of it
      request: defer(() => {
        // Being inside defer, this check runs when the request is subscribed to, not when it is
        // built, so it sees the state of that moment. currentNavigation() is null unless the
        // router is under way; a press during a navigation, or while a start is awaited,
        // dispatches nothing.
        if (!this.storeService.awaited().start && !this.router.currentNavigation())
          this.storeService.createInvestmentPlan(this.storeService.model());
        return of(true);
      }),
      isToast: true,
    });
  };
}
