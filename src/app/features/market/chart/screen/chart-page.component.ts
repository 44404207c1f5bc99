import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import { AppRoutes } from '@core/app-routes';
import { CHAT_WIDGET } from '@core/tokens';
import { ChartFrameComponent } from './chart-frame.component';
import { ChartNavigateBackComponent } from './chart-navigate-back.component';

/** What both addresses of the chart show. */
@Component({
  selector: 'kx-chart-page',
  imports: [ChartFrameComponent, ChartNavigateBackComponent],
  template: ` <kx-chart-frame (newPosition)="openOrder()"><kx-chart-navigate-back /></kx-chart-frame> `,
  host: { class: 'flex min-h-0 flex-1' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartPageComponent {
  private readonly router = inject(Router);

  constructor() {
    // it would cover the newest bars
    const chat = inject(CHAT_WIDGET);
    chat.hide();
    inject(DestroyRef).onDestroy(() => chat.show());
  }

  protected openOrder(): void {
    void this.router.navigate([`/${AppRoutes.ORDER}`], { queryParams: { from: AppRoutes.WATCHLISTS } });
  }
}
