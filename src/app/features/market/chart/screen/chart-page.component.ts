/*
 * Joins the chart frame with the way back and opens an order ticket from its button. The wrappers
 * for the active instrument and for one named by symbol both render it.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { hideChat } from '@shell/chat/hide-chat';
import { openOrderTicket } from '../../instrument/open-order-ticket';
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
  /**
   * Fetched here because openOrder runs on a click, when inject() is no longer allowed.
   */
  private readonly router = inject(Router);

  constructor() {
    // it would cover the newest bars
    hideChat();
  }

  protected openOrder(): void {
    openOrderTicket(this.router);
  }
}
