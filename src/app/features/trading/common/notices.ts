import type { Store } from '@ngrx/store';
import { map, type Observable, of } from 'rxjs';
import { selectOnce } from '@core/state/select-once';
import { decimalText } from '@core/text/number-text';
import type { Deal } from '@sdk/trading/deal';
import { Order } from '@sdk/trading/order';
import { shortOrderId } from '@sdk/trading/short-order-id';
import { selectInstrument } from '@store/instruments/selectors';
import type { Outcome } from '@ui/actions/send-once';
import { Refused } from '@ui/status/failure-words';
import type { ToastData } from '@ui/toast/toast-data';
import { isWrongPrice, type NoticeTexts, type RefusedRequest, type TradingFailure } from './notice-texts';

/** A deal, or the request to change or close it. */
export type NoticedDeal = Pick<Deal, 'id' | 'direction' | 'contracts' | 'instrument'>;

/** Says what became of the deal: `key` leads to the title and the body. */
export function dealNotice(
  texts: NoticeTexts,
  key: 'ntf.deal.edit.success' | 'ntf.deal.edit.error' | 'ntf.deal.closed.error',
  { id, direction, contracts, instrument }: NoticedDeal,
  reason?: string,
): ToastData {
  const values = [
    texts.direction(direction),
    decimalText(contracts),
    instrument,
    shortOrderId(id ?? ''),
    reason,
  ];
  return {
    severity: key.endsWith('error') ? 'error' : 'success',
    summary: texts.write(`${key}.title`),
    detail: texts.write(`${key}.body`, ...values),
  };
}

/** A wrong price is told with the steps that prices go in, once the instrument is there. */
export function refusalReason(
  store: Store,
  texts: NoticeTexts,
  refused: RefusedRequest & Pick<Deal, 'instrument'>,
  error: TradingFailure,
): Observable<string> {
  if (!isWrongPrice(error)) return of(texts.reason(error, refused));
  return store.pipe(
    selectOnce(selectInstrument({ symbol: refused.instrument })),
    map(({ tickSize }) => texts.reason(error, refused, { tickSize: decimalText(tickSize) })),
  );
}

/** The order that came back with its refusal. */
export const refusedOrder = (outcome: Outcome<unknown>): Order | undefined => {
  const cause = outcome.state === 'refused' && outcome.failure instanceof Refused && outcome.failure.cause;
  return cause instanceof Order ? cause : undefined;
};
