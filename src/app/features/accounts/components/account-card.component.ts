/*
 * Shows one account as a card, with a border and background that tell the selected account from
 * the rest. The marks on it are worked out from the account and follow each change of the input.
 * Their colours come from the classes in `styles`, which set the variables of the badge.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { BadgeComponent } from '@ui/badge/badge.component';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { TitleCasePipe } from '@ui/text/title-case.pipe';
import { CopyClipboardComponent } from '@ui/toast/copy-clipboard.component';
import type { AccountListItem } from '../account-list';

/** All about one account. Hosts add to it by the attributes `top-content`, `account-details` and `bottom-content`. */
@Component({
  selector: 'kx-account-card',
  imports: [BadgeComponent, CopyClipboardComponent, DecimalPipe, TitleCasePipe, TranslatePipe],
  templateUrl: './account-card.component.html',
  styles: `
    .warning {
      --badge-background: var(--color-danger-wash);
      --badge-color: var(--color-danger);
    }
    .quiet {
      --badge-background: var(--color-pressed);
      --badge-color: var(--color-medium);
    }
    .current {
      --badge-background: var(--color-primary);
      --badge-color: var(--color-white);
    }
    .netting {
      --badge-background: var(--color-success-wash);
      --badge-color: var(--color-success);
    }
  `,
  host: {
    class: 'block rounded-card border shadow-card',
    '[class]': 'account().selected ? "border-primary bg-primary-wash/50" : "border-line bg-surface"',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountCardComponent {
  readonly account = input.required<AccountListItem>();
  readonly accountCardClicked = output<AccountListItem>();

  private readonly icons = inject(COMMON_ICONS);
  /**
   * The marks that apply, in a fixed order: current, disabled, hidden. More than one may hold at
   * once: an account that is selected and hidden, with a status of 1, gives the first and the
   * last. When none holds, the list is empty. Each `look` is the name of a class in `styles`, so
   * the two have to be renamed together.
   */
  protected readonly marks = computed(() => {
    const { selected, status, hidden } = this.account();
    // Only a status of exactly 0 counts as disabled; a missing one gives no mark.
    return [
      { holds: selected, text: 'accounts.selected-mark', icon: this.icons.check_square, look: 'current' },
      { holds: status === 0, text: 'accounts.disabled-mark', icon: this.icons.disabled, look: 'warning' },
      { holds: hidden, text: 'accounts.hidden-mark', icon: this.icons.eye_hide, look: 'quiet' },
    ].filter(({ holds }) => holds);
  });
}
