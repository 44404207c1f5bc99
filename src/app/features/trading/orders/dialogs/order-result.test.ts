/*
 * Checks how an answered order is turned into the texts of the confirmation. The cases share one
 * draft, and vary the order's status, prices and size.
 */
import { create } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { Order } from '@sdk/trading/order';
import { createOrderForm } from '../form/order-form';
import { orderResult } from './order-result';

describe('the result of an order', () => {
  const form = createOrderForm();
  // The cost has a no-break space between its groups, so the total is right only if typed numbers
  // are parsed with it: 1200.5 + 1000.25 = 2200.75.
  form.patchValue({ amount: { val: '1200.5', ccy: 'EUR' }, cost: '1\u00a0000.25' });
  const draft = form.getRawValue();

  // A sale at 100.00 filled at 101.00 gains 1 on 1234.5 contracts. In the third row 0.01 * 0.1
  // rounds to 0.00, so the amount is left out while the better price is still told.
  it.each([
    ['buy', '1.2005', '1.2000', 10_000, '5.0000', true],
    ['sell', '100.00', '101.00', 1234.5, '1\u00a0234.50', true],
    ['buy', '100.01', '100.00', 0.1, undefined, true],
    ['buy', '100.00', '100.00', 5, undefined, false],
    ['sell', '100.00', '99.00', 5, undefined, false],
  ] as const)('%s at %s, filled at %s', (direction, price, filled, contracts, saved, isBetter) => {
    const order = fill(Order, {
      status: 'filled',
      direction,
      contracts,
      price: create(price),
      filledPrice: create(filled),
    });
    const result = orderResult(order, draft, false);
    expect(result?.bodyPrice).toBe('2\u00a0200.75 EUR');
    expect([result?.bodyPrimaryText?.values['amount'], !!result?.bodySecondaryText]).toEqual([
      saved,
      isBetter,
    ]);
  });

  it('counts what was saved on each barrel of a contract', () => {
    // The volume goes before the contracts: 0.05 * 200 is 10.00, where 2 contracts would give
    // 0.10.
    const order = fill(Order, {
      status: 'filled',
      direction: 'buy',
      contracts: 2,
      volume: 200,
      price: create('70.05'),
      filledPrice: create('70.00'),
    });
    expect(orderResult(order, draft, false)?.bodyPrimaryText?.values['amount']).toBe('10.00');
  });

  it('is told also of an order that was cancelled, and is none where no order came back', () => {
    expect(
      [fill(Order, { status: 'canceled' }), fill(Order, {})].map(
        (order) => orderResult(order, draft, false)?.status,
      ),
    ).toEqual(['orders.status.canceled', undefined]);
  });
});
