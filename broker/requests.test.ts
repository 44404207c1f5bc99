/*
 * Starts a broker for each test and talks to it through the services of the SDK, so that requests,
 * answers and notifications are checked together. The broker's clock begins at a fixed noon and is
 * moved on with `advance`, which lets a test name exact times and one-time codes. Logins come
 * first, then what a logged-in client sees of quotes, history, watchlists and accounts, and last
 * the guests and the answers that come late. Tests that wait for notifications call `subscribeTo`
 * beforehand.
 */
import { firstValueFrom as one } from 'rxjs';
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { CommandError } from '@core/errors/command-error';
import { ResultCode } from '@core/errors/result-code';
import { Account } from '@sdk/accounts/account';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { changedBidAsk, readBidAskChanges } from '@sdk/aggregator/bid-ask';
import { QuoteSubscriptionItem } from '@sdk/aggregator/quotes';
import { ArrangementService } from '@sdk/arrangement/arrangement-service';
import { ChartService } from '@sdk/charts/chart-service';
import { decodeOhlcBlock } from '@sdk/charts/history-block';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { InstrumentSearchFilter } from '@sdk/instruments/search';
import {
  Watchlist,
  WatchlistFilter,
  WatchlistSubscribeRequest,
  WatchlistVisibility,
} from '@sdk/instruments/watchlist';
import type { Deal } from '@sdk/trading/deal';
import { TradingService } from '@sdk/trading/trading-service';
import { AuthResult, CaptchaToken } from '@sdk/users/login';
import { UsersService } from '@sdk/users/users-service';
import { WalletService } from '@sdk/wallet/wallet-service';
import { startBroker, type Broker } from './broker';
import { TestClient } from './test-client';
import { BIRTHDAY, PASSWORD, PHONE, SMS_CODE, TOTP_SECRET } from './users/people';
import { totp } from './users/totp';

/**
 * Months count from 0, so this is 22 December 2026, 12:00 UTC.
 */
const noon = Date.UTC(2026, 11, 22, 12);
let broker: Broker;
let network: TestClient;
let users: UsersService;
// A new broker each time keeps failed logins, watchlists and new accounts of one test out of the
// next. Commands may only follow once the connection is ready.
beforeEach(async () => {
  broker = await startBroker({ time: noon });
  network = new TestClient(broker.port);
  users = new UsersService(network);
  await network.ready;
});
afterEach(async () => {
  network.close();
  await broker.close();
});

/**
 * Used in `catch`, so that a refusal can be compared by its code. Any other error comes through
 * unchanged and shows up in the failed comparison.
 */
const refusal = (error: unknown) => (error instanceof CommandError ? error.ErrorCode : error);

