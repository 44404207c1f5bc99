/*
 * Describes the closing and the editing of a position as deeds that a sender runs later, and
 * supplies the conversion rate for profits. Both requests take one path, which turns an answer
 * with an error code into a thrown refusal, so a sender meets it as a failure and not as a reply.
 * The notices are then made from the outcome. The toast service is shared state here: a finished
 * closing lifts the silence that the deal form sets.
 */
import { inject, Injectable } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { defer, finalize, map, type Observable, of, switchMap } from 'rxjs';
import { injectCommands } from '@sdk/inject-commands';
import type { Deal } from '@sdk/trading/deal';
import type { Direction } from '@sdk/trading/enums';
import type { Order } from '@sdk/trading/order';
import { TradingService } from '@sdk/trading/trading-service';
import { subscribeConversion, unsubscribeConversion } from '@store/conversion/actions';
import { needsConversion } from '@store/conversion/model';
import { selectConversionRate } from '@store/conversion/selectors';
import type { Deed, Outcome } from '@ui/actions/send-once';
import { Refused } from '@ui/status/failure-words';
import { ToastService } from '@ui/toast/toast.service';
import { buildCloseDealRequest } from '../common/close-deal-request';
import { NoticeTexts } from '../common/notice-texts';
import { dealNotice, refusalReason, refusedOrder } from '../common/notices';

/**
 * The part that replies to both requests have in common, and all that is needed to tell a refusal
 * from a success.
 */
type Answer = Pick<Deal, 'error' | 'comment'>;
type Currency = string | null;

/** What closes and changes positions, ready to be sent. `toast` also tells a client who has waited for the outcome. */
@Injectable({ providedIn: 'root' })
export class DealStateService {
  private readonly store = inject(Store);
  private readonly texts = new NoticeTexts(inject(TranslateService));
  private readonly toasts = inject(ToastService);
  private readonly tradingService = injectCommands(TradingService);

  readonly subsribeForCcyConversion = (profitCurrency: Currency, accountCurrency: Currency): void =>
    this.store.dispatch(subscribeConversion({ profitCurrency, accountCurrency }));

  readonly unsubsribeFromCcyConversion = (profitCurrency: Currency, accountCurrency: Currency): void =>
    this.store.dispatch(unsubscribeConversion({ profitCurrency, accountCurrency }));

  readonly pairConversionRate = (profitCurrency: Currency, accountCurrency: Currency) =>
    this.store.select(selectConversionRate({ profitCurrency, accountCurrency }));

  /** What a profit is worth in the account's currency, as long as somebody listens. */
  readonly followConversion = (pair: readonly [Currency, Currency], direction: Direction | null) =>
    defer(() => {
      // Runs once for each listener, and the finalizer gives each subscription its counterpart.
      // Taking it outside `defer` would dispatch it even if nobody listened.
      this.subsribeForCcyConversion(...pair);
      // A buy reads the bid; any other direction, null included, reads the ask. The value is
      // undefined while the store has no rate.
      const rate$ = this.pairConversionRate(...pair).pipe(
        map((rate) => (direction === 'buy' ? rate?.bid : rate?.ask)),
      );
      const [profitCurrency, accountCurrency] = pair;
      // Where no conversion is needed the stream gives 1 and completes, so the finalizer
      // unsubscribes the pair at once.
      return needsConversion({ profitCurrency, accountCurrency }) ? rate$ : of(1);
    }).pipe(finalize(() => this.unsubsribeFromCcyConversion(...pair)));

  readonly closeDeal = (deal: Deal) =>
    ({
      name: 'positions.dialog.close',
      request: this.ask(deal, () => this.tradingService.tradingOrder(buildCloseDealRequest(deal))),
      isWhole: ({ orderId }) => !!orderId,
      // the toast of the closed position may come before the form that silences it is gone
      onDone: () => (this.toasts.SilentToast = false),
      // A finished closing gets no notice from here, only one that failed or stayed unanswered.
      toast: (outcome) =>
        outcome.state === 'done' ? undefined : this.failureNotice('ntf.deal.closed.error', deal, outcome),
    }) satisfies Deed<Order>;

  /** The position gets exactly the levels that the request has. */
  readonly updateDeal = (request: Deal) =>
    ({
      name: 'positions.dialog.update',
      request: this.ask(request, () => this.tradingService.tradingDealEdit(request)),
      isWhole: ({ id }) => !!id,
      toast: (outcome) =>
        outcome.state === 'done'
          ? dealNotice(this.texts, 'ntf.deal.edit.success', request)
          : this.failureNotice('ntf.deal.edit.error', request, outcome),
    }) satisfies Deed<Deal>;

  /**
   * Calls `send` on subscription, so each new subscription sends a new request. A reply whose
   * error code is 0 or absent passes through as it is; any other waits for the words of its reason
   * and then fails the stream.
   */
  private ask<Reply extends Answer>({ instrument }: Deal, send: () => Observable<Reply>): Observable<Reply> {
    return defer(send).pipe(
      switchMap((answer) => {
        const { comment, error } = answer;
        if (!error.errorCode) return of(answer);
        return refusalReason(this.store, this.texts, { instrument, comment, isNewOrder: false }, error).pipe(
          map((reason) => {
            // Throwing inside `map` becomes an error of the stream. The answer goes along with the
            // reason, so its details aren't lost to whoever handles the failure.
            throw new Refused(reason, answer);
          }),
        );
      }),
    );
  }

  private failureNotice(
    key: 'ntf.deal.closed.error' | 'ntf.deal.edit.error',
    deal: Deal,
    outcome: Exclude<Outcome<Answer>, { state: 'done' }>,
  ) {
    const notice = {
      ...dealNotice(this.texts, key, deal, outcome.text),
      refusedOrder: refusedOrder(outcome)?.orderId,
    };
    // Without an answer the change may or may not have taken effect, so the summary that calls it
    // failed is replaced. The rest of the notice stays.
    return outcome.state === 'unknown'
      ? { ...notice, summary: this.texts.write('positions.unanswered') }
      : notice;
  }
}
