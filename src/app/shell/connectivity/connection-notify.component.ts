import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { ConnectivityIssue } from '@core/state/connection-status';
import { selectConnectivityHealthState } from '@core/state/selectors';
import { IonIcon } from '@ui/elements/ion-icon';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';

const texts = {
  [ConnectivityIssue.NETWORK]: 'utils.internet.connection.lost',
  [ConnectivityIssue.SERVER]: 'utils.establishing.connection',
  [ConnectivityIssue.NONE]: undefined,
};

/**
 * Says over everything else why nothing moves. It is no dialog: whoever is typing keeps the field, and the first
 * tap on the screen below it counts.
 */
@Component({
  selector: 'kx-connection-notify',
  imports: [IonIcon, LoggerPopDirective, TranslatePipe],
  template: `
    @if (text(); as text) {
      <div
        kxLoggerPop
        class="flex items-center gap-3 rounded-control bg-dark px-4 py-3 text-white shadow-float"
        role="status"
      >
        <ion-icon aria-hidden="true" class="kx-icon shrink-0" src="assets/connection-notify/loading.svg" />
        {{ text | translate }}
      </div>
    }
  `,
  host: {
    // below the header, whose way back must stay within reach
    class: 'fixed inset-x-4 top-[calc(var(--ion-safe-area-top)+3.75rem)] z-[70000] mx-auto max-w-md',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConnectionNotifyComponent {
  private readonly health = inject(Store).selectSignal(selectConnectivityHealthState);
  protected readonly text = computed(() => texts[this.health()]);
}
