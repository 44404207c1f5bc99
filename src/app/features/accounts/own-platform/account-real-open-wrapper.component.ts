/*
 * Picks what to show from the "platform" query parameter: the opening form for "ovx", an error for
 * "mt5", and just the back link for another value or none.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { PageComponent } from '@ui/page/page.component';
import { ErrorComponent } from '@ui/status/error.component';
import { AccountRealOpenComponent } from './account-real-open.component';

/** The form of the platform that the address names. Accounts can be opened on the broker's own alone. */
@Component({
  selector: 'kx-account-real-open-wrapper',
  imports: [AccountRealOpenComponent, ErrorComponent, LocationBackComponent, PageComponent],
  template: `
    <kx-page plain>
      <kx-location-back back />
      @switch (query().get('platform')) {
        @case ('ovx') {
          <kx-account-real-open />
        }
        @case ('mt5') {
          <kx-error class="m-auto" />
        }
      }
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountRealOpenWrapperComponent {
  /**
   * The route's parameters emit at once on subscription, which requireSync relies on. The signal
   * therefore has no undefined state, and the template can call get without a check. It also
   * follows later changes of the address.
   */
  protected readonly query = toSignal(inject(ActivatedRoute).queryParamMap, { requireSync: true });
}
