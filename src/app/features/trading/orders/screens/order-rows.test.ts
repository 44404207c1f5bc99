/*
 * Checks the rows of a filled order that also carries times for rejection and cancellation, so
 * those have to be left out by status.
 */
import { Decimal } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { Order } from '@sdk/trading/order';
import { orderRows } from './order-rows';

it('lists of an order only what applies, and its expiration by the clock that it was picked on', () => {
  const order = fill(Order, {
    orderId: '42',
    dealId: '0',
    status: 'filled',
    creationTime: 1,
    filledTime: 2,
    rejectTime: 3,
    cancellationTime: 4,
    expirationTime: 5,
    takeProfit: new Decimal(0, 2),
    stopLoss: new Decimal(9.5, 2),
  });
  // The stub prints the zone it is handed, or "device" without one. Times 3 and 4 belong to other
  // statuses, and a take profit of 0 counts as unset.
  const rows = orderRows(order, { write: (time, _, mode) => `${time} ${mode ?? 'device'}` });
  expect(rows.map(({ value }) => value)).toEqual(['042', '1 GMT', '2 GMT', '5 device', '9.50']);
});
