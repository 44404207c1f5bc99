/*
 * Tells the client that the transaction succeeded and offers two ways on. The buttons close the
 * dialog with false or true, and MoneyOperationsModalService, which opens it, turns the answer
 * into a route: home or the history. The dialog itself doesn't navigate.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { injectClose } from '@ui/modal/own-modal';
import { PageComponent } from '@ui/page/page.component';
import { OutcomeComponent } from '@ui/status/outcome.component';

/** Closes with true when the client wants to see the history. */
@Component({
  selector: 'kx-transaction-success-modal',
  imports: [IonButton, OutcomeComponent, PageComponent, TranslatePipe],
  template: `
    <kx-page plain>
      <kx-outcome [picture]="icons.transaction_success">
        <h1 class="text-success">{{ 'lk2.transactions.success.title' | translate }}</h1>
        <p>{{ 'lk2.transactions.success.desc' | translate }}</p>
      </kx-outcome>
      <ion-button actions expand="block" (click)="close(false)">{{
        'watchlist.popup.done' | translate
      }}</ion-button>
      <ion-button actions expand="block" fill="outline" (click)="close(true)">{{
        'lk2.transactions.history.title' | translate
      }}</ion-button>
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TransactionSuccessModalComponent {
  protected readonly icons = inject(COMMON_ICONS);
  /**
   * The opener tests the answer for truth alone, so closing without one has the effect of false. A
   * third way out would need another type here and in proceedToSuccess().
   */
  protected readonly close = injectClose<boolean>();
}
