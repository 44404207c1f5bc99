/*
 * Lays out one trade: a picture at the left, then the instrument with side and volume over a
 * description, and at the right whatever the parent projects. It only displays its inputs and
 * dispatches nothing, so the projected content and any press on the row are the parent's concern.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import type { Order } from '@sdk/trading/order';
import { BadgeComponent } from '@ui/badge/badge.component';
import { IonIcon } from '@ui/elements/ion-icon';
import { InstrumentLogoComponent } from '@ui/instrument/instrument-logo.component';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { TonePipe } from '@ui/numbers/tone.pipe';

/**
 * Just the fields that the template reads. Typing is structural, so an object with these five fits
 * without being a whole order.
 */
type Traded = Pick<Order, 'instrument' | 'marginCurrency' | 'profitCurrency' | 'direction' | 'volume'>;

/**
 * A row of orders or of the history. Its content stands at the right edge. "Buy" and "Sell" are not translated
 * here.
 */
@Component({
  selector: 'kx-trade-row',
  imports: [BadgeComponent, DecimalPipe, InstrumentLogoComponent, IonIcon, TonePipe, TranslatePipe],
  template: `
    @let row = trade();
    @if (icon(); as src) {
      <span
        class="flex size-9 shrink-0 items-center justify-center rounded-full bg-primary-wash text-primary"
      >
        <ion-icon aria-hidden="true" class="kx-icon" [src]="src" />
      </span>
    } @else {
      <kx-instrument-logo
        class="size-9"
        [marginCurrency]="row.marginCurrency"
        [profitCurrency]="row.profitCurrency"
        [symbol]="row.instrument"
      />
    }
    <div class="max-w-full flex-1">
      <div class="flex flex-wrap items-baseline gap-x-2">
        <span class="truncate font-semibold">{{ row.instrument ?? '' | translate }}</span>
        @if (row.direction; as direction) {
          <span class="text-sm whitespace-nowrap">
            <span [class]="direction | kxTone">{{ direction === 'buy' ? 'Buy' : 'Sell' }}</span>
            {{ row.volume | kxDecimal }}
          </span>
        }
        @if (isCopied()) {
          <kx-badge text="menu.toolbar.copy" [icon]="copiedIcon" />
        }
      </div>
      <div class="w-0 min-w-full truncate text-sm text-medium">{{ description() }}</div>
    </div>
    <div class="ml-auto text-right whitespace-nowrap"><ng-content /></div>
  `,
  host: { class: 'flex min-h-16 flex-wrap items-center gap-x-3 px-4 py-2' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TradeRowComponent {
  /**
   * Without a direction, both the side and the volume are left out. A direction other than 'buy'
   * is shown as "Sell".
   */
  readonly trade = input.required<Traded>();
  /**
   * Its element has no width of its own but a minimum of the full column, so a long text is cut
   * off with an ellipsis instead of widening the row.
   */
  readonly description = input<string | null>();
  /** Stands in for the instrument's logo. */
  readonly icon = input<string | null>();
  /**
   * Adds the copy badge after the side and volume. The order item leaves it off.
   */
  readonly isCopied = input(false);
  /**
   * Read once per row from the injected icons, as a template can reach members of its class but
   * not an injection token.
   */
  protected readonly copiedIcon = inject(COMMON_ICONS).trade_copied;
}
