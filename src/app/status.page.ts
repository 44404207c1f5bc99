/*
 * Shows the connection status as text by looking up the store's value in `ConnectionStatus`. The
 * status is a signal, so its changes reach the view despite `OnPush`.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { selectConnectionStatus } from '@core/state/selectors';
import { ConnectionStatus } from '@core/state/connection-status';

@Component({
  selector: 'kx-status',
  template: `<p>{{ names[status()] }}</p>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StatusPage {
  protected readonly names = ConnectionStatus;
  protected readonly status = inject(Store).selectSignal(selectConnectionStatus);
}
