/*
 * Gives the real account form a page of its own with a back button, and passes no preset, so the
 * form starts from the defaults of presetValues.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { PageComponent } from '@ui/page/page.component';
import { AccountRealComponent } from './account-real.component';

@Component({
  selector: 'kx-account-real-wrapper',
  imports: [AccountRealComponent, LocationBackComponent, PageComponent],
  template: `
    <kx-page plain>
      <kx-location-back back />
      <kx-account-real />
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountRealWrapperComponent {}
