/*
 * Checks the command services from both ends over one fake network: what a call puts on the line,
 * and what a payload becomes on its way back. `sentBy` subscribes to a call and gives the single
 * request it made as text, while `answerOf` sets the payload, waits for the first value and puts
 * the usual payload back. Both work on the same `network`, so its log has to be emptied before it
 * is counted. The last test is mostly for the compiler.
 */
import { Subject, defer, firstValueFrom, of, type Observable } from 'rxjs';
import type { Backing } from '@core/codec/backing';
import * as Decimals from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import type { CommandNetwork } from '@core/network/command-network';
import { Account } from './accounts/account';
import { AccountsService } from './accounts/accounts-service';
import { command, commandService } from './command-service';
import { CopyTradeOfferListRequest, PageInfo } from './trading/copy-trade';
import { Deal } from './trading/deal';
import { CopyTradeSubscriptionStatus } from './trading/enums';
import { Order } from './trading/order';
import { TradingService } from './trading/trading-service';
import { CurrencyRate } from './wallet/currency';
import { WalletService } from './wallet/wallet-service';

/** Answers every request with the same payload and keeps what was sent. */
class FakeNetwork implements CommandNetwork {
  readonly sent: { id: number; fields: Backing | undefined }[] = [];
  readonly notifications = new Subject<Backing>();
  /**
   * The empty list lets `sentBy` subscribe to a command of any reply kind: a list reader throws
   * when `a1` is absent.
   */
  reply: Backing = { a1: [] };

  commandRequest(id: number, fields?: Backing): Observable<Backing> {
    // Deferred, so that a request is logged when someone subscribes and not when the method is
    // called; the count of subscriptions below rests on this.
    return defer(() => {
      this.sent.push({ id, fields });
      return of(this.reply);
    });
  }
  onNotification(): Observable<Backing> {
    return this.notifications;
  }
}

const network = new FakeNetwork();
const trading = new TradingService(network);
const accounts = new AccountsService(network);
const wallet = new WalletService(network);

/** What the call sends, as "key=value" in the order of travel. */
function sentBy(call: Observable<unknown>) {
  // Emptied in place, as the array is shared by all tests and cannot be replaced.
  network.sent.length = 0;
  call.subscribe();
  expect(network.sent).toHaveLength(1);
  const { id, fields } = network.sent[0]!;
  // JSON keeps the quotes, so a number sent as the text "5" differs from a plain 5. A request
  // without fields and one with an empty object both give just the id.
  return [id, ...Object.entries(fields ?? {}).map(([key, value]) => `${key}=${JSON.stringify(value)}`)];
}

function answerOf<Value>(call: Observable<Value>, reply: Backing): Promise<Value> {
  network.reply = reply;
  // Runs after a failure too, so a payload that was meant to be refused does not leak into the
  // next call.
  return firstValueFrom(call).finally(() => (network.reply = { a1: [] }));
}

