/*
 * Shows a bar while the connection has a problem, and offers a logout when the server stays away
 * for long. The issue comes from the store, where NetworkWatch puts it, and selects the text;
 * without a text the bar is not drawn. The logout button follows WayOut, which is listened to only
 * during a server problem.
 */
import { ChangeDetectionStrategy, Component, ViewEncapsulation, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { of, switchMap } from 'rxjs';
import { ConnectivityIssue } from '@core/state/connection-status';
import { selectConnectivityHealthState } from '@core/state/selectors';
import { IonIcon } from '@ui/elements/ion-icon';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';
import { AuthService } from '../session/auth.service';
import { WayOut } from './way-out';

/**
 * A key for each issue, so that the template needs no cases of its own. The undefined of NONE is
 * what removes the bar.
 */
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
    @if (texts[issue()]; as text) {
      <div
        kxLoggerPop
        class="flex items-center gap-3 rounded-control bg-dark px-4 py-3 text-white shadow-float"
        role="status"
        [class.waits-for-login]="issue() === 'SERVER'"
      >
        <ion-icon aria-hidden="true" class="kx-icon shrink-0" src="assets/connection-notify/loading.svg" />
        <div class="flex flex-col items-start">
          {{ text | translate }}
          @if (canLeave()) {
            <button type="button" class="-mb-3 h-touch font-semibold underline" (click)="auth.logOut()">
              {{ 'components.app.logOut' | translate }}
            </button>
          }
        </div>
      </div>
    }
  `,
  styles: `
    /* the login waits for the client then */
    ion-app:has(kx-verification-frame) .waits-for-login {
      display: none;
    }
  `,
  // for a rule about the whole page
  encapsulation: ViewEncapsulation.None,
  host: {
    // below the header, whose way back must stay within reach
    class: 'fixed inset-x-4 top-[calc(var(--ion-safe-area-top)+3.75rem)] z-[70000] mx-auto max-w-md',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConnectionNotifyComponent {
  private readonly issue$ = inject(Store).select(selectConnectivityHealthState);
  private readonly wayOut = inject(WayOut);
  protected readonly auth = inject(AuthService);
  protected readonly texts = texts;
  /**
   * The store emits its current state on subscription, which requireSync relies on: the signal has
   * a value from the first rendering and its type has no undefined. A source that emits later
   * would throw here.
   */
  protected readonly issue = toSignal(this.issue$, { requireSync: true });
  /**
   * Subscribing to isOpen$ starts its clock: the first look comes after 30 seconds, the next ones
   * every 10. A change of issue drops that subscription, so 20 seconds of SERVER, a spell of
   * NETWORK and SERVER again mean waiting the full 30 seconds anew. Until the first answer the
   * value is undefined or false, and the button stays away in both cases.
   */
  protected readonly canLeave = toSignal(
    this.issue$.pipe(
      switchMap((issue) => (issue === ConnectivityIssue.SERVER ? this.wayOut.isOpen$ : of(false))),
    ),
  );
}
