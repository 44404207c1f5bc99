import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { combineLatest } from 'rxjs';
import { ChartStoreService } from '../chart-store.service';
import { ChartPageComponent } from './chart-page.component';

/** The chart of the instrument that the address names. */
@Component({
  selector: 'kx-chart-symbol-wrapper',
  imports: [ChartPageComponent],
  template: `<kx-chart-page />`,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartSymbolWrapperComponent {
  readonly symbol = input.required<string>();

  constructor() {
    const chart = inject(ChartStoreService);
    combineLatest([toObservable(this.symbol), chart.connectionReady$])
      .pipe(takeUntilDestroyed())
      .subscribe(([symbol]) => chart.loadActiveInstrumentBySymbol(symbol));
  }
}
