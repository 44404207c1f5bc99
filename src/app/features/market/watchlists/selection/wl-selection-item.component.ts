/*
 * Draws one watchlist as a button that emits its id when pressed, with a remove button beside it
 * for own lists in edit mode. It changes nothing itself: state comes in through the inputs, and
 * both outputs leave the work to the parent.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';
import { RemoveButtonComponent } from '../remove-button.component';
import type { WatchlistLeaf } from './watchlist-tree';

@Component({
  selector: 'kx-wl-selection-item',
  imports: [IonIcon, RemoveButtonComponent],
  template: `
    @let row = item();
    @if (edit() && row.isUserWlRow) {
      <kx-remove-button class="-ml-3" [name]="row.translatedName" (click)="wlRemove.emit(row.id)" />
    }
    <button
      type="button"
      class="flex h-13 min-w-0 flex-1 items-center gap-2 -outline-offset-2 active:bg-pressed aria-[current]:font-semibold aria-[current]:text-primary"
      [attr.aria-current]="isCurrent() || null"
      (click)="wlSelect.emit(row.id)"
    >
      <span class="flex-1 truncate">{{ row.translatedName }}</span>
      @if (isCurrent()) {
        <ion-icon aria-hidden="true" class="kx-icon" [src]="icons.check" />
      }
    </button>
  `,
  host: { class: 'flex items-center' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WlSelectionItemComponent {
  readonly item = input.required<WatchlistLeaf>();
  readonly edit = input(false);
  /**
   * When false, the attribute is left out instead of being set to false, because the
   * aria-[current] styles match its mere presence.
   */
  readonly isCurrent = input(false);
  readonly wlSelect = output<string>();
  /**
   * The remove button stands beside the select button, not inside it, so a press on it doesn't
   * select the list as well.
   */
  readonly wlRemove = output<string>();
  protected readonly icons = inject(COMMON_ICONS);
}
