/*
 * Draws one position in one of four states, taken from the signals of its base class. With deal
 * and instrument at hand it shows the form, and a notice above it if loading has failed; without
 * them it shows either the error or the loader. A failed reload therefore doesn't take away a form
 * that is in use.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { PageComponent } from '@ui/page/page.component';
import { ErrorComponent } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { NotificationComponent } from '@ui/status/notification.component';
import { DealNavigateBackComponent } from './deal-navigate-back.component';
import { DealWrapperBase } from './deal-wrapper-base';
import { SystemDealComponent } from './system-deal.component';

/** One position, which the client may always change here. */
@Component({
  selector: 'kx-deal-wrapper',
  imports: [
    DealNavigateBackComponent,
    ErrorComponent,
    LoaderComponent,
    NotificationComponent,
    PageComponent,
    SystemDealComponent,
  ],
  template: `
    <kx-page plain>
      <kx-deal-navigate-back back />
      @if (dia(); as shown) {
        @if (loadError()) {
          <kx-notification class="-mt-4 mb-4" [notification]="loadNotice" />
        }
        <!-- another position gets a form of its own -->
        @for (deal of [shown.deal]; track deal.id) {
          <kx-system-deal class="-mt-4" [deal]="deal" [instrument]="shown.instrument" />
        }
      } @else if (loadError()) {
        <kx-error class="m-auto" [model]="loadFailure()" />
      } @else {
        <kx-loader class="m-auto" />
      }
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DealWrapperComponent extends DealWrapperBase {
  /**
   * The base asks this when a position first arrives and stores the answer on the deal as
   * `editProtected`. Later arrivals of the same position keep the stored value.
   */
  protected isProtectedOnEntry(): boolean {
    return false;
  }
}
