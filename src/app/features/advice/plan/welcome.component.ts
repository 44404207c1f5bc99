/*
 * Opens the way to a new plan: the client reads the intro, accepts the terms and starts the
 * questionnaire. The acceptance lives in the store's model, not here, because the portfolio screen
 * reads it too when it decides where back leads. Starting empties the answers first and then
 * navigates to the questions.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import { ANALYTICS } from '@core/tokens';
import { NavigateBackComponent } from '@ui/back/navigate-back.component';
import { PageComponent } from '@ui/page/page.component';
import { AdviceNavigationService } from '../advice-navigation.service';
import { AdviceStoreService } from '../advice-store.service';
import { AdviceTitleComponent } from './advice-title.component';

/**
 * The checkbox writes the opposite of the stored value, not the value of its event: stored true
 * becomes false and the reverse. The tick and the start button then follow the store.
 */
@Component({
  selector: 'kx-vexoadvising-welcome',
  imports: [
    AdviceTitleComponent,
    IonButton,
    IonCheckbox,
    NavigateBackComponent,
    PageComponent,
    TranslatePipe,
  ],
  template: `
    @let termsAck = storeService.model().termsAck;
    <kx-page>
      <kx-navigate-back back [data]="back" />
      <kx-vexoadvising-title />
      <p class="text-justify hyphens-auto">{{ 'vexoadv.intro-line1' | translate }}</p>
      <p class="text-justify hyphens-auto">{{ 'vexoadv.intro-line2' | translate }}</p>
      <ion-checkbox
        actions
        class="py-3"
        justify="start"
        labelPlacement="end"
        [checked]="termsAck"
        (ionChange)="storeService.updateTermsAndConditions(!termsAck)"
      >
        <span class="whitespace-normal">
          {{ 'vexoadv.terms-text' | translate }}
          <span class="text-primary">{{ 'vexoadv.terms-link' | translate }}</span>
        </span>
      </ion-checkbox>
      <ion-button actions [disabled]="!termsAck" (click)="startVexoadvisingConfiguration()">{{
        'vexoadv.start' | translate
      }}</ion-button>
    </kx-page>
  `,
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WelcomeComponent {
  private readonly helperService = inject(AdviceNavigationService);
  protected readonly storeService = inject(AdviceStoreService);
  protected readonly back = { text: 'utils.back', defaultRoute: AppRoutes.MORE };

  constructor() {
    void inject(ANALYTICS).logScreenView('Vexoadvising Welcome');
  }

  protected startVexoadvisingConfiguration(): void {
    // Called without an argument, this sets an empty Map, so answers from an earlier round do not
    // count in the new one. It comes before the navigation so that the questions open on the
    // emptied model. Until something is answered, the portfolio screen turns the client back to
    // the terms.
    this.storeService.updateQuestionnaireModel();
    void this.helperService.navigateToQA();
  }
}
