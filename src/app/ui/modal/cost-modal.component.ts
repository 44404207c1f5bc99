import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';

export interface CostModalData {
  direction: 'buy' | 'sell';
  /** Pips. */
  markup: number;
  /** In the account's currency, as is the conversion's target. */
  interest: number;
  accountCurrency: string;
  conversion?: number | undefined;
  instrumentCurrency: string;
}

@Component({
  selector: 'kx-modal-cost',
  imports: [IonButton, TranslatePipe],
  template: `
    @let cost = data();
    <div class="flex flex-col gap-5 p-6">
      <h2 class="text-xl">{{ 'orders.cost_dialog.title_' + cost.direction | translate }}</h2>
      <dl class="grid grid-cols-[auto_1fr] gap-x-4 gap-y-3">
        <dt class="text-medium">{{ 'orders.cost_dialog.markup_' + cost.direction | translate }}:</dt>
        <dd class="text-right">{{ cost.markup }} {{ 'positions.dialog.pips' | translate }}</dd>
        <dt class="text-medium">{{ 'orders.cost_dialog.interest' | translate }}:</dt>
        <dd class="text-right">{{ cost.interest }} {{ cost.accountCurrency }}</dd>
        @if (cost.conversion) {
          <dt class="text-medium">{{ 'orders.cost_dialog.conversion' | translate }}:</dt>
          <dd class="text-right">
            {{ cost.conversion }} {{ cost.instrumentCurrency }} - {{ cost.accountCurrency }}
          </dd>
        }
      </dl>
      <ion-button expand="block" (click)="close()">{{ 'utils.close' | translate }}</ion-button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CostModalComponent {
  readonly data = input.required<CostModalData>();
  private readonly modals = inject(ModalController);

  protected close(): void {
    void this.modals.dismiss(this.data());
  }
}
