/*
 * Tests copy trading from the client's side: a broker is started on a port, a client logs in over
 * the network, and the services of the SDK ask for lists, cards, deals, subscriptions and offers.
 * What traders do, and how prices and time move, is set directly on the broker. Many checks
 * compare two answers that must agree, such as a list and a card, or a copy and its original, so
 * they hold without fixed figures for a trader's past.
 */
import { firstValueFrom as one } from 'rxjs';
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { failureText } from '@core/errors/command-error';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { ArrangementService } from '@sdk/arrangement/arrangement-service';
import { ArrangementType as Page } from '@sdk/arrangement/arrangement-type';
import { KeyValue, RatingHeader, type CopyTradeSectionChange } from '@sdk/arrangement/copy-trade-sections';
import { ProviderCardPeriod } from '@sdk/arrangement/provider-card';
import { CopyTradeOfferListRequest } from '@sdk/trading/copy-trade';
import { CopyTradeOfferStatus as OfferStatus, CopyTradeStatus as Status } from '@sdk/trading/enums';
import { TradingService } from '@sdk/trading/trading-service';
import { startBroker, type Broker } from '../broker';
import { DAY } from '../market/schedule';
import { TestClient } from '../test-client';
import { MONTH, netOf } from './figures';
import { QUIET } from './roster';

const noon = Date.UTC(2026, 11, 22, 12);
const HARBOUR = 90_001;
let broker: Broker;
// Each test gets a broker of its own, so that deals, offers and subscriptions can't leak from one
// into the next.
beforeEach(async () => {
  broker = await startBroker({ time: noon });
});
afterEach(() => broker.close());

/**
 * Logs in and returns shortcuts that work on the client's first account unless told otherwise:
 * more is spread last, so a test can name another account or pass undefined for it.
 */
async function client(name: string) {
  const network = await TestClient.loggedIn(broker.port, `${name}@orvexa.test`);
  const accounts = await one(new AccountsService(network).accountGetAllUser({}));
  const [trading, pages] = [new TradingService(network), new ArrangementService(network)];
  const first = accounts[0]!.id!;
  return {
    network,
    trading,
    pages,
    first,
    idOf: (account: string) => accounts.find(({ name }) => name === account)!.id!,
    page: async (arrangmentType: Page, more = {}) =>
      (await one(pages.arrangementCopyTradeSections({ arrangmentType, accountId: first, ...more })))
        .sections!,
    card: (traderId: number, more = {}) =>
      one(pages.arrangementCopyTradeProviderCard({ accountId: first, traderId, ...more })),
    follow: (trader: number, more = {}) =>
      one(trading.tradingSetCopyTradeSubscription({ investor: first, trader, ...more })),
  };
}

