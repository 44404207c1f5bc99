/*
 * Reads the query parameter 'from' of the current route and turns it into the data of the back
 * button.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { AppRoutes } from '@core/app-routes';
import { NavigateBackComponent } from '@ui/back/navigate-back.component';
import { wayBackTo } from '@ui/back/way-back';

/** Names the screen that the chart was opened from, as the address tells it. */
@Component({
  selector: 'kx-chart-navigate-back',
  imports: [NavigateBackComponent],
  template: `<kx-navigate-back [data]="back()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartNavigateBackComponent {
  /**
   * requireSync fits because queryParamMap emits on subscription, so the signal is never undefined
   * and back can read it without a check.
   */
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap, { requireSync: true });
  /**
   * An empty 'from' counts as a missing one, hence || and not ??: both lead to the watchlists.
   */
  protected readonly back = computed(() => wayBackTo(this.query().get('from') || AppRoutes.WATCHLISTS));
}
