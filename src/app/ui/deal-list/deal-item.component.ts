/*
 * Lays out one deal as a row, with its logo, side, numbers and dates. Everything about the deal
 * comes from the `deal` input; the row handles no taps, which are left to whatever holds it.
 */
import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import { type DealModel, DealViewType } from '@store/positions/deal-model';
import { BadgeComponent } from '../badge/badge.component';
import { LocalizedDatePipe } from '../dates/localized-date.pipe';
import { InstrumentLogoComponent } from '../instrument/instrument-logo.component';
import { CurrencyPipe } from '../numbers/currency.pipe';
import { DecimalPipe } from '../numbers/decimal.pipe';
import { SideComponent } from '../text/side.component';

@Component({
  selector: 'kx-deal-item',
  imports: [
    AsyncPipe,
    BadgeComponent,
    CurrencyPipe,
    DecimalPipe,
    InstrumentLogoComponent,
    LocalizedDatePipe,
    SideComponent,
  ],
  templateUrl: './deal-item.component.html',
  host: {
    class: 'flex min-h-16 flex-wrap items-center gap-x-3 px-4 py-2',
    '[class.bg-pressed]': 'isOver()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DealItemComponent {
  readonly deal = input.required<DealModel>();
  /**
   * Templates cannot see imports, so the value is offered as a field. A deal with this view type
   * shows when it was closed.
   */
  protected readonly CLOSETIME = DealViewType.CLOSETIME;
  protected readonly copiedIcon = inject(COMMON_ICONS).trade_copied;
  /**
   * Sets a darker ground as soon as closing begins. A deal without a status counts as not over.
   */
  protected readonly isOver = computed(() => ['closed', 'closing'].includes(this.deal().status ?? ''));
}
