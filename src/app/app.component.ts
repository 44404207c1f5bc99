import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { selectConnectionStatus } from '@core/state/selectors';
import { ConnectionStatus } from '@core/state/connection-status';

@Component({
  selector: 'kx-root',
  template: `<p>{{ names[status()] }}</p>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppComponent {
  protected readonly names = ConnectionStatus;
  protected readonly status = inject(Store).selectSignal(selectConnectionStatus);
}
