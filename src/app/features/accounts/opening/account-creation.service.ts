import { Injectable, inject } from '@angular/core';
import { AccountsFacadeService } from '../accounts-facade.service';

/** What follows the opening of a real account. A dialog that holds the form provides its own, and ends otherwise. */
@Injectable({ providedIn: 'root' })
export class AccountCreationService {
  private readonly facade = inject(AccountsFacadeService);

  onSuccess: (account: { number: string }) => unknown = ({ number }) => {
    this.facade.selectAccount(Number(number));
    return this.facade.goToAccountDetails();
  };
}
