import { inject, Injectable } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { catchError, defer, EMPTY, map, type Observable, of, switchMap } from 'rxjs';
import { failureText, isAnswerLost } from '@core/errors/command-error';
import { LOGGER } from '@core/tokens';
import { injectCommands } from '@sdk/inject-commands';
import type { Deal } from '@sdk/trading/deal';
import { TradingService } from '@sdk/trading/trading-service';
import { subscribeConversion, unsubscribeConversion } from '@store/conversion/actions';
import { selectConversionRate } from '@store/conversion/selectors';
import type { ToastData } from '@ui/toast/toast-data';
import { buildCloseDealRequest } from '../common/close-deal-request';
import type { TradingFailure } from '../common/notice-texts';
import { dealCloseErrorNotice, dealEditErrorNotice } from '../common/notices';

export interface DealActionResult {
  readonly deal: Deal;
  /** Why it wasn't done. */
  readonly error?: ToastData;
}

type Currency = string | null;

/** Closes and changes positions. A request is sent once; one whose answer is lost ends without a result. */
@Injectable({ providedIn: 'root' })
export class DealStateService {
  private readonly logger = inject(LOGGER);
  private readonly store = inject(Store);
  private readonly translations = inject(TranslateService);
  private readonly tradingService = injectCommands(TradingService);

  readonly subsribeForCcyConversion = (profitCurrency: Currency, accountCurrency: Currency): void =>
    this.store.dispatch(subscribeConversion({ profitCurrency, accountCurrency }));

  readonly unsubsribeFromCcyConversion = (profitCurrency: Currency, accountCurrency: Currency): void =>
    this.store.dispatch(unsubscribeConversion({ profitCurrency, accountCurrency }));

  readonly pairConversionRate = (profitCurrency: Currency, accountCurrency: Currency) =>
    this.store.select(selectConversionRate({ profitCurrency, accountCurrency }));

  readonly closeDeal = (deal: Deal) =>
    this.act(deal, () => this.tradingService.tradingOrder(buildCloseDealRequest(deal)), dealCloseErrorNotice);

  /** The position gets exactly the levels that the request has. */
  readonly updateDeal = (request: Deal) =>
    this.act(request, () => this.tradingService.tradingDealEdit(request), dealEditErrorNotice);

  private act(
    deal: Deal,
    send: () => Observable<Pick<Deal, 'error' | 'comment'>>,
    notice: typeof dealCloseErrorNotice,
  ): Observable<DealActionResult> {
    const refusal = (error: TradingFailure, comment?: string | null) =>
      notice(this.store, this.translations, deal, error, comment).pipe(map((error) => ({ deal, error })));
    return defer(send).pipe(
      switchMap(({ error, comment }) => (error.errorCode ? refusal(error, comment) : of({ deal }))),
      catchError((failure: TradingFailure) => {
        this.logger.error(failureText(failure));
        return isAnswerLost(failure) ? EMPTY : refusal(failure);
      }),
    );
  }
}
