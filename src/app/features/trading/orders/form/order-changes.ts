import type { Decimal } from '@core/codec/decimals';
import type { Order } from '@sdk/trading/order';
import { contractsOf } from '@store/orders/model';
import { formatToDigits } from '../../common/typed-numbers';
import { TpSlLockKind } from '../order-enums';
import type { ExpirationTimes } from './expiration';
import { fieldText, typedNumber } from './model';
import type { OrderDraft, OrderPatch } from './order-form';

/** A waiting order in the form's fields; `digits` are those of its quote. */
export function fieldsOf(order: Order, digits: number): OrderPatch {
  const level = (price: Decimal | null) =>
    price && price.value > 0
      ? { checkbox: true, price: formatToDigits(price.value, digits), lastVisited: TpSlLockKind.VALUE }
      : {};
  return {
    direction: order.direction ?? 'buy',
    type: order.type ?? 'market',
    volume: { val: fieldText(contractsOf(order)) },
    price: { val: order.price && formatToDigits(order.price) },
    takeProfit: level(order.takeProfit),
    stopLoss: level(order.stopLoss),
  };
}

/** All that a change would send, as one text to compare: "1.50" and "1.5" are the same. */
export const getFormChanges = (
  { volume, price, takeProfit, stopLoss, expiration }: OrderDraft,
  times: ExpirationTimes,
) =>
  [
    ...[volume.val, price.val, takeProfit.price, stopLoss.price].map(typedNumber),
    times[expiration.value],
  ].join();
