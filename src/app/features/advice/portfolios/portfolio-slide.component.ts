/*
 * Presents one portfolio in brief: its chart, its main figures and a button that opens the details
 * in a sliding modal. The modal works on the same portfolio and answers with the one that the
 * client takes, or with nothing. A taken one leads on to the last part of the setup, and its id
 * and name then go to the store. All that is shown derives from a single input, so the component
 * holds no state of its own.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { AdvicePortfolioView } from '@store/advice/model';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { ModalOpener } from '@ui/modal/modal-opener';
import { slidingPage } from '@ui/modal/modal-options';
import { AdviceNavigationService } from '../advice-navigation.service';
import { AdviceStoreService } from '../advice-store.service';
import { CompositionComponent } from './composition.component';
import { PortfolioDetailsComponent } from './portfolio-details.component';
import { PortfolioStatsComponent } from './portfolio-stats.component';

@Component({
  selector: 'kx-portfolio-wrapper',
  imports: [
    CompositionComponent,
    IonButton,
    PortfolioStatsComponent,
    ProcessingActionDirective,
    TranslatePipe,
  ],
  template: `
    <p class="text-sm text-medium">{{ 'vexoadv.portfolio.subheader' | translate }}</p>
    <kx-portfolio-wrapper-chart [data]="data().investmentPositions" [name]="data().name" />
    <p class="text-xs text-medium">{{ 'vexoadv.portfolio.chart-disclaimer' | translate }}</p>
    <kx-portfolio-stats [data]="data().investmentStats" [primaryOnly]="true" />
    <ion-button fill="outline" [kxProcessingAction]="showMoreDetails">{{
      'vexoadv.more-details' | translate
    }}</ion-button>
  `,
  host: { class: 'flex flex-col gap-2' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PortfolioSlideComponent {
  /**
   * The chart gets its positions and name, the table its figures, and the modal the whole object.
   */
  readonly data = input.required<AdvicePortfolioView>();

  private readonly modals = inject(ModalOpener);
  private readonly storeService = inject(AdviceStoreService);
  private readonly helperService = inject(AdviceNavigationService);

  /**
   * An arrow property and not a method, because the template hands the function itself to the
   * directive, and `this` must still be this component when it is called there.
   */
  protected readonly showMoreDetails = async (): Promise<void> => {
    const taken = await firstValueFrom(
      this.modals.open<AdvicePortfolioView>({
        ...slidingPage,
        load: () => PortfolioDetailsComponent,
        props: { data: this.data() },
        // while it is still there, the route's guard keeps the client on this screen
        resultWhen: 'closed',
      }),
    );
    // Closing the modal without a choice gives nothing: no navigation, and the store stays as it
    // was.
    if (!taken) return;
    // Awaited, so the strategy is written only once the navigation has settled. If it rejects, the
    // store is not touched.
    await this.helperService.navigateToFinalizeSetup();
    this.storeService.updateSetupStrategy(taken.id, taken.name);
  };
}
