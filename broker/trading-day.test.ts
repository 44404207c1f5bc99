/*
 * Runs the SDK's services against a started broker over a real socket, from the login to the
 * balance after a closed deal. Each test gets its own broker, started at a fixed time, and its own
 * client. The tests move time and prices by `advance` and `movePrice`, so they first start to
 * listen, then move the broker and then await what was told.
 */
import { filter, firstValueFrom, take, toArray, type Observable } from 'rxjs';
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { QuoteSubscriptionItem } from '@sdk/aggregator/quotes';
import { ChartService } from '@sdk/charts/chart-service';
import { TradingService } from '@sdk/trading/trading-service';
import { TradingResultCode } from '@sdk/trading/trading-error';
import { UsersService } from '@sdk/users/users-service';
import { startBroker, type Broker } from './broker';
import { TestClient } from './test-client';
import { PASSWORD } from './users/people';

const noon = Date.UTC(2026, 11, 22, 12);
const one = firstValueFrom;
const price = (value: number) => createFromNumber(value, 2);

describe('a client without the app', () => {
  let broker: Broker;
  let network: TestClient;
  beforeEach(async () => {
    broker = await startBroker({ time: noon });
    network = new TestClient(broker.port);
    await network.ready;
  });
  afterEach(async () => {
    network.close();
    await broker.close();
  });

  // Logs in by password, then by the token of that answer, and takes the first account. The
  // subscription comes before any order, because the link's `notify` drops the ids that were not
  // asked for over its socket.
  async function trader() {
    const users = new UsersService(network);
    const login = await one(users.userAuthorize({ login: 'trader@orvexa.test', password: PASSWORD }));
    const session = await one(users.userAuthorize({ token: login.token }));
    expect([session.login, session.isGuest, session.jurisdiction]).toEqual(['trvx-10021', false, 'BZ']);
    await network.subscribeTo(2050, 2051, 2052, 13);
    const [account] = await one(new AccountsService(network).accountGetAllUser({}));
    return { trading: new TradingService(network), accountId: account!.id! };
  }
  // Subscribes at the call, not when awaited, and resolves once `count` values have come.
  const next = <T>(stream: Observable<T>, count: number) => one(stream.pipe(take(count), toArray()));

  it('opens a deal, sets and clears a stop loss, closes it and finds the profit in the balance', async () => {
    const { trading, accountId } = await trader();
    const [before] = await one(trading.tradingGetAccountsStats([accountId]));
    const request = { accountId, instrument: 'TSLA.nq', feedId: 1, type: 'market', contracts: 10 } as const;

    // Listens before the order is sent, since a notification that comes earlier than its listener
    // is lost.
    const news = Promise.all([next(trading.onOrder(), 2), next(trading.onDeal(), 1)]);
    const placed = await one(trading.tradingOrder({ ...request, direction: 'buy' }));
    expect([placed.status, placed.error.errorCode]).toEqual(['active', null]);
    const figures = one(trading.onAccountStats());
    // The order was answered as active; these 300 ms bring its execution and its fill.
    broker.advance(300);
    const [orders, [deal]] = await news;
    expect(orders.map((order) => order.status)).toEqual(['in execution', 'filled']);
    expect(orders[1]!.orderId).toBe(placed.orderId);
    expect((await figures).margin).toBeGreaterThan(before!.margin!);

    // A purchase loses when the price falls, so 50 below the opening price is a valid stop loss.
    const stopLoss = price(deal!.openPrice!.value - 50);
    const edited = await one(trading.tradingDealEdit({ id: deal!.id!, accountId, stopLoss }));
    expect(edited.stopLoss).toEqual(stopLoss);
    // An edit replaces the levels: leaving the stop loss out clears it.
    expect((await one(trading.tradingDealEdit({ id: deal!.id!, accountId }))).stopLoss).toBeNull();

    const closing = one(trading.onDeal());
    await one(trading.tradingOrder({ ...request, direction: 'sell', dealId: deal!.id }));
    broker.advance(600);
    expect((await closing).status).toBe('closed');
    const [trade] = await one(
      trading.tradingTradesGet({ accountId, status: 'trade', sortBy: -17, take: 1, skip: 0 }),
    );
    expect(trade!.id).toBe(deal!.id);
    const [after] = await one(trading.tradingGetAccountsStats([accountId]));
    // Two digits allow a difference below half a cent.
    expect(after!.balance!.value).toBeCloseTo(before!.balance!.value + trade!.netProfit!.value, 2);
  });

  it('fills a limit order when the price comes, and hears the code of a refusal', async () => {
    const { trading, accountId } = await trader();
    const quotes = new AggregatorService(network);
    const item = fill(QuoteSubscriptionItem, { instrumentName: 'TSLA.nq', dataSourceId: 2, filtered: true });
    const [quote] = (await one(quotes.subscribeQuotes([item]))).quoteValues!;
    // Quotes come in hundredths: a bid of 25000 is 250, and the limit of 230 lies below the
    // market, so the order waits.
    const limit = quote!.bid! / 100 - 20;
    const request = { accountId, instrument: 'TSLA.nq', feedId: 1, direction: 'buy', contracts: 1 } as const;
    await one(trading.tradingOrder({ ...request, type: 'limit', price: price(limit) }));

    const filled = one(trading.onOrder());
    const changes = one(quotes.onQuoteBidAsk());
    // One below the limit, so the waiting purchase is reached. The value pushed with the quote is
    // compared in hundredths again.
    broker.movePrice('TSLA.nq', limit - 1);
    expect((await filled).status).toBe('filled');
    expect((await changes).values![3]).toBeLessThan(limit * 100);

    // A refused order is still an answered command: the code lies in the order's `error`, and the
    // stream does not throw.
    const refused = await one(trading.tradingOrder({ ...request, type: 'market', contracts: 9999 }));
    expect([refused.status, refused.error.errorCode]).toEqual([
      'rejected',
      TradingResultCode.kNotEnoughFunds,
    ]);
  });

  it('hears of an instrument whose next day begins, and then gets other closing prices', async () => {
    // Quotes and charts are asked for here without a password or a token.
    await one(new UsersService(network).userAuthorize({}));
    await network.subscribeTo(750);
    const quotes = new AggregatorService(network);
    const item = fill(QuoteSubscriptionItem, { instrumentName: 'TSLA.nq', dataSourceId: 2, filtered: true });
    const lastClose = async () => {
      const { quoteValues } = await one(quotes.subscribeQuotes([item]));
      return quoteValues![0]!.lastSessionClosingPrice;
    };
    const before = await lastClose();
    const days = new ChartService(network).onPreviousSessionInfoUpdated();
    const told = one(days.pipe(filter((day) => day.instrumentSymbol === 'TSLA.nq')));
    // Thirteen hours after noon it is 01:00 UTC of the next day.
    broker.advance(13 * 3_600_000);
    const { previousSessionPrice } = await told;
    expect(previousSessionPrice).not.toBe(before);
    expect(await lastClose()).toBe(previousSessionPrice);
  });
});
