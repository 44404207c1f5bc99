import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { PageComponent } from '@ui/page/page.component';
import { AccountCreationService } from '../opening/account-creation.service';
import { AccountOpeningService } from '../opening/account-opening.service';
import { AccountRealComponent } from '../opening/account-real.component';
import type { AccountPreset } from '../opening/opening-form';

/** The form of a real account, for a screen that goes on with the new account. */
@Component({
  selector: 'kx-account-creation-modal',
  imports: [AccountRealComponent, BackButtonComponent, PageComponent],
  template: `
    <kx-page plain>
      <kx-back-button back label="utils.back" (click)="onAccountCreated()()" />
      <kx-account-real [formData]="formData()" />
    </kx-page>
  `,
  providers: [AccountCreationService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountCreationModalComponent {
  readonly formData = input<AccountPreset>();
  /** Gets no number when the client wants back. */
  readonly onAccountCreated = input.required<(accountId?: number) => void>();

  constructor() {
    const opening = inject(AccountOpeningService);
    inject(AccountCreationService).onSuccess = ({ number }) => {
      // no result screen follows that would take them away
      opening.clearAccountDetails();
      this.onAccountCreated()(Number(number));
    };
  }
}
