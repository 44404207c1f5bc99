import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ErrorComponent } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { DealNavigateBackComponent } from './deal-navigate-back.component';
import { DealWrapperBase } from './deal-wrapper-base';
import { DealPageComponent } from './details/deal-page.component';
import { SystemDealComponent } from './system-deal.component';

/** One position, which the client may always change here. */
@Component({
  selector: 'kx-deal-wrapper',
  imports: [
    DealNavigateBackComponent,
    DealPageComponent,
    ErrorComponent,
    LoaderComponent,
    SystemDealComponent,
  ],
  template: `
    <kx-deal-page>
      <kx-deal-navigate-back back />
      @if (loadError()) {
        <kx-error class="m-auto" />
      } @else if (dia(); as shown) {
        <!-- another position gets a form of its own -->
        @for (deal of [shown.deal]; track deal.id) {
          <kx-system-deal [deal]="deal" [instrument]="shown.instrument" />
        }
      } @else {
        <kx-loader class="m-auto" />
      }
    </kx-deal-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DealWrapperComponent extends DealWrapperBase {
  protected isProtectedOnEntry(): boolean {
    return false;
  }
}
