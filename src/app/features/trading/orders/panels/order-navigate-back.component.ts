/*
 * Draws the header row of an order screen. The way back follows the query parameters: each change
 * of them goes through orderBackTarget and gives a new target. Only a parent that passes MAXIMIZED
 * as chartState gets the chart options and the narrower padding.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';
import { NavigateBackComponent } from '@ui/back/navigate-back.component';
import { HeaderComponent } from '@ui/header/header.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';
import { ChartOptionsComponent } from '@features/market';
import { orderBackTarget } from '../../common/back-targets';
import { OrderChartState } from '../order-enums';

/** The top row of the order screens: the way back, and the options of the full chart. */
@Component({
  selector: 'kx-order-navigate-back',
  imports: [ChartOptionsComponent, HeaderComponent, LoggerPopDirective, NavigateBackComponent],
  template: `
    <kx-header kxLoggerPop [class.px-1!]="chartState() === states.MAXIMIZED">
      <div class="flex items-center justify-between overflow-x-clip">
        <kx-navigate-back class="min-w-0" [data]="back()" />
        @if (chartState() === states.MAXIMIZED) {
          <kx-chart-options class="animate-from-right" />
        }
      </div>
    </kx-header>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderNavigateBackComponent {
  readonly chartState = input<OrderChartState>();
  /**
   * A template reaches only members of its class, hence this reference to the enum.
   */
  protected readonly states = OrderChartState;
  /**
   * The route's queryParamMap emits at once on subscription, which requireSync relies on, so
   * back() is filled from the first render.
   */
  protected readonly back = toSignal(inject(ActivatedRoute).queryParamMap.pipe(map(orderBackTarget)), {
    requireSync: true,
  });
}
