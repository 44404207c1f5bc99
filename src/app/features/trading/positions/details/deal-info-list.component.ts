/*
 * Maps the info of a deal to the rows of the details component. The order of the literal it
 * returns is the order on screen, and figures of zero turn into null, so their rows disappear.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { DealInfo } from '@store/positions/deal-model';
import { type DealDetails, DealDetailsComponent, unlessZero } from './deal-details.component';

@Component({
  selector: 'kx-deal-info-list',
  imports: [DealDetailsComponent],
  template: `<kx-deal-details [details]="details()" />`,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DealInfoListComponent {
  readonly info = input.required<DealInfo>();

  protected readonly details = computed((): DealDetails => {
    const info = this.info();
    // Checked before the currency is added: a null profit stays null and loses its row, instead of
    // leaving a currency with no figure.
    const profit = unlessZero(info.instrumentProfit);
    return {
      id: info.id,
      status: info.status,
      openTime: info.openTime,
      closeTime: info.closeTime,
      profitInstrument: profit && `${profit} ${info.instrumentProfitCcy ?? ''}`,
      conversionOpen: unlessZero(info.openCR),
      conversion: unlessZero(info.conversionPrice),
      takeProfit: unlessZero(info.takeProfitPrice),
      stopLoss: unlessZero(info.stopLossPrice),
      comment: info.comment,
    };
  });
}
