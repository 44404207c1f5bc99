/*
 * Extends the system deal card with the copied trader and a toggle for the deal's editProtected
 * flag. The toggle keeps no state here: it dispatches updateDeal with the current deal and the one
 * changed property, and the card goes on reading the deal from its input.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import {
  DealFormComponent,
  DealHeaderComponent,
  DealInfoListComponent,
  DealInfoTableComponent,
  SystemDealComponent,
} from '@features/trading';
import { updateDeal } from '@store/positions/actions';
import type { DealModel } from '@store/positions/deal-model';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { TraderProfileComponent } from '../trader/trader-profile.component';

export interface CopiedTrader {
  traderId: number;
  name: string | null;
  userpicUrl: string | null;
  userHash: number | null;
}

/**
 * A level counts only with a non-zero value, and a missing level is skipped. A stop loss of 0
 * beside a trail of 15 gives true, through the trail alone.
 */
export const hasLevel = ({ takeProfit, stopLoss, trail }: DealModel) =>
  [takeProfit, stopLoss, trail].some((level) => level?.value);

/** A position with the trader whom it copies, and a guard against changing it by a slip of the finger. */
@Component({
  selector: 'kx-copy-deal',
  imports: [
    DealFormComponent,
    DealHeaderComponent,
    DealInfoListComponent,
    DealInfoTableComponent,
    IconButtonComponent,
    IonToggle,
    TraderProfileComponent,
    TranslatePipe,
  ],
  templateUrl: './copy-deal.component.html',
  host: { class: 'flex flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CopyDealComponent extends SystemDealComponent {
  /**
   * Undefined while the look-up runs and for a position without a trader id, so the card has to do
   * without it.
   */
  readonly traderInfo = input<CopiedTrader>();

  /**
   * Inside the arrow the bare name means the function above, not this field.
   */
  protected readonly hasLevel = computed(() => hasLevel(this.deal()));
  private readonly store = inject(Store);

  protected onToggleChanged(editProtected: boolean): void {
    this.store.dispatch(updateDeal({ deal: this.deal(), props: { editProtected } }));
  }
}
