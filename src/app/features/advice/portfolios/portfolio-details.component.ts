/*
 * Presents one portfolio in a dialog: its texts, figures and composition. It changes nothing
 * itself; the outcome travels through close(), empty from the back button and with the portfolio
 * from the submit button, and whoever opened the dialog acts on it.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { AdvicePortfolioView } from '@store/advice/model';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { injectClose } from '@ui/modal/own-modal';
import { PageComponent } from '@ui/page/page.component';
import { MultilinePipe } from '@ui/text/markup.pipes';
import { CompositionComponent } from './composition.component';
import { PortfolioStatsComponent } from './portfolio-stats.component';

/** The dialog with all about a portfolio. It closes with the portfolio if the client takes it. */
@Component({
  selector: 'kx-portfolio-modal-wrapper',
  imports: [
    BackButtonComponent,
    CompositionComponent,
    IonButton,
    MultilinePipe,
    PageComponent,
    PortfolioStatsComponent,
    TranslatePipe,
  ],
  template: `
    @let texts = 'vexoadv.' + data().name;
    <kx-page>
      <kx-back-button back label="utils.back" (click)="close()" />
      <h1 class="text-2xl">{{ texts + '.name' | translate }}</h1>
      <div class="flex flex-col gap-2" [innerHTML]="texts + '.description' | translate | kxMultiline"></div>
      <kx-portfolio-stats [data]="data().investmentStats" />
      <p class="-mt-2 text-xs text-medium">{{ 'vexoadv.portfolio.table.disclaimer' | translate }}</p>
      <kx-portfolio-wrapper-chart [data]="data().investmentPositions" />
      <p class="-mt-2 text-xs text-medium">{{ 'vexoadv.portfolio.chart-disclaimer' | translate }}</p>
      <ion-button actions (click)="close(data())">{{ 'utils.submit' | translate }}</ion-button>
    </kx-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PortfolioDetailsComponent {
  /**
   * The name is part of the translation keys: 'growth' would give vexoadv.growth.name and
   * vexoadv.growth.description. The composition gets no name, so it leaves out its own heading, as
   * the title already stands above.
   */
  readonly data = input.required<AdvicePortfolioView>();

  /**
   * The type is that of the result. The opener must expect none, since back closes without a
   * value.
   */
  protected readonly close = injectClose<AdvicePortfolioView>();
}