describe('a login', () => {
  // `more` is spread last, so it can replace the password as well as add fields.
  const withPassword = (name: string, more = {}) =>
    one(users.userAuthorize({ login: `${name}@orvexa.test`, password: PASSWORD, ...more }));

  // Each row holds the name, the factor asked for, a wrong proof and the right one. The one-time
  // code is computed for noon, the time at which the broker starts; the device row proves itself
  // with the last four digits of the phone number and the birthday.
  it.each([
    ['sms', AuthResult.WaitForCode, { code: '9999' }, { code: SMS_CODE }],
    [
      'device',
      AuthResult.WaitForEquipment,
      { phone: '0000', birthday: BIRTHDAY },
      { phone: PHONE.slice(-4), birthday: BIRTHDAY },
    ],
    ['code', AuthResult.WaitForTotpCode, { totp: '000000' }, { totp: totp(TOTP_SECRET, noon) }],
  ])('of %s@orvexa.test needs its second factor', async (name, factor, wrong, right) => {
    await one(users.userAuthorize({}));
    const { authResult, deviceId, token } = await withPassword(name);
    // The password alone gives no token, only the `deviceId` that ties the next requests to this
    // login.
    expect([authResult, token]).toEqual([factor, null]);
    const failed = await one(users.userLkCheckEquipment({ deviceId: deviceId!, ...wrong }));
    // A wrong proof is no error of the command: the same factor is asked for again with one field
    // marked, and the same `deviceId` stays good for the right proof.
    expect([failed.authResult, failed.fieldErrors?.length]).toEqual([factor, 1]);
    const passed = await one(users.userLkCheckEquipment({ deviceId: deviceId!, ...right }));
    expect([passed.authResult, passed.jurisdiction]).toEqual([AuthResult.Authorized, 'BZ']);
    expect((await one(users.userAuthorize({ token: passed.token }))).isGuest).toBe(false);
  });

  it('waits for a jurisdiction', async () => {
    const { authResult, jurisdictions } = await withPassword('region');
    expect([authResult, jurisdictions]).toEqual([AuthResult.WaitForJurisdiction, ['bz', 'sc']]);
    // The choice is sent by repeating the whole login with the jurisdiction added.
    expect((await withPassword('region', { jurisdiction: 'bz' })).token).not.toBeNull();
  });

  it('counts wrong passwords, asks for a captcha and blocks', async () => {
    const attempt = (captchaToken?: CaptchaToken) =>
      withPassword('trader', { password: 'wrong', ...(captchaToken && { captchaToken }) }).catch(
        (error: CommandError) => [error.ErrorCode, error.ErrorPayload.attemptsRemaining],
      );
    const solved = fill(CaptchaToken, { type: 0, value: 'solved' });
    // Five wrong passwords are allowed in all. Two go without a captcha and leave 4 and 3; the
    // next is stopped before it counts, and with the captcha solved the rest leave 2, 1 and 0.
    expect(await attempt()).toEqual([ResultCode.ERR_SECURITY, 4]);
    expect(await attempt()).toEqual([ResultCode.ERR_SECURITY, 3]);
    expect(await attempt()).toEqual([ResultCode.ERR_CAPTCHA_NEEDED, null]);
    for (const left of [2, 1, 0]) expect(await attempt(solved)).toEqual([ResultCode.ERR_SECURITY, left]);
    // The password is right this time and no captcha is sent, yet the refusal is that of security:
    // the block goes before both.
    await expect(withPassword('trader')).rejects.toMatchObject({ ErrorCode: ResultCode.ERR_SECURITY });
  });

  it('is over when the client wants to be forgotten, until the next password', async () => {
    const { token } = await withPassword('trader');
    await one(users.userAuthorize({ token }));
    await one(users.userLkForgetMe());
    expect(await one(users.userAuthorize({ token })).catch(refusal)).toBe(ResultCode.ERR_SECURITY);
    // The new token is ignored on purpose. The old one, refused a moment ago, has to work again
    // after a login with the password.
    await withPassword('trader');
    expect((await one(users.userAuthorize({ token }))).login).toBe('trvx-10021');
  });
});

