/*
 * Re-emits an amount with the digits of the current account's currency whenever these change, so a
 * template needs `async` after it.
 */
import { Pipe, type PipeTransform, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { type Observable, map } from 'rxjs';
import { Decimal } from '@core/codec/decimals';
import { selectCurrentAccountCurrencyDigits } from '@store/accounts/selectors';

/** An amount with as many digits as the current account's currency has. */
@Pipe({ name: 'kxCurrency' })
export class CurrencyPipe implements PipeTransform {
  private readonly digits$ = inject(Store).select(selectCurrentAccountCurrencyDigits);

  transform(amount: Decimal | null | undefined): Observable<Decimal | null> {
    // A missing amount gives null; 0 digits stay 0, because `??` replaces only null and undefined.
    return this.digits$.pipe(map((digits) => (amount ? new Decimal(amount.value, digits ?? -1) : null)));
  }
}
