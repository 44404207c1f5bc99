/*
 * Draws an instrument's ticker, with the description on a second line if there is one. In full it
 * adds the country's flag and the feed's description where they exist; in brief it leaves both out
 * and swaps the emphasis, so that the ticker is muted and the description is not. It has no
 * actions of its own.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { InstrumentSearchRow } from '@store/search/model';

/** An instrument on one of its feeds, as the search lists it. */
@Component({
  selector: 'kx-instrument-search-item',
  template: `
    @let row = data();
    <div class="flex items-center gap-2 overflow-hidden">
      <span class="max-w-full shrink-0 truncate" [class]="brief() ? 'text-medium' : 'font-semibold'">
        {{ row.instrument.ticker }}
      </span>
      @if (!brief()) {
        @if (row.instrument.flag; as flag) {
          <img
            alt=""
            class="size-4 shrink-0 rounded-full object-cover"
            [src]="'assets/flags/' + flag + '.svg'"
          />
        }
        @if (row.feed.description) {
          <span class="min-w-0 truncate text-sm text-medium">{{ row.feed.description }}</span>
        }
      }
    </div>
    @if (row.instrument.description) {
      <div class="truncate text-sm" [class.text-medium]="!brief()">{{ row.instrument.description }}</div>
    }
  `,
  host: { class: 'block min-w-0 text-base' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentSearchItemComponent {
  /**
   * The flag's value is used as a file name under 'assets/flags/', so it must match one there.
   */
  readonly data = input.required<InstrumentSearchRow>();
  /** Where there is no room for its country and its feed. */
  readonly brief = input(false);
}
