/*
 * Turns an order into labelled rows for its read-only view. Each entry is either a text or an
 * empty value such as false, 0 or undefined, and rowsWithValue keeps just those with something to
 * show, in the order written here. A new row therefore needs a falsy value wherever it doesn't
 * apply.
 */
import type { DateWriter } from '@core/text/date-writer';
import { decimalText } from '@core/text/number-text';
import type { OrderStatus } from '@sdk/trading/enums';
import type { Order } from '@sdk/trading/order';
import { shortOrderId } from '@sdk/trading/short-order-id';
import { closesDeal } from '@store/orders/model';
import { type DetailRow, rowsWithValue } from '../detail-rows';

/** What the view of an order lists under its status. */
export function orderRows(order: Order, dates: Pick<DateWriter, 'write'>): DetailRow[] {
  const serverTime = (time: number | null) => dates.write(time, 'longDate', 'GMT');
  // Gives false unless the order is in that status, even if the time is set: a filled order with a
  // rejectTime of 3 gets no rejection row.
  const endedAt = (status: OrderStatus, time: number | null) => order.status === status && serverTime(time);
  return rowsWithValue({
    'positions.dialog.id': shortOrderId(order.orderId ?? ''),
    'positions.dialog.dealId': closesDeal(order) && shortOrderId(order.dealId ?? ''),
    'positions.dialog.createdTime': serverTime(order.creationTime),
    'positions.dialog.filledTime': endedAt('filled', order.filledTime),
    'positions.dialog.rejectTime': endedAt('rejected', order.rejectTime),
    'positions.dialog.cancelledTime': endedAt('canceled', order.cancellationTime),
    // the one time that is the client's own, not of the server's clock
    'orders.dialog.expiration': dates.write(order.expirationTime, 'longDate'),
    'orders.type.take_profit': order.takeProfit?.value && decimalText(order.takeProfit),
    'orders.type.stop_loss': order.stopLoss?.value && decimalText(order.stopLoss),
    'positions.dialog.comment': order.comment,
  });
}