describe('the lists of traders', () => {
  it('tell the same of a trader as his card and his closed deals, before and after he closes one', async () => {
    const { page, card, trading } = await client('investor');
    // Gathers one trader's figures from the rating, his card and his closed deals, and checks them
    // against each other before it returns the count and the profit.
    const told = async () => {
      const [list] = await page(Page.Rating);
      const item = list!.rating.items!.find(({ accountId }) => accountId === HARBOUR)!;
      const { sections } = (await card(HARBOUR)).providerCard;
      const deals = await one(trading.tradingTradesGet({ accountId: HARBOUR, sortBy: -22 }));
      // Dividing by 100 gives a percentage of 10 000: a net result of 2500 is 25%.
      const profit = netOf(deals) / 100;
      // The deals have to come with the latest closing first. The sort works on the new array from
      // map and leaves the answer alone.
      expect(deals.map(({ closeTime }) => closeTime)).toEqual(
        deals.map(({ closeTime }) => closeTime!).sort((a, b) => b - a),
      );
      expect(item.primaryValue!.value).toBeCloseTo(profit, 1);
      expect(item.profitPercentChart!.at(-1)!.value).toBe(item.primaryValue!.value);
      expect(sections![1]!.infoTable.items![0]!.value).toBe(item.primaryValue!.value.toFixed(2));
      expect((await one(trading.tradingDealGet({ id: deals[0]!.id! }))).accountId).toBe(HARBOUR);
      return [deals.length, item.primaryValue!.value];
    };
    const before = await told();
    broker.openDeal(HARBOUR, 'TSLA.nq', 'buy', 10);
    // An open deal must not move the published figures, and on the next line the client is refused
    // the list that would show it.
    expect(await told()).toEqual(before);
    await expect(one(trading.tradingDealGetList({ accountId: HARBOUR }))).rejects.toThrow();
    // He has bought, so the move to 900 makes the deal a gain, and the profit must rise along with
    // the count.
    broker.movePrice('TSLA.nq', 900);
    broker.closeDeal(HARBOUR, 'TSLA.nq');
    const [count, profit] = await told();
    expect([count, profit! > before[1]!]).toEqual([before[0]! + 1, true]);
  });

  it('hold winners, losers and odd ones, the same whoever is asked for first and whenever', async () => {
    const first = await client('investor');
    const items = (await first.page(Page.Rating))[0]!.rating.items!;
    const curves = items.map(({ profitPercentChart }) => profitPercentChart!.map(({ value }) => value!));
    expect(items).toHaveLength(40);
    expect([items[0]!.primaryValue!.value > 20, items.at(-1)!.primaryValue!.value < -10]).toEqual([
      true,
      true,
    ]);
    expect(curves.filter((curve) => !curve.length)).toHaveLength(1);
    // Math.min of an empty curve is Infinity, so the trader without a curve fails the first
    // condition.
    expect(curves.some((curve) => Math.min(...curve) < -3 && curve.at(-1)! > 0)).toBe(true);
    const pictures = await Promise.all(items.map(async ({ userpicUrl }) => (await fetch(userpicUrl!)).ok));
    expect(pictures.filter((isThere) => !isThere)).toHaveLength(1);

    // The first answer comes after the whole rating was asked for, the second straight after a
    // reset and a minute later. The past of a trader may depend on neither.
    const dealsOf = ({ trading }: typeof first) => one(trading.tradingTradesGet({ accountId: 90_030 }));
    const deals = await dealsOf(first);
    broker.reset();
    broker.advance(60_000);
    expect(await dealsOf(await client('investor'))).toEqual(deals);
  });

  it('honour period, bounds, order and favourites', async () => {
    const { page, card, pages, first } = await client('investor');
    const pair = (key: string, value: number) => fill(KeyValue, { key, value: createFromNumber(value, 2) });
    // In sort the 1 asks for rising order, while in filter the numbers are bounds: a profit of at
    // least 1 and a drawdown of at most 4.
    const header = fill(RatingHeader, {
      period: MONTH.name,
      sort: [pair('profit_percent', 1)],
      filter: [pair('profit_percent', 1), pair('dd_max', 4)],
    });
    const items = (await page(Page.Rating, { header }))[0]!.rating.items!;
    const profits = items.map(({ primaryValue }) => primaryValue!.value);
    expect(profits).toEqual(profits.filter((profit) => profit >= 1).sort((a, b) => a - b));
    // The card is asked for the same period; its first two rows must repeat the profit of the list
    // and keep the drawdown within the bound.
    for (const { accountId, primaryValue } of items) {
      const periods = [fill(ProviderCardPeriod, { section: 'figures', period: MONTH.name })];
      const [section] = (await card(accountId!, { periods })).providerCard.sections!;
      const [profit, drawdown] = section!.infoTable.items!.map(({ value }) => Number(value));
      expect([section!.period, profit, drawdown! <= 4]).toEqual([MONTH.name, primaryValue!.value, true]);
    }

    // Without favourites the page has no section at all, rather than a rating with no items.
    expect(await page(Page.Rating, { favoritesOnly: true })).toEqual([]);
    await one(
      pages.arrangementCopyTradeSetFavorite({ accountId: first, traderId: HARBOUR, isFavorite: true }),
    );
    expect((await page(Page.Rating, { favoritesOnly: true }))[0]!.rating.items).toHaveLength(1);
    expect((await card(HARBOUR)).providerCard.isFavorite).toBe(true);
  });

  it('write what is 0 or empty', async () => {
    const { page, card } = await client('investor');
    const [big] = await page(Page.Top);
    const { providerCard, investorInfo } = await card(90_005);
    // What matters is that 0, false and an empty list arrive as such: toEqual would tell a missing
    // field apart from them.
    expect([big!.type, big!.order, big!.rating.widgetType, big!.rating.secondaryHeader.highlighted]).toEqual([
      0,
      1,
      0,
      false,
    ]);
    expect([providerCard.isFavorite, investorInfo.isDemo, providerCard.sections![0]!.chart.data]).toEqual([
      false,
      false,
      [],
    ]);
    expect(await page(Page.Subscriptions)).toEqual([]);
    // The undefined replaces the default account, so this page is asked for without one.
    expect(await page(Page.ContestRating, { accountId: undefined })).toHaveLength(1);
  });
});

