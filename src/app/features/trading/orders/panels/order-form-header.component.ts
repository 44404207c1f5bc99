/*
 * Shows which instrument an order is for and lets the client switch to another. Until the parent
 * passes a feed, a spinner stands in its place. A tap on the instrument and one on the search
 * button start the same search, and what is picked goes through show() to OrderService and then
 * takes the symbol out of the address. The component doesn't change its own input, so a new
 * instrument gets in only by way of the parent.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import type { InstrumentFeed } from '@core/state/state';
import { COMMON_ICONS } from '@core/tokens';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { captionOf } from '@ui/instrument/instrument-caption';
import { InstrumentInfoComponent } from '@ui/instrument/instrument-info.component';
import {
  InstrumentFeedBreadcrumbsComponent,
  InstrumentSearchModalService,
  injectInstrumentSwitch,
} from '@features/market';
import { OrderService, type TradedInstrument } from '../order.service';

/** Names the order's instrument, and leads to another one. Its content stands at the right edge. */
@Component({
  selector: 'kx-order-form-header',
  imports: [
    IconButtonComponent,
    InstrumentFeedBreadcrumbsComponent,
    InstrumentInfoComponent,
    IonSpinner,
    TranslatePipe,
  ],
  template: `
    @if (instrumentFeed(); as traded) {
      <kx-instrument-info
        class="flex-1"
        [instrument]="caption()"
        [viewOnly]="viewOnly()"
        (instrumentAction)="search()"
      >
        <kx-instrument-feed-breadcrumbs class="mt-1 ml-13" [instrumentFeed]="traded" />
      </kx-instrument-info>
    } @else {
      <ion-spinner
        class="flex-1"
        color="medium"
        name="crescent"
        [attr.aria-label]="'utils.loading' | translate"
      />
    }
    @if (!viewOnly()) {
      <kx-icon-button color="medium" label="utils.search" [icon]="icons.search" (click)="search()" />
    }
    <ng-content />
  `,
  host: { class: 'flex min-h-17 items-center gap-2 pr-1 pl-4' },
  providers: [InstrumentSearchModalService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderFormHeaderComponent {
  readonly instrumentFeed = input<TradedInstrument | null>();
  /**
   * Takes the search button away and is handed on to the instrument info; search() itself doesn't
   * check it.
   */
  readonly viewOnly = input(false);

  protected readonly icons = inject(COMMON_ICONS);
  private readonly orderService = inject(OrderService);
  private readonly router = inject(Router);

  protected readonly search = injectInstrumentSwitch((pick) => this.show(pick));
  /**
   * Null or undefined without a feed, which the template doesn't get to see: it reads the caption
   * only in the branch that has one.
   */
  protected readonly caption = computed(() => {
    const traded = this.instrumentFeed();
    return traded && captionOf(traded.instrument);
  });

  /**
   * With no commands the route stays as it is, and `merge` with a null value removes `symbol`
   * alone, so a selected tab survives.
   */
  private show(pick: InstrumentFeed): void {
    this.orderService.updateActiveInstrument(pick);
    // or the next connection would bring back the instrument that the address names
    void this.router.navigate([], {
      queryParams: { symbol: null },
      queryParamsHandling: 'merge',
      replaceUrl: true,
    });
  }
}
