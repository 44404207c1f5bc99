/*
 * Turns a notified order into the action that tells the client of it, or into null when there is
 * nothing to tell. `noticeOf` settles creations by itself and hands updates to `changeNotice`,
 * which looks at the error first and then at type and status.
 */
import { type OrderStatus, type OrderType, UpdateType } from '@sdk/trading/enums';
import type { Order } from '@sdk/trading/order';
import { TradingResultCode } from '@sdk/trading/trading-error';
import {
  orderCancelledByUser,
  orderPendingCreated,
  orderPendingModified,
  orderRejected,
  orderRejectedByLp,
} from './actions';
import { closesDeal } from './model';

/** What the client is told of a notified order, if anything. Its deal tells that it was opened or closed. */
export function noticeOf(order: Order) {
  switch (order.updateType) {
    case UpdateType.UPD_CREATE:
      if (order.type === 'market' && closesDeal(order)) return null;
      return order.type ? orderPendingCreated({ order, showPrice: order.type !== 'market' }) : null;
    case UpdateType.UPD_UPDATE:
      return changeNotice(order, order.type, order.status);
    default:
      return null;
  }
}

/**
 * The order of the checks matters: the two external codes decide whatever the status is. Any other
 * error counts only with the status 'rejected', so an active limit order with kNone is still told
 * of as modified.
 */
function changeNotice(order: Order, type: OrderType | null, status: OrderStatus | null) {
  const { error } = order;
  if (error.errorCode === TradingResultCode.kExternalError) return orderRejectedByLp({ order });
  if (error.errorCode === TradingResultCode.kExternalLPIsNotReady) return orderRejected({ order, error });
  const hasError = error.errorCode !== null || error.errorMessage !== null;
  if (hasError && status === 'rejected') return orderRejected({ order, error });
  if (type && type !== 'market' && status === 'active') return orderPendingModified({ order });
  return status === 'canceled' ? orderCancelledByUser({ order }) : null;
}