describe('command service', () => {
  // The calls are wrapped in functions so that they run inside their test. Expected fields follow
  // the list in the command's line: `orderId` (u2) goes before `accountId` (u4) although the
  // argument has them the other way round. Only null and undefined are dropped, so 0 and false
  // travel as "0". Texts travel as two bytes a character, low byte first: "open" is 111,0,112,0
  // and so on.
  it.each<[string, () => Observable<unknown>, unknown[]]>([
    [
      'fields in their order, not the order of the argument',
      () => trading.tradingOrderGet({ accountId: 5, orderId: '9223372036854775807' }),
      [2001, 'u2="9223372036854775807"', 'u4="5"'],
    ],
    [
      '0 and false, but nothing for null',
      () => accounts.accountUpdate({ id: 0, name: null, status: undefined, hidden: false }),
      [3009, 'u1="0"', 'u38="0"'],
    ],
    [
      'an optional field that stands between required ones',
      () =>
        trading.tradingDealGetByOrderId({
          orderId: '1',
          instrument: '',
          feedId: 2,
          accountId: 3,
          status: 'open',
        }),
      [2033, 'u2="1"', 's3=[]', 'u41="2"', 's6=[111,0,112,0,101,0,110,0]', 'u4="3"'],
    ],
    [
      'only the fields that belong to the command',
      () => trading.tradingDealGet(fill(Deal, { id: '7', accountId: 1, tags: ['a'] })),
      [2003, 'u1="7"'],
    ],
    [
      'no key for a child that a record lacks, though the command requires it',
      () => trading.tradingGetCopyTradeOfferList(fill(CopyTradeOfferListRequest, { accounts: [1, 2] })),
      [2044, 'm2=[1,2]'],
    ],
    [
      'a child record and its fields',
      () => trading.tradingGetCopyTradeOfferList({ pageInfo: fill(PageInfo, { take: 10 }) }),
      [2044, 'o5={"u1":"10"}'],
    ],
    [
      'a code whose value is 0',
      () =>
        trading.tradingSetCopyTradeSubscription({
          investor: 1,
          trader: 2,
          status: CopyTradeSubscriptionStatus.Paused,
        }),
      [2039, 'u1="1"', 'u2="2"', 'u6="0"'],
    ],
    ['no fields without an argument', () => trading.tradingSaveAccountsStats(), [2024]],
    ['no fields of an empty argument', () => wallet.walletHistory({}), [159]],
    ['a list of ids', () => trading.tradingGetAccountsStats([3, '4']), [2007, 'm1=[3,"4"]']],
    ['an empty list of ids', () => trading.tradingGetAccountsStats([]), [2007, 'm1=[]']],
    [
      'a list of records',
      () => wallet.currencySubscribeRates([fill(CurrencyRate, { name1: 'A', name2: 'B' })]),
      [142, 'a1=[{"s1":[65,0],"s2":[66,0]}]'],
    ],
    ['an empty list of records', () => wallet.currencySubscribeRates([]), [142, 'a1=[]']],
  ])('sends %s', (_, call, expected) => {
    expect(sentBy(call())).toEqual(expected);
  });

  // Both checks run while the request is being built, so the call itself throws and there is no
  // observable to carry the error.
  it('refuses a missing argument or required field when it is called', () => {
    network.sent.length = 0;
    // Typed as never, null fits every parameter without a compiler complaint.
    const nothing = null as never;
    // A null argument is refused under the method's own name. A required field that is null is
    // refused under the command's name, made from the method's: `tradingOrder` becomes
    // CMD_TRADING_ORDER.
    const refused: [() => unknown, string][] = [
      [() => trading.tradingOrder(nothing), 'tradingOrder: parameter cannot be empty'],
      [() => trading.tradingGetAccountsStats(nothing), 'tradingGetAccountsStats: parameter cannot be empty'],
      [() => wallet.currencyRates(nothing), 'currencyRates: parameter cannot be empty'],
      [() => trading.tradingOrder(new Order()), 'Command CMD_TRADING_ORDER parameter cannot be undefined'],
      [
        // a text set on a record to "" reads as nothing
        () => accounts.accountGetDefaultRule(fill(Account, { id: 0, instrument: '' })),
        'Command CMD_ACCOUNT_GET_DEFAULT_RULE parameter cannot be undefined',
      ],
      [
        // @ts-expect-error the page is required
        () => trading.tradingGetCopyTradeOfferList({ accounts: [1] }),
        'Command CMD_TRADING_GET_COPY_TRADE_OFFER_LIST parameter cannot be undefined',
      ],
    ];
    // Given an Error, the matcher wants the whole message; a plain string would also pass on a
    // part of it.
    for (const [call, message] of refused) expect(call).toThrow(new Error(message));
    expect(network.sent).toEqual([]);
  });

  // The fields are built once, by the call, and the same fields then go out with each
  // subscription.
  it('sends on each subscription, and not before', () => {
    network.sent.length = 0;
    const call = trading.tradingOrderGetList({ accountId: 1 });
    expect(network.sent).toEqual([]);
    call.subscribe();
    call.subscribe();
    expect(network.sent).toHaveLength(2);
  });

  it('reads a reply as a record, a list, ids, or leaves it as it came', async () => {
    // Bytes 49,0 are the text "1", which the record's getter turns into a decimal.
    const order = await answerOf(trading.tradingOrderGet({ accountId: 1, orderId: '1' }), { s8: [49, 0] });
    expect(order.price).toEqual(Decimals.createFromNumber(1, 0));
    // An empty element still becomes a record, with null for its id, so the list keeps its length.
    const deals = await answerOf(trading.tradingDealGetList({ accountId: 1 }), { a1: [{ u1: '5' }, {}] });
    expect(deals.map((deal) => deal.id)).toEqual(['5', null]);
    const zero = new Array<number>(12).fill(0);
    const ids = await answerOf(accounts.accountGetAllSystem(), { a1: [{ s1: zero }] });
    expect(ids.map((id) => id.isZero())).toEqual([true]);
    const payload = { u9: '1' };
    // The very same object, not a copy: without a reader the payload is passed through.
    expect(await answerOf(wallet.currencyGetmode(), payload)).toBe(payload);
  });

  // The reader throws inside `map`, which makes it an error of the stream and so a rejected
  // promise.
  it('fails on a reply without its list, or with an id that is none', async () => {
    await expect(answerOf(trading.tradingDealGetList({ accountId: 1 }), {})).rejects.toThrow();
    await expect(answerOf(accounts.accountGetAllSystem(), { a1: [{}] })).rejects.toThrow('Id in null');
  });

  // The fake ignores the notification's id, so both streams hear every payload, in the order of
  // subscription. From u1 "7" the record gives the id as text and the single field gives a number;
  // an empty payload gives null for both.
  it('hears notifications as records and single fields', () => {
    const heard: unknown[] = [];
    trading.onDealCopied().subscribe((deal) => heard.push(deal.id));
    trading.onMarginCall().subscribe((value) => heard.push(value));
    network.notifications.next({ u1: '7' });
    network.notifications.next({});
    expect(heard).toEqual(['7', 7, null, null]);
  });

  // The compiler does the checking: each expected error that stops being one breaks the type
  // check. The calls still run, but nobody subscribes, so nothing is sent.
  it('takes only fields of the request', () => {
    commandService({
      // @ts-expect-error an order has no field of this name
      get: command(1, Order, ['prise']),
    });
    // @ts-expect-error an account's number is a number
    trading.tradingOrderGetList({ accountId: '1' });
    // @ts-expect-error no side has this name
    trading.tradingOrder({ accountId: 1, direction: 'long' });
    expect.assertions(0);
  });
});
