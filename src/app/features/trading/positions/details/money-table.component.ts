/*
 * Turns the price info of a deal into six figures: two prices, which keep their own digits and get
 * no currency, and four amounts, which go through one helper that sets both. The net profit is the
 * one marked as leading and as a result.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { createFromNumber, type Decimal } from '@core/codec/decimals';
import type { DealModel } from '@store/positions/deal-model';
import { type Figure, FiguresComponent } from '../../common/figures.component';

/**
 * The table reads neither field, so info without them fits as well.
 */
export type MoneyInfo = Omit<DealModel['priceInfo'], 'id' | 'status'>;

/** The two prices of a deal, and what it has brought. */
@Component({
  selector: 'kx-money-table',
  imports: [FiguresComponent],
  template: `<kx-figures [figures]="figures()" />`,
  host: { class: 'my-3 block rounded-card bg-ground p-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MoneyTableComponent {
  readonly info = input.required<MoneyInfo>();
  /** Of the amounts; each has its own when this is left out. */
  readonly digits = input<number>();

  /**
   * A null amount stays null and doesn't become zero. With `digits` at 2 an amount of 3.14159 is
   * rebuilt with two digits; `??` lets a setting of 0 count as well.
   */
  protected readonly figures = computed((): Figure[] => {
    const { openPrice, closePrice, netProfit, cost, interest, accountProfit, ccy } = this.info();
    const money = (label: string, amount: Decimal | null) => ({
      label,
      value: amount && createFromNumber(amount.value, this.digits() ?? amount.digits),
      currency: ccy,
    });
    return [
      { label: 'positions.dialog.openPrice', value: openPrice },
      { label: 'positions.dialog.closePrice', value: closePrice },
      { ...money('positions.dialog.netProfit', netProfit), leads: true, isResult: true },
      money('trade.portfolio.commission', cost),
      money('positions.item.swap', interest),
      money('positions.dialog.profitAccount', accountProfit),
    ];
  });
}
