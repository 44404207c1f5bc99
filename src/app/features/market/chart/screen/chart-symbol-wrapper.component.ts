import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { map, startWith, switchMap, withLatestFrom } from 'rxjs';
import { ChartStoreService } from '../chart-store.service';
import { ChartPageComponent } from './chart-page.component';

/** The chart of the instrument that the address names, until the client picks another one. */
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
    toObservable(this.symbol)
      .pipe(
        switchMap((symbol) =>
          chart.connectionReady$.pipe(
            withLatestFrom(chart.picks$.pipe(startWith(null))),
            map(([, pick]) => ({ symbol, pick })),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe(({ symbol, pick }) => {
        if (pick) chart.loadActiveInstrument(pick);
        else chart.loadActiveInstrumentBySymbol(symbol);
      });
  }
}
