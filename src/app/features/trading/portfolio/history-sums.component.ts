import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { createSelector, Store } from '@ngrx/store';
import { filter, skipWhile, startWith, switchMap } from 'rxjs';
import { createFromNumber, type Decimal } from '@core/codec/decimals';
import { selectCurrentAccountCurrencyDigits, selectCurrentAccountId } from '@store/accounts/selectors';
import {
  selectHistoryError,
  selectPaymentsSum,
  selectTradesSum,
  selectTransactionsSum,
} from '@store/history/selectors';
import { type Figure, FiguresComponent } from '../common/figures.component';
import { StatsLoadingComponent } from './stats-loading.component';

const selectSums = createSelector(
  selectTradesSum,
  selectTransactionsSum,
  selectPaymentsSum,
  selectHistoryError,
  selectCurrentAccountCurrencyDigits,
  (trade, trans, payments, isError, digits): Figure[] | undefined => {
    if (!trade || !trans || !payments) return isError ? [] : undefined;
    // a sum of nothing comes as a plain 0
    const inCents = (sum: Decimal) => createFromNumber(sum.value, digits ?? sum.digits);
    return [
      { label: 'history.realizedpl', value: inCents(trade), leads: true, isResult: true },
      { label: 'history.depositwdraw', value: inCents(trans) },
      { label: 'history.cashcorr', value: inCents(payments) },
    ];
  },
);

/**
 * What the period has brought. The sums of the last period stay until those of the next are there, or have failed, but
 * make way for those of another account.
 */
@Component({
  selector: 'kx-history-sums',
  imports: [FiguresComponent, StatsLoadingComponent],
  template: `
    @if (sums(); as figures) {
      <kx-figures class="min-h-19 content-center px-4 py-2" [figures]="figures" />
    } @else {
      <kx-stats-loading />
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HistorySumsComponent {
  private readonly store = inject(Store);

  protected readonly sums = toSignal(
    this.store.select(selectCurrentAccountId).pipe(
      switchMap((_, moves) =>
        this.store.select(selectSums).pipe(
          // the list loads them anew, but hears of the new account at the same moment
          skipWhile((sums) => moves > 0 && !!sums),
          filter(Boolean),
          startWith(undefined),
        ),
      ),
    ),
  );
}
