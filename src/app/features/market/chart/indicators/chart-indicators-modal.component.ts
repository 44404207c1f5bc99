import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { IndicatorCategory } from '@chart-api';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { HeaderComponent } from '@ui/header/header.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';
import { ChartStoreService } from '../chart-store.service';
import { ChartIndicatorsComponent } from './chart-indicators.component';

/** Chooses the chart's indicators. The chart behind it draws them when it has closed. */
@Component({
  selector: 'kx-chart-indicators-modal',
  imports: [
    BackButtonComponent,
    ChartIndicatorsComponent,
    HeaderComponent,
    LoggerPopDirective,
    TranslatePipe,
  ],
  template: `
    <kx-header kxLoggerPop>
      <div class="grid grid-cols-[1fr_auto_1fr] items-center">
        <kx-back-button label="utils.back" (click)="close()" />
        <h1>{{ 'chart.settings.indicators.header' | translate }}</h1>
      </div>
    </kx-header>
    @if (selected(); as selected) {
      @if (defaults(); as defaults) {
        <kx-chart-indicators
          class="min-h-0 flex-1 overflow-auto"
          [defaultIndicatorSettings]="defaults"
          [indicators]="indicatorCategories()"
          [selectedIndicatorsSettings]="selected"
          (indicatorAdded)="chart.addChartIndicator($event)"
          (indicatorRemoveAll)="chart.removeAllChartIndicators()"
          (indicatorRemoved)="chart.removeChartIndicator($event)"
        />
      }
    }
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartIndicatorsModalComponent {
  readonly indicatorCategories = input.required<readonly IndicatorCategory[]>();
  protected readonly chart = inject(ChartStoreService);
  protected readonly selected = toSignal(this.chart.selectedChartIndicators$);
  protected readonly defaults = toSignal(this.chart.defaultChartIndicatorsForSelected$);
  private readonly modals = inject(ModalController);

  protected close(): void {
    void this.modals.dismiss();
  }
}