describe('a client who has logged in', () => {
  // Runs after the outer `beforeEach`, on the connection made there. The password only yields the
  // token; the second call logs the connection in with it.
  beforeEach(async () => {
    const { token } = await one(users.userAuthorize({ login: 'trader@orvexa.test', password: PASSWORD }));
    await one(users.userAuthorize({ token }));
  });

  it('follows a quote by its steps, and its chart ends at the same price', async () => {
    await network.subscribeTo(13, 9);
    const quotes = new AggregatorService(network);
    const item = fill(QuoteSubscriptionItem, { instrumentName: 'EURUSD', dataSourceId: 1, filtered: true });
    const [snapshot] = (await one(quotes.subscribeQuotes([item]))).quoteValues!;
    // The snapshot is the base to which each notified change is applied in turn, so one lost or
    // misread step would leave a wrong price at the end.
    let quote: ReturnType<typeof changedBidAsk> = { ...snapshot!, tickCount: 1 } as never;
    quotes.onQuoteBidAsk().subscribe(({ values }) => {
      for (const change of readBidAskChanges(values)) quote = changedBidAsk(quote as never, change);
    });
    // 200 steps of 700 ms make 140 seconds of the market's time.
    for (let i = 0; i < 200; i++) broker.advance(700);

    // A second subscription brings a fresh snapshot, against which the quote built from the steps
    // is measured.
    const [now] = (await one(quotes.subscribeQuotes([item]))).quoteValues!;
    expect(quote).toMatchObject({ bid: now!.bid, ask: now!.ask, bidAskTime: now!.bidAskTime });
    const search = fill(InstrumentSearchFilter, { symbols: ['EURUSD'] });
    const { instruments } = await one(new InstrumentService(network).instrumentSearch(search));
    const request = { instrument: 'EURUSD', timeframe: 1, count: 5, id: 0, dataSourceId: 1 };
    const block = decodeOhlcBlock(
      await one(new ChartService(network).chartHistory(request)),
      instruments![0]!,
      false,
    );
    // The quote holds the bid as a whole number of 1/100000 and the chart a fraction: a close of
    // 1.08512 becomes 108512. Rounding takes away the error of the multiplication.
    expect(Math.round(block.close.at(-1)! * 1e5)).toBe(now!.bid);
  });

  it('gets the closing price with the last moment of trading, also when the market is closed', async () => {
    await network.subscribeTo(9);
    const quotes = new AggregatorService(network);
    const item = fill(QuoteSubscriptionItem, { instrumentName: 'SAP.de', dataSourceId: 2, filtered: true });
    // In seconds, like the times in the quotes, while `advance` takes milliseconds.
    const close = Date.UTC(2026, 11, 22, 15, 30) / 1000;
    const times: number[] = [];
    const snapshot = async () => {
      const { quoteValues } = await one(quotes.subscribeQuotes([item]));
      times.push(quoteValues![0]!.bidAskTime!, quoteValues![0]!.priceTime!);
    };
    quotes.onPriceChanged().subscribe(({ time }) => times.push(time!));
    // 3.5 hours less 2 seconds after noon is 15:29:58, just before the close. The next 10 seconds
    // lead to 15:30:08, just after it.
    broker.advance(3.5 * 3_600_000 - 2000);
    await snapshot();
    broker.advance(10_000);
    await snapshot();
    // The latest time seen, in snapshots and notifications alike, must be 15:29:59: trading went
    // on to its last second and nothing is stamped later.
    expect(Math.max(...times)).toBe(close - 1);
  });

  it('pages its history, whose totals sum what they select', async () => {
    const trading = new TradingService(network);
    const [account] = await one(new AccountsService(network).accountGetAllUser(new Account()));
    const accountId = account!.id!;
    const since = noon - 60 * 86_400_000;
    const period = { accountId, status: 'trade', fromCloseTime: since } as const;
    const trades: Deal[] = [];
    for (;;) {
      const page = await one(
        trading.tradingTradesGet({ ...period, take: 10, skip: trades.length, sortBy: -34 }),
      );
      // Only an empty page ends the loop. With 23 trades the pages hold 10, 10, 3 and 0.
      if (!page.length) break;
      trades.push(...page);
    }
    const profits = trades.map((trade) => trade.netProfit!.value);
    // Sorts a copy, as `sort` works in place and would otherwise compare the list with itself.
    expect(profits).toEqual([...profits].sort((a, b) => b - a));
    // The same period without paging, so the sums must cover what all the pages held together.
    const sums = await one(trading.tradingTradesGetSum(period));
    const total = profits.reduce((sum, profit) => sum + profit, 0);
    expect(sums.positiveSum!.value + sums.negativeSum!.value).toBeCloseTo(total, 2);

    const wallet = new WalletService(network);
    const { walletId } = account!;
    const lines = await one(wallet.walletHistory({ walletId, kinds: [0, 5], take: 100, sortBy: -14 }));
    const { positiveSum, negativeSum } = await one(wallet.walletHistoryGetSum({ walletId, kind: 0 }));
    const plain = lines.filter(({ kind }) => kind === 0).reduce((sum, { value }) => sum + value!, 0);
    // Makes sure that lines of the other kind exist, or the sum of kind 0 would prove nothing
    // about the selection by kind.
    expect(lines.some(({ kind }) => kind === 5)).toBe(true);
    expect(positiveSum! + negativeSum!).toBeCloseTo(plain, 2);
    // its clock is that of the deals, the period asked for is not
    const time = lines[0]!.time! - 3 * 3600;
    // Both ends are the same second, so the line is found only if the period includes its bounds.
    expect(await one(wallet.walletHistory({ walletId, timeFrom: time, timeTo: time }))).toHaveLength(1);
  });

  it('keeps watchlists of its own and hears of a change in the one it watches', async () => {
    await network.subscribeTo(120);
    const service = new InstrumentService(network);
    const created = await one(service.instrumentUserWatchlistCreate({ name: 'Mine' }));
    expect((await one(service.instrumentGetUserWatchlists())).map(({ name }) => name)).toContain('Mine');
    // The change below is heard for the watched list, so this has to be answered before the update
    // is sent.
    await one(
      service.instrumentWatchlistsSubscribe(fill(WatchlistSubscribeRequest, { watchlists: [created.id] })),
    );
    // `one` subscribes at once. Asked for only after the update, the notification could have
    // passed by then.
    const changed = one(service.onInstrumentWatchlistChanged());
    await one(service.instrumentUserWatchlistUpdate(fill(Watchlist, { id: created.id, name: 'Ours' })));
    expect((await changed).name).toBe('Ours');
    const system = await one(
      service.instrumentGetWatchlists(fill(WatchlistFilter, { visibilities: [2, 0] })),
    );
    expect(system.some(({ name, duration }) => name === 'US Top Gainers' && duration === 1)).toBe(true);
  });

  it.each([
    ['with leverage', 70_001, WatchlistVisibility.Margin],
    ['that pays in full', 70_004, WatchlistVisibility.Cash],
  ])(
    'finds each list of the home screen among the watchlists of an account %s',
    async (_, accountId, seenBy) => {
      const service = new InstrumentService(network);
      const home = new ArrangementService(network);
      // A favourite that is dropped again must leave no trace: its id would be missing from the
      // lists gathered below, and the count of sections would not be 4.
      const { id } = await one(service.instrumentUserWatchlistCreate({ name: 'Mine' }));
      await one(home.arrangementUserWatchlistSetFavourite({ id: id! }));
      await one(service.instrumentUserWatchlistDrop({ id: id! }));
      const visibilities = [WatchlistVisibility.All, seenBy];
      const lists = [
        ...(await one(service.instrumentGetUserWatchlists())),
        ...(await one(service.instrumentGetWatchlists({ visibilities }))),
      ].map((list) => list.id!.toHexString());
      const { sections } = await one(home.arrangementHomeSections({ accountId }));
      // Sections without a watchlist yield an empty array, which `flatMap` drops.
      const shown = sections!.flatMap((section) => section.list.watchlistId?.toHexString() ?? []);
      expect(shown).toHaveLength(4);
      // The account may see more lists than the home screen shows, but none may be shown that it
      // cannot find.
      expect(lists).toEqual(expect.arrayContaining(shown));
    },
  );

  it('sees nothing of the accounts of others', async () => {
    const others = new TradingService(network).tradingOrderGetList({ accountId: 70_007 });
    // The account of another client is answered as if it did not exist.
    expect(await one(others).catch(refusal)).toBe(ResultCode.ERR_NOT_FOUND);
  });
});

