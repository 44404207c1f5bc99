import { NEVER, defer, firstValueFrom, from, type Observable } from 'rxjs';
import type { Backing } from '@core/codec/backing';
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { decodeFrame } from '@core/network/frame-decoder';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { ExternalAccount, LiquidityProvider } from '@sdk/trading/back-office';
import { Deal } from '@sdk/trading/deal';
import { RelativePrice } from '@sdk/trading/order';
import { TradingService } from '@sdk/trading/trading-service';
import { encodeFrame } from './frames';

/**
 * The largest signed 64-bit integer. A JavaScript number can't hold it exactly, so such ids travel
 * as strings.
 */
const BIG = '9223372036854775807';
let answer: (fields: Backing) => Backing;
const echo = (fields: Backing) => fields;

/** A request arrives as JSON text, its answer leaves as a binary frame. */
const server = {
  commandRequest: (messageId: number, fields: Backing = {}): Observable<Backing> =>
    defer(() => {
      // The detour through JSON text drops undefined fields and leaves plain data, so an answer
      // can't share objects with the request.
      const data = answer(JSON.parse(JSON.stringify(fields)) as Backing);
      const payloads: Backing[] = [];
      // The payloads are read right after this call, which works because the decoder hands over
      // its messages before it returns.
      decodeFrame(encodeFrame({ messageId, requestId: 1, errorCode: 0, data }), (message) =>
        payloads.push(message.responsePayload),
      );
      return from(payloads);
    }),
  onNotification: () => NEVER,
};
const trading = new TradingService(server);
const accounts = new AccountsService(server);

describe('a command and its answer', () => {
  it.each<[string, (fields: Backing) => Backing, () => Promise<unknown>, unknown]>([
    [
      'an order with ids of 64 bits, a price with its digits, a late time and a child',
      echo,
      async () => {
        // The answer is the command's own fields, so a value that comes back has survived both
        // directions. The price must keep its five digits, and the take profit, which was never
        // set, must read as null.
        const order = await firstValueFrom(
          trading.tradingOrder({
            accountId: 5,
            dealId: BIG,
            price: createFromNumber(1.5, 5),
            expirationTime: 1767225600000,
            relativeStopLoss: fill(RelativePrice, { value: createFromNumber(0, 0), type: 1 }),
          }),
        );
        const { dealId, price, expirationTime, relativeStopLoss, relativeTakeProfit } = order;
        return [dealId, price, expirationTime, relativeStopLoss.value, relativeTakeProfit.type];
      },
      [BIG, createFromNumber(1.5, 5), 1767225600000, createFromNumber(0, 0), null],
    ],
    [
      'a required field after an optional one, and none that the command drops',
      echo,
      async () => {
        // The comment is set but comes back as null, since this command doesn't send it. The
        // status is null because nobody set it.
        const asked = fill(Deal, { orderId: '1', instrument: 'Ä€', feedId: 200, accountId: 3, comment: 'x' });
        const deal = await firstValueFrom(trading.tradingDealGetByOrderId(asked));
        return [deal.instrument, deal.feedId, deal.accountId, deal.status, deal.comment];
      },
      ['Ä€', 200, 3, null, null],
    ],
    [
      'a list of lists, each in field 2',
      () => ({
        a1: [
          fill(LiquidityProvider, {
            name: 'A',
            externalAccounts: [fill(ExternalAccount, { jurisdictions: ['B', 'C'] }), new ExternalAccount()],
          }).backingObject!,
        ],
      }),
      async () => {
        // The second account is empty. It must still hold its place in the list, with null for its
        // jurisdictions, rather than vanish.
        const [provider] = await firstValueFrom(trading.tradingListAllLps());
        return provider?.externalAccounts?.map((account) => account.jurisdictions);
      },
      [['B', 'C'], null],
    ],
    [
      'ids of either size in one list',
      () => ({ a1: [fill(Deal, { orderIds: [7, BIG] }).backingObject!] }),
      async () => (await firstValueFrom(trading.tradingDealGetList({ accountId: 1 })))[0]?.orderIds,
      [7, BIG],
    ],
    ['an empty list', () => ({ a1: [] }), () => firstValueFrom(accounts.accountGetAllLocal()), []],
    [
      'a failure when the list is missing',
      () => ({}),
      () => firstValueFrom(accounts.accountGetAllLocal()).catch((error: Error) => error.message),
      'The reply has no list',
    ],
  ])('bring back %s', async (_, answered, call, expected) => {
    answer = answered;
    // The last two cases differ only in the field `a1`: an empty list there gives [], while its
    // absence makes the call fail, and the case compares the error's message.
    expect(await call()).toEqual(expected);
  });
});
