/*
 * Shows a flat list of rows in a sheet and answers with the row that is pressed. The virtual rows
 * component gets the items together with the box they scroll in. A press goes through `pick`,
 * which informs the output and then dismisses the dialog with that item.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { VirtualRowDirective, VirtualRowsComponent } from '../virtual-rows/virtual-rows.component';
import type { ModalListItem } from './modal-list-item';
import { ModalListRowComponent } from './modal-list-row.component';
import { injectClose } from './own-modal';
import { SheetHandleComponent } from './sheet-handle.component';

@Component({
  selector: 'kx-modal-long-static-list',
  imports: [ModalListRowComponent, SheetHandleComponent, VirtualRowDirective, VirtualRowsComponent],
  template: `
    <kx-sheet-handle />
    <div #box class="min-h-0 flex-1 overflow-auto">
      <kx-virtual-rows [items]="data()" [key]="id" [scrollElement]="box">
        <ng-template [kxVirtualRow]="data()" let-item>
          <kx-modal-list-row [item]="item" (click)="pick(item)" />
        </ng-template>
      </kx-virtual-rows>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LongListModalComponent {
  readonly data = input<readonly ModalListItem[]>([]);
  readonly itemSelected = output<ModalListItem>();
  /**
   * Held in a field, so that the template passes the same function at each check. Items without an
   * `id` all share the key undefined.
   */
  protected readonly id = (item: ModalListItem) => item.id;
  private readonly close = injectClose<ModalListItem>();

  protected pick(item: ModalListItem): void {
    this.itemSelected.emit(item);
    this.close(item);
  }
}
