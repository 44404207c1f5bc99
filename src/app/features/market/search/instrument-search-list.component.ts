/*
 * Shows the state of a search as one of three views: a loader while `instruments` is undefined, a
 * notice when it is an empty list, and otherwise rows drawn through a virtual list. Touches on a
 * row are passed to the host together with that row. Reaching the end is passed on too, and it is
 * for the host to fetch more, extend `instruments` and say through `instrumentsBottomed` when the
 * end is final.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { InstrumentSearchRow } from '@store/search/model';
import { ScrollDirective } from '@ui/scroll/scroll.directive';
import { EmptyComponent } from '@ui/status/empty.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { VirtualRowDirective, VirtualRowsComponent } from '@ui/virtual-rows/virtual-rows.component';
import { InstrumentSearchRowComponent } from './instrument-search-row.component';
import { INSTRUMENT_SEARCH_ICONS } from './search-options';

/** What a search has found so far. */
@Component({
  selector: 'kx-instrument-search-list',
  imports: [
    EmptyComponent,
    InstrumentSearchRowComponent,
    LoaderComponent,
    ScrollDirective,
    TranslatePipe,
    VirtualRowDirective,
    VirtualRowsComponent,
  ],
  template: `
    @let rows = instruments();
    @if (!rows) {
      <kx-loader class="m-auto" />
    } @else if (!rows.length) {
      <kx-empty
        class="m-auto"
        role="status"
        [icon]="icons.empty"
        [secondaryText]="'instruments.search.noResults' | translate"
        [text]="'instruments.search.boxEmpty' | translate"
      />
    } @else {
      <div #box kxScroll kxScrollVirtual class="min-h-0 flex-1 overflow-auto">
        <kx-virtual-rows
          class="kx-column"
          [estimatedHeight]="61"
          [items]="rows"
          [key]="key"
          [scrollElement]="box"
          (endReached)="listBottomed.emit()"
        >
          <ng-template [kxVirtualRow]="rows" let-row>
            <kx-instrument-search-row
              [actionsEnabled]="actionsEnabled()"
              [addLabel]="addLabel()"
              [removeLabel]="removeLabel()"
              [row]="row"
              (actionTouched)="actionTouched.emit(row)"
              (viewTouched)="viewTouched.emit(row)"
            />
          </ng-template>
        </kx-virtual-rows>
        @if (!instrumentsBottomed()) {
          <kx-loader class="m-auto" style="--loader-height: 3.5rem" />
        }
      </div>
    }
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentSearchListComponent {
  /** Absent while they are loaded. */
  readonly instruments = input<readonly InstrumentSearchRow[]>();
  /** Whether there are no more. */
  readonly instrumentsBottomed = input(true);
  /**
   * This and the two labels are handed unchanged to each row.
   */
  readonly actionsEnabled = input(false);
  readonly addLabel = input<string>();
  readonly removeLabel = input<string>();
  readonly actionTouched = output<InstrumentSearchRow>();
  readonly viewTouched = output<InstrumentSearchRow>();
  /**
   * Follows the virtual list's `endReached`, whether or not `instrumentsBottomed` is set, so the
   * host decides if there is anything left to load.
   */
  readonly listBottomed = output();
  protected readonly icons = inject(INSTRUMENT_SEARCH_ICONS);
  /**
   * The ticker alone would not do, as one instrument may be listed on several feeds: EURUSD on
   * feeds 1 and 2 gives 'EURUSD 1' and 'EURUSD 2'. The comparison is with undefined, so a feed
   * numbered 0 still gets a key; a row whose feed has no id gets none.
   */
  protected readonly key = ({ instrument, feed }: InstrumentSearchRow) =>
    feed.feedId === undefined ? undefined : `${instrument.ticker} ${feed.feedId}`;
}
