/*
 * Pins down which notice a notified order leads to, and how an open deal and the executing orders
 * add up. The cases call the functions directly, without a store. Notices are told apart by the
 * `type` text of their action, so a changed text in `./actions` fails here.
 */
import { fill } from '@core/codec/record';
import { type Direction, UpdateType } from '@sdk/trading/enums';
import { Order } from '@sdk/trading/order';
import { TradingError, TradingResultCode } from '@sdk/trading/trading-error';
import { closableVolume, netVolume } from './model';
import { noticeOf } from './notices';

describe('noticeOf', () => {
  const { UPD_CREATE, UPD_UPDATE, UPD_DELETE } = UpdateType;
  const { kExternalError, kExternalLPIsNotReady, kNotEnoughFunds, kNone } = TradingResultCode;
  // The two external codes are weighed before the status: the limit order with
  // kExternalLPIsNotReady is still active, yet it counts as rejected. kNone on an active stop
  // order leaves the modified notice as it is.
  it.each([
    [UPD_CREATE, 'limit', 'active', null, '[Order] NTF pending created order'],
    [UPD_CREATE, 'market', 'active', null, '[Order] NTF pending created order'],
    [UPD_UPDATE, 'market', 'in execution', null, undefined],
    [UPD_UPDATE, 'market', 'filled', null, undefined],
    [UPD_UPDATE, 'stop', 'active', kNone, '[Order] NTF pending modified order'],
    [UPD_UPDATE, 'limit', 'canceled', null, '[Order] NTF cancelled by user'],
    [UPD_UPDATE, 'market', 'rejected', kNotEnoughFunds, '[Order] Rejected'],
    [UPD_UPDATE, 'market', 'rejected', kExternalError, '[Order] NTF rejected by lp'],
    [UPD_UPDATE, 'limit', 'active', kExternalLPIsNotReady, '[Order] Rejected'],
    [UPD_DELETE, 'limit', 'canceled', null, undefined],
  ] as const)(
    'of update type %i, %s, %s, error %s is %s',
    (updateType, type, status, errorCode, expected) => {
      const error = fill(TradingError, { errorCode });
      // A null notice becomes undefined through `?.`, which the rows without a text expect.
      expect(noticeOf(fill(Order, { updateType, type, status, error }))?.type).toBe(expected);
    },
  );

  it('leaves it to the closed position to tell of the order that closes it', () => {
    const closing = { updateType: UPD_CREATE, status: 'in execution', dealId: '7' } as const;
    expect(noticeOf(fill(Order, { ...closing, type: 'market' }))).toBeNull();
    // A `dealId` of '0' closes nothing, so this market order is told of.
    expect(noticeOf(fill(Order, { ...closing, type: 'market', dealId: '0' }))).not.toBeNull();
    expect(noticeOf(fill(Order, { ...closing, type: 'limit' }))).not.toBeNull();
  });

  it('tells of a rejection that brings only a message', () => {
    const error = fill(TradingError, { errorMessage: 'No liquidity' });
    const order = fill(Order, { updateType: UPD_UPDATE, type: 'market', status: 'rejected', error });
    expect(noticeOf(order)?.type).toBe('[Order] Rejected');
  });
});

describe('what is held and on its way', () => {
  const going = (direction: Direction, volume: number) => ({ direction, volume });
  // After the two inputs come the net volume and what is closable of buy and of sell. Third row:
  // net -3 + 1 - 2 = -4, buy 0 - 1 = -1, sell 3 - 2 = 1. In the last row `contracts` win over
  // `volume`, so 300 units count as 3.
  it.each([
    [going('buy', 3), [going('sell', 1)], 2, 3, -1],
    [going('buy', 3), [going('buy', 1)], 4, 2, 0],
    [going('sell', 3), [going('buy', 1), going('sell', 2)], -4, -1, 1],
    [undefined, [going('buy', 5)], 5, -5, 0],
    [{ ...going('buy', 300), contracts: 3 }, [{ ...going('sell', 100), contracts: 1 }], 2, 3, -1],
  ])('%o with %o gives a net volume of %i', (deal, executing, net, ofBought, ofSold) => {
    const exposure = { deal, executing };
    expect([netVolume(exposure), closableVolume(exposure, 'buy'), closableVolume(exposure, 'sell')]).toEqual([
      net,
      ofBought,
      ofSold,
    ]);
  });
});
