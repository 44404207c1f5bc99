import { ChangeDetectionStrategy, Component } from '@angular/core';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { HeaderComponent } from '@ui/header/header.component';
import { AccountRealComponent } from './account-real.component';

@Component({
  selector: 'kx-account-real-wrapper',
  imports: [AccountRealComponent, HeaderComponent, LocationBackComponent],
  template: `
    <kx-header><kx-location-back class="block w-fit" /></kx-header>
    <main class="flex min-h-0 flex-1 flex-col overflow-auto">
      <kx-account-real class="mx-auto w-full max-w-xl p-4" />
    </main>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountRealWrapperComponent {}
