/*
 * The calendar's title bar, with one button that reverses the sort order and one that opens the
 * filter dialog. Both work through the shared store service: they change its state first and then
 * ask for the events again. The look of the buttons is read back from the same service, so the
 * filter icon is marked as long as there is at least one filter.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { COMMON_ICONS } from '@core/tokens';
import { SortDirection } from '@store/events/model';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { HeaderComponent } from '@ui/header/header.component';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { defaultModalOptions } from '@ui/modal/modal-options';
import { ModalService } from '@ui/modal/modal.service';
import { CorporateEventsStoreService } from './corporate-events-store.service';
import { CorporateEventsFilterModalComponent } from './filter/corporate-events-filter-modal.component';

@Component({
  selector: 'kx-corporate-events-header',
  imports: [HeaderComponent, IconButtonComponent, ProcessingActionDirective, TranslatePipe],
  template: `
    @let sort = storeService.sort();
    @let isFiltered = storeService.filters().length > 0;
    <kx-header>
      <div class="flex items-center pl-3">
        <h1 class="flex-1 text-xl leading-tight">{{ 'components.app.pathToCe' | translate }}</h1>
        <kx-icon-button
          [icon]="icons[sort]"
          [label]="'corp-events.header.sort.' + sort"
          (click)="turnSort()"
        />
        <kx-icon-button
          label="instruments.search.filter"
          [color]="isFiltered ? 'primary' : 'dark'"
          [icon]="isFiltered ? icons.filter_marked : icons.filter"
          [kxProcessingAction]="chooseFilters"
        />
      </div>
    </kx-header>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CorporateEventsHeaderComponent {
  /**
   * The sort direction's own value picks the icon and ends the label's translation key, so a
   * further direction would need both.
   */
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly storeService = inject(CorporateEventsStoreService);
  private readonly modals = inject(ModalService);

  /**
   * Anything but ASC turns into ASC, so two taps lead back to the first order.
   */
  protected turnSort(): void {
    const { ASC, DESC } = SortDirection;
    this.storeService.updateSorting(this.storeService.sort() === ASC ? DESC : ASC);
    // Has to come after the new direction is set, because the reload carries no direction of its
    // own.
    this.storeService.reloadCorporateEvents();
  }

  /** However the dialog is closed, its changes have dropped the rows. */
  protected readonly chooseFilters = () =>
    this.modals
      .showFullScreenModal({ ...defaultModalOptions, component: CorporateEventsFilterModalComponent })
      .pipe(tap(() => this.storeService.reloadCorporateEvents()));
}
