import type { TranslateService } from '@ngx-translate/core';
import type { Store } from '@ngrx/store';
import { map, type Observable, of } from 'rxjs';
import { selectOnce } from '@core/state/select-once';
import { decimalText } from '@core/text/number-text';
import type { Deal } from '@sdk/trading/deal';
import { shortOrderId } from '@sdk/trading/short-order-id';
import { selectInstrument } from '@store/instruments/selectors';
import type { ToastData } from '@ui/toast/toast-data';
import { isWrongPrice, NoticeTexts, type Refused, type TradingFailure } from './notice-texts';

/** A deal, or the request to change or close it. */
export type NoticedDeal = Pick<Deal, 'id' | 'direction' | 'contracts' | 'instrument'>;

const valuesOf = ({ id, direction, contracts, instrument }: NoticedDeal, texts: NoticeTexts) => [
  texts.direction(direction),
  decimalText(contracts),
  instrument,
  shortOrderId(id ?? ''),
];

export function dealEditSuccessNotice(
  translations: TranslateService,
  deal: NoticedDeal,
): Observable<ToastData> {
  const texts = new NoticeTexts(translations);
  return of({
    summary: texts.write('ntf.deal.edit.success.title'),
    detail: texts.write('ntf.deal.edit.success.body', ...valuesOf(deal, texts)),
    severity: 'success',
  });
}

/** Says under `key` that something wasn't done to the deal, and why. `comment` came with the refusal. */
const errorNotice =
  (key: string) =>
  (
    store: Store,
    translations: TranslateService,
    deal: NoticedDeal,
    error: TradingFailure,
    comment?: string | null,
  ): Observable<ToastData> => {
    const texts = new NoticeTexts(translations);
    const refused = { instrument: deal.instrument, comment: comment ?? null, isNewOrder: false };
    return refusalReason(store, texts, refused, error).pipe(
      map((text) => ({
        summary: texts.write(`${key}.title`),
        detail: texts.write(`${key}.body`, ...valuesOf(deal, texts), text),
        severity: 'error',
      })),
    );
  };

export const dealEditErrorNotice = errorNotice('ntf.deal.edit.error');
export const dealCloseErrorNotice = errorNotice('ntf.deal.closed.error');

/** A wrong price is told with the steps that prices go in, once the instrument is there. */
export function refusalReason(
  store: Store,
  texts: NoticeTexts,
  refused: Refused & Pick<Deal, 'instrument'>,
  error: TradingFailure,
): Observable<string> {
  if (!isWrongPrice(error)) return of(texts.reason(error, refused));
  return store.pipe(
    selectOnce(selectInstrument({ symbol: refused.instrument })),
    map(({ tickSize }) => texts.reason(error, refused, { tickSize: decimalText(tickSize) })),
  );
}
