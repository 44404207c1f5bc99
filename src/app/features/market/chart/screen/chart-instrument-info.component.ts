/*
 * Shows the caption and the breadcrumbs of the instrument on the chart and, unless it is view
 * only, a search button. The instrument comes in as an input, but a pick from the search goes to
 * the chart store and not to the parent, so the new instrument returns through that same input.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { captionOf } from '@ui/instrument/instrument-caption';
import { InstrumentInfoComponent } from '@ui/instrument/instrument-info.component';
import { InstrumentFeedBreadcrumbsComponent } from '../../instrument/instrument-feed-breadcrumbs.component';
import { InstrumentSearchModalService } from '../../search/instrument-search-modal.service';
import { injectInstrumentSwitch } from '../../search/instrument-switch';
import { ChartStoreService } from '../chart-store.service';
import type { InstrumentWithFeed } from '../driver/chart-source';

/** Names the instrument of a chart, and leads to another one. */
@Component({
  selector: 'kx-chart-instrument-info',
  imports: [IconButtonComponent, InstrumentFeedBreadcrumbsComponent, InstrumentInfoComponent],
  template: `
    <kx-instrument-info
      class="flex-1"
      [instrument]="caption()"
      [viewOnly]="viewOnly()"
      (instrumentAction)="search()"
    >
      <kx-instrument-feed-breadcrumbs class="mt-1 ml-13" [instrumentFeed]="instrumentFeed()" />
    </kx-instrument-info>
    @if (!viewOnly()) {
      <kx-icon-button color="medium" label="utils.search" [icon]="icons.search" (click)="search()" />
    }
  `,
  host: { class: 'flex items-center gap-2 py-1.5 pr-1 pl-4' },
  providers: [InstrumentSearchModalService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartInstrumentInfoComponent {
  /**
   * Must be the feed that the chart beside it draws, since nothing here compares it with the
   * store's active one.
   */
  readonly instrumentFeed = input.required<InstrumentWithFeed>();
  /**
   * Removes the search button here and is passed on to the instrument info, whose instrumentAction
   * stays bound to the same search.
   */
  readonly viewOnly = input(false);

  protected readonly caption = computed(() => captionOf(this.instrumentFeed().instrument));
  protected readonly icons = inject(COMMON_ICONS);
  private readonly chart = inject(ChartStoreService);

  /**
   * Built in a field initializer because injecting works only while the component is being
   * created. The callback runs later, once there is a pick.
   */
  protected readonly search = injectInstrumentSwitch((pick) => this.chart.loadActiveInstrument(pick));
}
