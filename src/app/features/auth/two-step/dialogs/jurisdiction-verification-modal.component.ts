/*
 * Lets the client choose a jurisdiction and closes the dialog with its code. The dialog either
 * closes at once or has CodeCheck wait for the connection first; during that wait isProcessing
 * keeps the form busy and a second choice is ignored.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';
import { ConnectionStatus } from '@core/state/connection-status';
import { CoreStoreService } from '@core/state/core-store.service';
import { selectConnectionStatus } from '@core/state/selectors';
import { injectClose } from '@ui/modal/own-modal';
import { CodeCheck } from '../code-check';
import { JurisdictionComponent } from '../entry/jurisdiction.component';
import { VerificationFrameComponent } from './verification-frame.component';

@Component({
  selector: 'kx-jurisdiction-verification-modal',
  imports: [JurisdictionComponent, VerificationFrameComponent],
  template: `
    <kx-verification-frame
      description="memberArea.jurisdiction.label"
      guestLink
      header="memberArea.jurisdiction.header"
    >
      <kx-jurisdiction
        [jurisdictions]="jurisdictions()"
        [Processing]="check.isProcessing()"
        (submitJurisdiction)="submit($event)"
      />
    </kx-verification-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JurisdictionVerificationModalComponent {
  readonly jurisdictions = input.required<readonly string[]>();

  private readonly ready$ = inject(CoreStoreService).onceReady$;
  /** Then the connection gets ready by this very answer, which must not wait for that. */
  private readonly isFirstLogin =
    inject(Store).selectSignal(selectConnectionStatus)() === ConnectionStatus.Connected;
  private readonly close = injectClose<string>();
  protected readonly check = new CodeCheck();

  /** The login is sent again as soon as the dialog has gone, and must find a line. */
  protected submit(code: string | undefined): void {
    // Without a code there is nothing to send again, so nothing to wait for. isFirstLogin was
    // settled when the dialog was made; a connection that changes its state afterwards doesn't
    // alter the way taken here.
    if (!code || this.isFirstLogin) return this.close(code);
    this.check.run(this.ready$, () => {
      this.close(code);
      // True keeps isProcessing set, so no other choice gets through while the dialog is going
      // away.
      return true;
    });
  }
}
