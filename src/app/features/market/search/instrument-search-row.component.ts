/*
 * Draws one search row as a main button and, when actionsEnabled is set, a second one beside it.
 * The label, icon and aria text of the second follow row().selected, so one button serves for
 * adding and for removing. Neither tap changes anything here: both leave as outputs, and the
 * parent decides what they do.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { InstrumentSearchRow } from '@store/search/model';
import { IonIcon } from '@ui/elements/ion-icon';
import { InstrumentSearchItemComponent } from './instrument-search-item.component';
import { INSTRUMENT_SEARCH_ICONS } from './search-options';

/** An instrument to tap, and maybe a button that puts it on a list or takes it away. */
@Component({
  selector: 'kx-instrument-search-row',
  imports: [InstrumentSearchItemComponent, IonIcon, TranslatePipe],
  template: `
    <button
      type="button"
      class="min-w-0 flex-1 px-4 py-2 -outline-offset-2 active:bg-pressed"
      (click)="viewTouched.emit()"
    >
      <kx-instrument-search-item [data]="row()" />
    </button>
    @if (actionsEnabled()) {
      @let isSelected = row().selected;
      <button
        type="button"
        class="flex max-w-2/5 min-w-touch items-center justify-end gap-1 pr-4 pl-2 text-sm -outline-offset-2 active:bg-pressed"
        [attr.aria-label]="
          (isSelected ? 'instruments.search.remove' : 'instruments.search.add')
            | translate: { symbol: row().instrument.ticker }
        "
        (click)="actionTouched.emit()"
      >
        <span class="truncate text-right text-medium">{{ isSelected ? removeLabel() : addLabel() }}</span>
        @if (isSelected) {
          <ion-icon aria-hidden="true" class="kx-icon kx-icon-lg" color="danger" [src]="icons.clear" />
        } @else {
          <ion-icon aria-hidden="true" class="kx-icon kx-icon-lg" color="primary" [src]="icons.add" />
        }
      </button>
    }
  `,
  host: { class: 'flex border-b border-line bg-surface' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentSearchRowComponent {
  /**
   * The `selected` flag comes with the row. A tap doesn't flip it, so the button turns from add to
   * remove only when the parent binds a changed row.
   */
  readonly row = input.required<InstrumentSearchRow>();
  readonly actionsEnabled = input(false);
  /**
   * Left unset, a label renders as empty text; the icon and the aria-label still tell what the
   * button does.
   */
  readonly addLabel = input<string>();
  readonly removeLabel = input<string>();
  /**
   * Both outputs emit without a payload, so the parent has to keep hold of the row it bound.
   */
  readonly viewTouched = output();
  readonly actionTouched = output();
  protected readonly icons = inject(INSTRUMENT_SEARCH_ICONS);
}
