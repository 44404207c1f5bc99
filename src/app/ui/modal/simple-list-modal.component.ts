/*
 * Shows groups of rows in a sheet with a line between them, and answers with the row that is
 * pressed. Unlike the long list it draws every row at once.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { ModalListItem } from './modal-list-item';
import { ModalListRowComponent } from './modal-list-row.component';
import { injectClose } from './own-modal';
import { SheetHandleComponent } from './sheet-handle.component';

@Component({
  selector: 'kx-modal-simple-list',
  imports: [ModalListRowComponent, SheetHandleComponent],
  template: `
    <kx-sheet-handle />
    <div class="min-h-0 flex-1 overflow-auto pb-3">
      @for (group of data(); track $index) {
        @if (!$first) {
          <hr class="mx-5 my-1 border-0 border-t border-line" />
        }
        @for (item of group; track item.id ?? $index) {
          <kx-modal-list-row [item]="item" (click)="pick(item)" />
        }
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SimpleListModalComponent {
  /**
   * `[[a, b], [c]]` gives a, b, a line and c; an empty group after the first still gets its line.
   * Ids should be unique within a group, since rows are tracked by them.
   */
  readonly data = input<readonly (readonly ModalListItem[])[]>([]);
  readonly itemSelected = output<ModalListItem>();
  private readonly close = injectClose<ModalListItem>();

  protected pick(item: ModalListItem): void {
    this.itemSelected.emit(item);
    this.close(item);
  }
}
