/*
 * Shows deals in a scrolling box of virtual rows and passes a tapped one to the parent. Sorting
 * takes another way: on creation the list offers its fields for the positions' sorting, and the
 * choice lives in the store. The rows are not reordered here, so `deals` must come in sorted. The
 * virtual rows and the marker of the list's end both work on the same scroll box.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { DealField } from '@sdk/trading/deal';
import type { DealModel } from '@store/positions/deal-model';
import { selectPositionsSortingValue } from '@store/positions/selectors';
import { setupPositionsSorting } from '@store/sorting/actions';
import { offerSorting } from '../lists/offer-sorting';
import { ListEndDirective } from '../scroll/list-end.directive';
import { ScrollDirective } from '../scroll/scroll.directive';
import { VirtualRowDirective, VirtualRowsComponent } from '../virtual-rows/virtual-rows.component';
import { DealItemComponent } from './deal-item.component';

/** The ways to sort positions: a field of the deal's record, and what it is called. */
const sortFields = [
  [DealField.openTime, 'sorting.fields.time'],
  [DealField.instrument, 'sorting.fields.instrument'],
  [DealField.direction, 'sorting.fields.side'],
  [DealField.volume, 'orders.dialog.volume'],
  [DealField.openPrice, 'sorting.fields.open-price'],
  [DealField.netProfit, 'positions.dialog.netProfit'],
  [DealField.commission, 'positions.item.commissions'],
  [DealField.swap, 'positions.item.swap'],
] as const;

/** Deals in the order in which they come; the list only says how they can be sorted. */
@Component({
  selector: 'kx-deal-list',
  imports: [DealItemComponent, ListEndDirective, ScrollDirective, VirtualRowDirective, VirtualRowsComponent],
  template: `
    <div #box kxScroll kxScrollVirtual class="min-h-0 flex-1 overflow-auto">
      <kx-virtual-rows [estimatedHeight]="64" [items]="deals()" [key]="id" [scrollElement]="box">
        <ng-template [kxVirtualRow]="deals()" let-deal>
          <button
            type="button"
            class="block w-full border-b border-line bg-surface -outline-offset-2 hover:bg-ground active:bg-pressed"
            (click)="dealSelected.emit(deal)"
          >
            <kx-deal-item [deal]="deal" />
          </button>
        </ng-template>
      </kx-virtual-rows>
      <div [kxListEnd]="box"></div>
    </div>
  `,
  host: { class: 'flex min-h-0 flex-1 animate-zoom-in flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DealListComponent {
  /**
   * The estimated height of 64 pixels in the template matches the least height of `kx-deal-item`,
   * 4rem at the usual root size. Keep the two in step.
   */
  readonly deals = input.required<readonly DealModel[]>();
  readonly dealSelected = output<DealModel>();
  /**
   * A field rather than a method, so the rows get the same function at each check. It turns a null
   * id into undefined.
   */
  protected readonly id = (deal: DealModel) => deal.id ?? undefined;

  /**
   * The setup action does not go out at once: it waits for a current account and is sent a single
   * time, even if the account changes later.
   */
  constructor() {
    offerSorting(sortFields, selectPositionsSortingValue, setupPositionsSorting);
  }
}
