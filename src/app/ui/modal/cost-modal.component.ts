/*
 * Shows the costs of an order as a list of labelled amounts above a closing button. The opener
 * supplies the figures ready-made; nothing is calculated here, only formatted and translated.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { DecimalPipe } from '../numbers/decimal.pipe';
import { injectClose } from './own-modal';

export interface CostModalData {
  /**
   * Becomes the end of two translation keys: 'buy' gives 'orders.cost_dialog.title_buy' and
   * 'orders.cost_dialog.markup_buy'. A new direction needs both texts.
   */
  direction: 'buy' | 'sell';
  /** Pips. */
  markup: number;
  /** In the account's currency, as is the conversion's target. */
  interest: number;
  /**
   * Follows the interest and ends the conversion row.
   */
  accountCurrency: string;
  /**
   * Undefined or 0 hides the whole row.
   */
  conversion?: number | undefined;
  /**
   * Shown in the conversion row alone: with EUR here and USD as the account's currency, the rate
   * is followed by "EUR - USD".
   */
  instrumentCurrency: string;
}

@Component({
  selector: 'kx-modal-cost',
  imports: [DecimalPipe, IonButton, TranslatePipe],
  template: `
    @let cost = data();
    <div class="flex flex-col gap-5 p-6">
      <h2 class="text-xl">{{ 'orders.cost_dialog.title_' + cost.direction | translate }}</h2>
      <dl class="flex flex-col gap-3">
        <div class="flex flex-wrap gap-x-4">
          <dt class="text-medium">{{ 'orders.cost_dialog.markup_' + cost.direction | translate }}:</dt>
          <dd class="ml-auto">{{ cost.markup | kxDecimal }} {{ 'positions.dialog.pips' | translate }}</dd>
        </div>
        <div class="flex flex-wrap gap-x-4">
          <dt class="text-medium">{{ 'orders.cost_dialog.interest' | translate }}:</dt>
          <dd class="ml-auto">{{ cost.interest | kxDecimal }} {{ cost.accountCurrency }}</dd>
        </div>
        @if (cost.conversion) {
          <div class="flex flex-wrap gap-x-4">
            <dt class="text-medium">{{ 'orders.cost_dialog.conversion' | translate }}:</dt>
            <dd class="ml-auto">
              {{ cost.conversion | kxDecimal }} {{ cost.instrumentCurrency }} - {{ cost.accountCurrency }}
            </dd>
          </div>
        }
      </dl>
      <ion-button expand="block" (click)="close(cost)">{{ 'utils.close' | translate }}</ion-button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CostModalComponent {
  /**
   * Has no default, so the opener must set it before the template first reads it.
   */
  readonly data = input.required<CostModalData>();
  /**
   * The button passes the same data object back as the result, unchanged.
   */
  protected readonly close = injectClose<CostModalData>();
}
