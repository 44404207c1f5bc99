/*
 * Shows one position: header, price table and info list. While its status is `open`, the header
 * gains a chart button and the info list is projected into the form; otherwise the list stands
 * alone and no form is created. Both inputs are handed down unchanged, and `isOpen` decides
 * between the two layouts.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { AppRoutes } from '@core/app-routes';
import { COMMON_ICONS } from '@core/tokens';
import type { Instrument } from '@sdk/instruments/instrument';
import type { DealModel } from '@store/positions/deal-model';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { positionsRoute } from '../common/portfolio-paths';
import { DealHeaderComponent } from './details/deal-header.component';
import { DealInfoListComponent } from './details/deal-info-list.component';
import { DealInfoTableComponent } from './details/deal-info-table.component';
import { DealFormComponent } from './form/deal-form.component';

/** A position with its figures, and while it is open with its form. */
@Component({
  selector: 'kx-system-deal',
  imports: [
    DealFormComponent,
    DealHeaderComponent,
    DealInfoListComponent,
    DealInfoTableComponent,
    IconButtonComponent,
  ],
  template: `
    <kx-deal-header [deal]="deal()" [instrument]="instrument()">
      @if (isOpen()) {
        <kx-icon-button
          color="primary"
          label="positions.dialog.chart"
          [icon]="icons.chart"
          (click)="showChart()"
        />
      }
    </kx-deal-header>
    <kx-deal-info-table [info]="deal().priceInfo" />
    @if (isOpen()) {
      <kx-deal-form [deal]="deal()" [instrument]="instrument()">
        <kx-deal-info-list center [info]="deal().info" />
      </kx-deal-form>
    } @else {
      <kx-deal-info-list [info]="deal().info" />
    }
  `,
  host: { class: 'flex flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SystemDealComponent {
  readonly deal = input.required<DealModel>();
  readonly instrument = input.required<Instrument>();

  protected readonly icons = inject(COMMON_ICONS);
  protected readonly router = inject(Router);
  /**
   * Stays lazy until the template reads it, which matters because a required input throws when
   * read before it is set. When the status changes, the form and the chart button go together.
   */
  protected readonly isOpen = computed(() => this.deal().status === 'open');

  /**
   * Passes the positions route along as `from` in the query. The promise of `navigate` is dropped,
   * so nothing here waits for its outcome.
   */
  protected readonly showChart = (): void =>
    void this.router.navigate([AppRoutes.CHART, AppRoutes.PATH_VIEW], {
      queryParams: { from: positionsRoute },
    });
}
