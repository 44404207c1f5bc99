/*
 * Shows the chart page for whichever instrument the store holds as active, and logs the screen
 * view once when it is created.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { combineLatest } from 'rxjs';
import { ANALYTICS } from '@core/tokens';
import { ChartStoreService } from '../chart-store.service';
import { ChartPageComponent } from './chart-page.component';

/** The chart of the active instrument. */
@Component({
  selector: 'kx-chart-wrapper',
  imports: [ChartPageComponent],
  template: `<kx-chart-page />`,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartWrapperComponent {
  constructor() {
    const chart = inject(ChartStoreService);
    void inject(ANALYTICS).logScreenView('Chart view');
    // Waits for both a pair and a ready connection, then loads again whenever either emits. A
    // reconnect thus reloads the latest pair, and a change of the pair loads without a reconnect.
    combineLatest([chart.symbolFeedPair$, chart.connectionReady$])
      .pipe(takeUntilDestroyed())
      .subscribe(([pair]) => chart.loadActiveInstrument(pair));
  }
}
