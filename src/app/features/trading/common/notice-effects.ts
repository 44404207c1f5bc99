/*
 * Turns actions about orders, positions, accounts and chart indicators into toasts. Each exported
 * constant is an effect built by one of two helpers: `notice` for words that are known at once,
 * `noticeEffect` for those that may wait for the store or need more than the texts. The action's
 * values go to `NoticeTexts` by position, so their order in a call is part of the contract with
 * the translation files. Refusals take their reason from `NoticeTexts` directly or through
 * `refusalReason`, which can wait for the instrument.
 */
import { inject } from '@angular/core';
import { Actions, ofType } from '@ngrx/effects';
import { type ActionCreator, Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, filter, map, mergeMap, type Observable, of } from 'rxjs';
import { decimalText } from '@core/text/number-text';
import type { Order } from '@sdk/trading/order';
import { shortOrderId } from '@sdk/trading/short-order-id';
import { accountIdAfterMoves } from '@store/accounts/account-once';
import { accountNotSaved, changeAccountShowMessage, keepCurrentAccount } from '@store/accounts/actions';
import { selectShownAccountId } from '@store/accounts/selectors';
import { indicatorsLimitReached } from '@store/charts/actions';
import * as Orders from '@store/orders/actions';
import { closesDeal } from '@store/orders/model';
import { dealClosed, dealOpened, dealShowNotification } from '@store/positions/actions';
import { injectFailureWords } from '@ui/status/failure-words';
import type { ToastData } from '@ui/toast/toast-data';
import { toastEffect } from '@ui/toast/toast-effect';
import { NoticeTexts } from './notice-texts';
import { dealNotice, refusalReason } from './notices';

// What the client is told whichever screen is open: of orders and deals, his accounts and the chart's
// indicators. The values of a text stand in the order in which its places are numbered.

/** Shows what is written for each of these actions. One that still waits for its words holds up no other. */
function noticeEffect<Made extends ActionCreator>(
  creator: Made,
  write: () => (action: ReturnType<Made>) => Observable<ToastData>,
) {
  // `write()` runs once, when the effect is set up, so whatever it injects must be taken in its
  // outer part. The function it returns runs for each action, when `inject` no longer works. With
  // `switchMap` in place of `mergeMap` a second refusal would discard a first one that still
  // waits.
  return toastEffect(() => inject(Actions).pipe(ofType(creator), mergeMap(write())));
}

/**
 * The short form for a toast that can be written straight from the action.
 */
const notice = <Made extends ActionCreator>(
  creator: Made,
  write: (action: ReturnType<Made>, texts: NoticeTexts) => ToastData,
) =>
  noticeEffect(creator, () => {
    // One instance serves the effect for good. It looks a text up at each call, so a change of
    // language shows in the next notice.
    const texts = new NoticeTexts(inject(TranslateService));
    return (action) => of(write(action, texts));
  });

export const orderPendingCreated$ = notice(Orders.orderPendingCreated, ({ order, showPrice }, texts) => {
  const type = texts.orderType(order.type);
  // These take places 0 to 3, and the price, where it is shown, takes place 4.
  const values = [texts.direction(order.direction), type, order.contracts, order.instrument];
  // A filled price of zero counts as none: with `filledPrice` 0 and `price` 99000.50 the notice
  // tells 99000.50.
  const price = order.filledPrice?.value ? order.filledPrice : order.price;
  return {
    severity: 'success',
    summary: texts.write('ntf.order.created.title', type),
    detail: showPrice
      ? texts.write('ntf.order.created.withPrice', ...values, decimalText(price))
      : texts.write('ntf.order.created.noPrice', ...values),
  };
});

export const orderModified$ = notice(Orders.orderPendingModified, ({ order }, texts) => {
  const type = texts.orderType(order.type);
  const values = [texts.direction(order.direction), type, shortOrderId(order.orderId ?? '')];
  return {
    severity: 'success',
    summary: texts.write('ntf.order.modification.success.title', type),
    detail: texts.write('ntf.order.modification.success.body', ...values),
  };
});

/** `by` and `reason` end the keys of the two lines. */
function cancellation(order: Order, texts: NoticeTexts, by: string, reason: string, ...more: unknown[]) {
  // The type fills place 0 of the title but place 1 of the body. The body's own values end at
  // place 4, so the first of `more` is place 5.
  const type = texts.orderType(order.type);
  return {
    summary: texts.write(`ntf.order.cancelled.${by}.title`, type),
    detail: texts.write(
      `ntf.order.cancelled.${by}.${reason}`,
      texts.direction(order.direction),
      type,
      order.contracts,
      order.instrument,
      shortOrderId(order.orderId ?? ''),
      ...more,
    ),
  };
}
export const orderCancelledByUser$ = notice(Orders.orderCancelledByUser, ({ order }, texts) => ({
  severity: 'success',
  ...cancellation(order, texts, 'byUser', 'body'),
}));
/**
 * `message` is itself a translation key, so it is written out first and then fills place 5.
 */
export const orderCancelledByServer$ = notice(Orders.orderCancelledByServer, ({ order, message }, texts) => ({
  severity: 'error',
  ...cancellation(order, texts, 'byServer', 'body', texts.write(message)),
}));
/**
 * Shares the title of a cancellation by the server, but the body is chosen by the error code. A
 * missing comment leaves its place empty, since `write` puts an empty text for null.
 */
export const orderCancelledByLp$ = notice(Orders.orderCancelledByLp, ({ order }, texts) => ({
  severity: 'error',
  ...cancellation(order, texts, 'byServer', String(order.error.errorCode), order.comment),
}));

