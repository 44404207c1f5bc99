/*
 * Puts the indicator list on a page of its own and ties it to the chart's store service. The
 * current and default settings flow from there into the list, and the list's events go back as
 * calls that add or remove indicators. The list is created when both settings have arrived; until
 * then the page has just its heading and back button.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { IndicatorCategory } from '@chart-api';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { injectClose } from '@ui/modal/own-modal';
import { PageComponent } from '@ui/page/page.component';
import { ChartStoreService } from '../chart-store.service';
import { ChartIndicatorsComponent } from './chart-indicators.component';

/** Chooses the chart's indicators. The chart behind it draws them when it has closed. */
@Component({
  selector: 'kx-chart-indicators-modal',
  imports: [BackButtonComponent, ChartIndicatorsComponent, PageComponent],
  template: `
    <kx-page plain heading="chart.settings.indicators.header">
      <kx-back-button back label="utils.back" (click)="close()" />
      @if (selected(); as selected) {
        @if (defaults(); as defaults) {
          <kx-chart-indicators
            class="-mx-4 -mt-2"
            [defaultIndicatorSettings]="defaults"
            [indicators]="indicatorCategories()"
            [selectedIndicatorsSettings]="selected"
            (indicatorAdded)="chart.addChartIndicator($event)"
            (indicatorRemoveAll)="chart.removeAllChartIndicators()"
            (indicatorRemoved)="chart.removeChartIndicator($event)"
          />
        }
      }
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartIndicatorsModalComponent {
  /**
   * Required, so whoever opens the page has to pass it; `showChartIndicatorsModal` does so through
   * its props.
   */
  readonly indicatorCategories = input.required<readonly IndicatorCategory[]>();
  protected readonly chart = inject(ChartStoreService);
  protected readonly selected = toSignal(this.chart.selectedChartIndicators$);
  protected readonly defaults = toSignal(this.chart.defaultChartIndicatorsForSelected$);
  protected readonly close = injectClose();
}
