/*
 * Offers the popular instruments in two columns and those viewed last, before a search begins. The
 * rows come from the host, and touches go back to it as outputs, so nothing is loaded or changed
 * here.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { INSTRUMENT_SEARCH_CONFIG, type InstrumentSearchRow } from '@store/search/model';
import { ScrollDirective } from '@ui/scroll/scroll.directive';
import { InstrumentSearchItemComponent } from './instrument-search-item.component';
import { InstrumentSearchRowComponent } from './instrument-search-row.component';
import type { InstrumentSearchOptions } from './search-options';

/** What there is to pick from before anything is typed. */
@Component({
  selector: 'kx-instrument-ready-lists',
  imports: [InstrumentSearchItemComponent, InstrumentSearchRowComponent, ScrollDirective, TranslatePipe],
  templateUrl: './instrument-ready-lists.component.html',
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentReadyListsComponent {
  readonly opts = input.required<InstrumentSearchOptions>();
  readonly popular = input<readonly InstrumentSearchRow[]>([]);
  /** Viewed last. */
  readonly viewed = input<readonly InstrumentSearchRow[]>([]);
  readonly actionTouched = output<InstrumentSearchRow>();
  readonly viewTouched = output<InstrumentSearchRow>();
  /**
   * Carries no value: the host empties its own list and passes the new one in.
   */
  readonly viewedCleared = output();

  private readonly config = inject(INSTRUMENT_SEARCH_CONFIG);
  /** Dealt out in turn. */
  protected readonly columns = computed(() => {
    // Cut before dealing, so the configured count is for both columns together.
    const rows = this.popular().slice(0, this.config.popularCount);
    // Even positions go left and odd ones right: five rows give 0, 2, 4 and 1, 3. Reading across
    // keeps the order of popularity as given.
    return [0, 1].map((column) => rows.filter((_, index) => index % 2 === column));
  });
}