export const orderRejectedByLp$ = notice(Orders.orderRejectedByLp, ({ order }, texts) => {
  const { type, error, comment } = order;
  // An order that closes a position counts as a request about what is there already, so its reason
  // doesn't suggest another instrument or account.
  const reason = texts.reason(error, { comment, isNewOrder: !closesDeal(order) });
  // For a market order the reason is place 3. The other types put the direction in front, which
  // moves every value up by one and the reason to place 4.
  const values = [type, order.contracts, order.instrument, reason];
  return {
    severity: 'error',
    refusedOrder: order.orderId,
    summary: texts.write('ntf.order.rejected.title', texts.orderType(type)),
    detail:
      type === 'market'
        ? texts.write(`ntf.order.rejected.byLp.${error.errorCode}`, ...values)
        : texts.write(
            `ntf.order.rejected.byServer.${error.errorCode}`,
            texts.direction(order.direction),
            ...values,
          ),
  };
});

export const orderRejected$ = noticeEffect(Orders.orderRejected, () => {
  const store = inject(Store);
  const texts = new NoticeTexts(inject(TranslateService));
  return ({ order, error, errorPayload }) => {
    const { instrument, comment, type } = order;
    const refused = { instrument, comment, type, isNewOrder: !closesDeal(order) };
    // A payload already holds the values for the reason's text, so nothing has to be awaited.
    // Without one a wrong price waits until the instrument's tick size is known; any other error
    // is told at once.
    const reason$ = errorPayload
      ? of(texts.reason(error, refused, errorPayload))
      : refusalReason(store, texts, refused, error);
    return reason$.pipe(
      map((reason) => ({
        severity: 'error',
        refusedOrder: order.orderId,
        summary: texts.write('ntf.order.response.rejected.title'),
        detail: texts.write(
          'ntf.order.response.rejected.body',
          texts.direction(order.direction),
          order.contracts,
          order.instrument,
          decimalText(order.price),
          reason,
        ),
      })),
    );
  };
});

/**
 * Tells the volume, where the notice of a change tells the contracts. The price stands in both
 * lines: place 1 of the title and place 3 of the body.
 */
export const dealOpened$ = notice(dealOpened, ({ deal }, texts) => {
  const price = decimalText(deal.openPrice);
  return {
    severity: 'success',
    summary: texts.write('ntf.deal.opened.title', texts.orderType(deal.openingOrderType), price),
    detail: texts.write(
      'ntf.deal.opened.body',
      texts.direction(deal.direction),
      deal.volume,
      deal.instrument,
      price,
      shortOrderId(deal.id ?? ''),
    ),
  };
});

/**
 * The body starts with the position's id, unlike the one for an opened position, where the id
 * comes last. The two lists of values can't be swapped.
 */
export const dealClosed$ = notice(dealClosed, ({ deal }, texts) => {
  const price = decimalText(deal.closePrice);
  return {
    severity: 'success',
    summary: texts.write('ntf.deal.closed.success.title', texts.orderType(deal.closingOrderType), price),
    detail: texts.write(
      'ntf.deal.closed.success.body',
      shortOrderId(deal.id ?? ''),
      texts.direction(deal.direction),
      deal.volume,
      deal.instrument,
      price,
    ),
  };
});

/**
 * Success and failure arrive as the same action, and the presence of `error` tells them apart.
 * `isNewOrder` is false because the position exists already.
 */
export const dealEdited$ = noticeEffect(dealShowNotification, () => {
  const store = inject(Store);
  const texts = new NoticeTexts(inject(TranslateService));
  return ({ deal, error }) =>
    error
      ? refusalReason(store, texts, { instrument: deal.instrument, isNewOrder: false }, error).pipe(
          map((reason) => dealNotice(texts, 'ntf.deal.edit.error', deal, reason)),
        )
      : of(dealNotice(texts, 'ntf.deal.edit.success', deal));
});

/** Told once he is there; of an account that can't be had `accountKept$` tells. */
export const accountChanged$ = noticeEffect(changeAccountShowMessage, () => {
  const store = inject(Store);
  const texts = new NoticeTexts(inject(TranslateService));
  const shownId = store.selectSignal(selectShownAccountId);
  return () => {
    // Read before the wait, so the filter compares the account he asked for with the one he ends
    // up on. If he asked for 2 and stays on 1, the ids differ and nothing is shown.
    const wantedId = shownId();
    return accountIdAfterMoves(store).pipe(
      filter((currentId) => currentId === wantedId),
      map(() => ({ severity: 'warn', summary: '', detail: texts.write('accounts.message.switch') })),
    );
  };
});
export const accountKept$ = noticeEffect(keepCurrentAccount, () => {
  const texts = new NoticeTexts(inject(TranslateService));
  // Without a current account there is none to name as kept, so no toast is made. `EMPTY` ends
  // only this action's stream, and the effect goes on listening.
  return ({ accountId, currentId }) =>
    currentId
      ? of({
          severity: 'warn',
          summary: '',
          detail: texts.write('accounts.message.kept', accountId, currentId),
        })
      : EMPTY;
});
export const accountNotSaved$ = noticeEffect(accountNotSaved, () => {
  const texts = new NoticeTexts(inject(TranslateService));
  // Taken here and not in the returned function, because it has to be called while injection is
  // possible.
  const wordsOf = injectFailureWords();
  return ({ error }) =>
    of({ severity: 'error', summary: texts.write('accounts.not-saved'), detail: wordsOf(error) });
});
export const indicatorsLimit$ = notice(indicatorsLimitReached, (_, texts) => ({
  severity: 'warn',
  summary: '',
  detail: texts.write('chart.settings.indicators.limit'),
}));
