/*
 * Draws one entry of the history as a trade row with its amount and closing date. The same row
 * serves trades and transactions: only a transaction gets an icon, and a missing or empty
 * instrument description gives way to the comment. The date is written in GMT, so it doesn't shift
 * with the device's time zone.
 */
import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { ZERO_DECIMAL } from '@core/codec/decimals';
import { COMMON_ICONS } from '@core/tokens';
import type { HistoryItem } from '@store/history/history-item';
import { LocalizedDatePipe } from '@ui/dates/localized-date.pipe';
import { CurrencyPipe } from '@ui/numbers/currency.pipe';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { TonePipe } from '@ui/numbers/tone.pipe';
import { TradeRowComponent } from './trade-row.component';

@Component({
  selector: 'kx-history-item',
  imports: [AsyncPipe, CurrencyPipe, DecimalPipe, LocalizedDatePipe, TonePipe, TradeRowComponent],
  template: `
    @let row = trade();
    <kx-trade-row
      [description]="row.instrumentDescription || row.comment"
      [icon]="row.isTransaction() ? icons[row.icon] : null"
      [isCopied]="row.isTandix"
      [trade]="row"
    >
      <div class="font-semibold" [class]="amount().value | kxTone">
        {{ amount() | kxCurrency | async | kxDecimal }}
      </div>
      <div class="text-sm text-medium">{{ row.closeTime | kxLocalizedDate: 'shortDate' : 'GMT' }}</div>
    </kx-trade-row>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HistoryItemComponent {
  readonly trade = input.required<HistoryItem>();
  protected readonly icons = inject(COMMON_ICONS);
  /**
   * An entry without a net profit counts as zero, so the template can read the value for its
   * colour and format the amount without a null check.
   */
  protected readonly amount = computed(() => this.trade().netProfit ?? ZERO_DECIMAL);
}