it('tells the guests apart and shows them no accounts, not even those of who was there before', async () => {
  const accounts = () => one(new AccountsService(network).accountGetAllUser(new Account()));
  await one(users.userAuthorize({ token: broker.tokenOf('trader@orvexa.test') }));
  expect(await accounts()).toHaveLength(6);
  // The same connection turns from a client into a guest, so the accounts must go with the login
  // and not stay with the connection.
  const guest = await one(users.userAuthorize({}));
  expect([guest.isGuest, guest.authResult, guest.pwaProtocolVersion]).toEqual([true, 0, 1]);
  expect(await accounts()).toEqual([]);
});

it('does at once what it answers late, and leaves out the figures of a new account as long as told', async () => {
  await one(users.userAuthorize({ token: broker.tokenOf('trader@orvexa.test') }));
  const trading = new TradingService(network);
  const accounts = new AccountsService(network);
  await network.subscribeTo(AccountsService.commands.onAccountUpdated.id);
  const heard: string[] = [];
  // Both promises note their arrival in `heard`, which thereby records the order of notification
  // and answer.
  const news = one(accounts.onAccountUpdated()).then(() => heard.push('news'));
  const seen = async () => (await one(trading.tradingGetAccountsStats([]))).length;

  broker.delayFigures(1000);
  // Set before the command is sent. Its answer is held back, while its effect and the notification
  // are not.
  broker.answerLate(100, UsersService.commands.userLkCreateDemoAccount.id);
  const answer = one(users.userLkCreateDemoAccount({})).then(() => heard.push('answer'));
  await news;
  // The new account has been announced, but its figures are still missing: six entries, and no
  // answer so far.
  expect([await seen(), heard]).toEqual([6, ['news']]);
  await answer;
  broker.advance(1000);
  const figures = await one(trading.tradingGetAccountsStats([]));
  // Once the delay of 1000 has passed on the broker's clock, the seventh entry is there, the new
  // account at the end with a profit of zero.
  expect([figures.length, figures.at(-1)!.profit]).toEqual([7, createFromNumber(0, 0)]);
});
