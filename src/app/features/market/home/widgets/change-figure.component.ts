/*
 * Shows how far a price stands from its base in percent, coloured by direction: 110 over a base of
 * 100 gives 10, and 95 gives -5.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { PriceColorDirective } from '@ui/elements/price-color.directive';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { getPriceChangePCTof } from './figures';

@Component({
  selector: 'kx-change-figure',
  imports: [DecimalPipe, PriceColorDirective],
  template: `<span kxPriceColor> {{ percent() | kxDecimal: 2 }} %</span>`,
  host: { class: 'block font-semibold whitespace-nowrap' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChangeFigureComponent {
  readonly price = input.required<number | null>();
  readonly base = input.required<number | null>();
  /**
   * A missing price or base ends as NaN, not as a misleading zero.
   */
  protected readonly percent = computed(() => getPriceChangePCTof(this.price(), this.base()));
}
