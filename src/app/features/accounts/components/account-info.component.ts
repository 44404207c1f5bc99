/*
 * Draws one account as a row: name, marks and kind on the left, equity and currency on the right.
 * It only displays what it is given and reports nothing, so a host that wants taps wraps it in a
 * button of its own. A hidden account has its name and equity at half opacity besides the icon,
 * and a status of exactly 0 adds the disabled icon.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';
import { PriceColorDirective } from '@ui/elements/price-color.directive';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { TitleCasePipe } from '@ui/text/title-case.pipe';
import type { AccountListItem } from '../account-list';

/** One account in a row. */
@Component({
  selector: 'kx-account-info',
  imports: [DecimalPipe, IonIcon, PriceColorDirective, TitleCasePipe, TranslatePipe],
  template: `
    @let item = account();
    <span class="flex min-w-0 flex-1 flex-col">
      <span class="flex items-center gap-1.5">
        <span class="truncate font-semibold" [class.opacity-50]="item.hidden">{{ item.name }}</span>
        @if (item.status === 0) {
          <ion-icon
            class="kx-icon kx-icon-sm"
            color="danger"
            [attr.aria-label]="'accounts.disabled-mark' | translate"
            [src]="icons.disabled"
          />
        }
        @if (item.hidden) {
          <ion-icon
            class="kx-icon kx-icon-sm"
            color="primary"
            [attr.aria-label]="'accounts.hidden-mark' | translate"
            [src]="icons.eye_hide"
          />
        }
      </span>
      <span class="flex flex-wrap items-center gap-x-2 text-xs text-medium">
        <span>{{ 'accounts.list.type' + item.type | translate }}</span>
        <span class="flex items-center gap-1">
          <ion-icon aria-hidden="true" [src]="icons['account' + item.netting]" />
          {{ 'accounts.hedging.type' + item.netting | translate | kxTitleCase }}
        </span>
        <span>#{{ item.id }}</span>
      </span>
    </span>
    <span class="flex shrink-0 flex-col items-end">
      <span class="font-semibold" [class.opacity-50]="item.hidden" [kxPriceColor]="item.highlightEquity">
        {{ item.equity | kxDecimal }}
      </span>
      <span class="text-xs text-medium">{{ 'positions.stat.equity' | translate }}, {{ item.ccy }}</span>
    </span>
  `,
  host: { class: 'flex items-start gap-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountInfoComponent {
  readonly account = input.required<AccountListItem>();
  /**
   * One icon is looked up by a name put together in the template: a `netting` of 1 takes
   * `icons.account1` and the text `accounts.hedging.type1`. A new value of `netting` therefore
   * needs both an icon and a text.
   */
  protected readonly icons = inject(COMMON_ICONS);
}