describe('a subscription', () => {
  // Trader 0 stands for the investing account itself, whose number isn't known before the login.
  // The last column is a part of the refusal's text.
  it.each([
    ['Pocket money', HARBOUR, 'at least 500 USD'],
    ['No signals', HARBOUR, 'may not follow'],
    ['Netting', HARBOUR, 'may not follow'],
    ['Demo', HARBOUR, 'may not follow'],
    ['Dollars', 70_001, 'no offer'],
    ['Dollars', 0, 'its own strategy'],
  ])('of %s to %i is refused: %s', async (account, trader, message) => {
    const { follow, idOf } = await client('investor');
    const investor = idOf(account);
    // The catch turns a refusal into its text. A request that got through would give an answer
    // without that text, and the test would fail.
    expect(await follow(trader || investor, { investor }).catch(failureText)).toContain(message);
  });

  it('keeps what a request leaves out, and tells of each list that changes', async () => {
    const { follow, trading, pages, network, first } = await client('investor');
    const changes: CopyTradeSectionChange[] = [];
    // Listening starts before the first follow, or its change would be missed.
    await network.subscribeTo(1448);
    pages.onCopyTradeSectionChange().subscribe((change) => changes.push(change));
    await follow(HARBOUR, { rate: 0, factor: 2, status: Status.Active });
    broker.openDeal(HARBOUR, 'TSLA.nq', 'buy', 10);
    await follow(HARBOUR, { status: Status.Paused });
    const [stored] = await one(
      trading.tradingGetCopyTradeSubscriptions({ investor: first, trader: HARBOUR }),
    );
    // The pause named neither rate nor factor, so both must be as the first request set them.
    expect([stored!.rate, stored!.factor, stored!.status]).toEqual([0, 2, Status.Paused]);
    const told = changes.map(({ section: { order, rating } }) => [
      order,
      rating.nameLocalized,
      rating.items!.map(({ primaryValue }) => Math.sign(primaryValue!.value)),
    ]);
    // In turn: the new subscription, still without copies; its first copy, which starts at a loss;
    // then the pause, which empties the Active list, sent without a name, and fills the Paused
    // one. The list he leaves is told before the list he enters.
    expect(told).toEqual([
      [1, 'Active', [0]],
      [1, 'Active', [-1]],
      [1, null, []],
      [2, 'Paused', [-1]],
    ]);
  });

  it('of the main account has left true copies, and no other account has any', async () => {
    const { trading, first, idOf } = await client('trader');
    const deals = (accountId: number, more = {}) => one(trading.tradingTradesGet({ accountId, ...more }));
    const originals = await deals(QUIET);
    const copies = await deals(first, { signalTraderId: QUIET, status: 'trade' });
    expect(copies.length).toBeGreaterThan(5);
    for (const { instrument, direction, openTime, closePrice, contracts } of copies) {
      // Originals are found by their opening time, so no two of them that matter here may share
      // one.
      const original = originals.find((deal) => deal.openTime === openTime)!;
      expect(original).toMatchObject({ instrument, direction, closePrice });
      expect(contracts! > 0 && contracts! <= original.contracts! / 2).toBe(true);
    }
    expect(await deals(idOf('Practice'), { signalTraderId: QUIET })).toEqual([]);
    // The open copy hangs on this deal: once the trader closes it, no open copy of him may be
    // left.
    broker.closeDeal(QUIET, 'XAUUSD');
    expect(await deals(first, { signalTraderId: QUIET, status: 'open' })).toEqual([]);
  });
});

it('makes a trader of a client with an offer, whose changes wait for the end of its period', async () => {
  const { trading, page, first: accountId } = await client('investor');
  const offer = (more = {}) => one(trading.tradingSetCopyTradeOffer({ accountId, ...more }));
  const states = async () => {
    const request = fill(CopyTradeOfferListRequest, { accounts: [accountId] });
    const { offers } = await one(trading.tradingGetCopyTradeOfferList(request));
    // A numeric enum also maps a number back to its name, which gives texts such as Active 0.
    return offers!.map(({ status, commissionRate }) => `${OfferStatus[status!]} ${commissionRate}`);
  };
  await one(trading.tradingCopyTradeSetAccount({ accountId, strategy: 'Mine', minEquityUsd: 70 }));
  // The second request names the description alone and must leave the strategy's name and least
  // equity from the first.
  await one(trading.tradingCopyTradeSetAccount({ accountId, strategyDesc: 'All my own work' }));
  expect(await one(trading.tradingCopyTradeGetAccount({ accountId }))).toMatchObject({
    strategy: 'Mine',
    minEquityUsd: 70,
  });
  await offer();
  expect(await offer().catch(failureText)).toContain('has an offer already');
  await offer({ status: OfferStatus.Planned, scheme: 1, commissionRate: 10 });
  // Offers are numbered in the order they are made: 40 for the roster, 41 for the client's Active
  // one, 42 for this Planned one and 43 for the next.
  await offer({ id: 42, status: OfferStatus.Canceled });
  await offer({ status: OfferStatus.Planned, scheme: 1, commissionRate: 20 });
  await offer({ id: 43, commissionRate: 30 });
  expect(await states()).toEqual(['Active 0', 'Canceled 10', 'Planned 30']);

  const sections = (await page(Page.MyStrategy))[0]!.providerCard.sections!;
  expect(sections.flatMap(({ poor }) => poor.transition ?? [])).toEqual([7, 10, 11]);
  // The planned terms begin a week after the start, when the running period ends, and show the 30%
  // set last.
  expect(sections[1]!.infoTable.legend.value).toBe(
    'From 29 December 2026: a fee of 30%, charged every 1 week.',
  );
  expect((await page(Page.Rating))[0]!.rating.items!.map(({ strategy }) => strategy)).toContain('Mine');
  // At the end of the week the first offer is Done and the planned one takes its place; the
  // canceled one stays in the list.
  broker.advance(7 * DAY);
  expect(await states()).toEqual(['Done 0', 'Canceled 10', 'Active 30']);
});
