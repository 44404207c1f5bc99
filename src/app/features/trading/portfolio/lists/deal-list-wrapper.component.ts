/*
 * Shows the sorted deals from the store and opens the one that is selected. It doesn't request
 * them on creation; only the retry dispatches a load. The list state component receives the rows,
 * the error flag and that retry, and the deal list is passed to it as a template.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { AppRoutes } from '@core/app-routes';
import { ANALYTICS } from '@core/tokens';
import { selectCurrentAccountId } from '@store/accounts/selectors';
import { loadPositions } from '@store/positions/actions';
import type { DealModel } from '@store/positions/deal-model';
import { selectDealsError, selectDealsSorted } from '@store/positions/selectors';
import { resetSorting } from '@store/sorting/actions';
import { DealListComponent } from '@ui/deal-list/deal-list.component';
import { ListStateComponent } from '@ui/lists/list-state.component';
import { retrying } from '@ui/status/error.component';

@Component({
  selector: 'kx-deal-list-wrapper',
  imports: [DealListComponent, ListStateComponent],
  template: `
    <kx-list-state
      emptySecondaryText="positions.empty.subheader"
      emptyText="positions.empty.header"
      [error]="error()"
      [errorModel]="retry"
      [rows]="deals()"
    >
      <ng-template
        ><kx-deal-list [deals]="deals() ?? []" (dealSelected)="onDealSelected($event)"
      /></ng-template>
    </kx-list-state>
  `,
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DealListWrapperComponent {
  private readonly router = inject(Router);
  /**
   * Stays above the signals, whose initialisers select from it at once.
   */
  private readonly store = inject(Store);
  protected readonly deals = this.store.selectSignal(selectDealsSorted);
  protected readonly error = this.store.selectSignal(selectDealsError);
  private readonly accountId = this.store.selectSignal(selectCurrentAccountId);
  /**
   * The account is read when the retry runs, not when the component is built, so it loads for
   * whichever account is current by then, or with 0 if there is none.
   */
  protected readonly retry = retrying(() =>
    this.store.dispatch(loadPositions({ accountId: this.accountId() ?? 0 })),
  );

  constructor() {
    void inject(ANALYTICS).logScreenView('Deal list');
    // Clears the sorting kept in the shared store, which may have been set by another list.
    this.store.dispatch(resetSorting());
  }

  protected onDealSelected({ id, isTandix }: DealModel): void {
    // These deals have a route of their own, which also gets the positions route as "from" in its
    // query.
    if (isTandix) {
      void this.router.navigate([`/${AppRoutes.COPY_DEAL}`, id], {
        queryParams: { from: AppRoutes.POSITIONS },
      });
    } else {
      void this.router.navigate([`/${AppRoutes.DEAL}`, id]);
    }
  }
}
