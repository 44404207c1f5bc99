import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';
import { injectClose } from '@ui/modal/own-modal';

/** Closes with true when the client wants to see the history. */
@Component({
  selector: 'kx-transaction-success-modal',
  imports: [IonButton, IonIcon, TranslatePipe],
  template: `
    <div class="kx-column flex flex-1 flex-col gap-2 p-4 text-center">
      <ion-icon
        aria-hidden="true"
        class="kx-status-picture mx-auto mt-auto"
        [src]="icons.transaction_success"
      />
      <h1 class="text-2xl text-success">{{ 'lk2.transactions.success.title' | translate }}</h1>
      <p class="mb-auto text-medium">{{ 'lk2.transactions.success.desc' | translate }}</p>
      <ion-button expand="block" (click)="close(false)">{{ 'watchlist.popup.done' | translate }}</ion-button>
      <ion-button expand="block" fill="outline" (click)="close(true)">{{
        'lk2.transactions.history.title' | translate
      }}</ion-button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TransactionSuccessModalComponent {
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly close = injectClose<boolean>();
}
