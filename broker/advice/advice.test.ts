/*
 * Drives the advice commands through a client logged in to a broker that is started anew for each
 * test, and checks the arithmetic of the portfolio figures on its own. Answers or a choice of
 * portfolio go out by one command, and what the broker kept is read back by another. The last test
 * needs no broker, since it hands its holdings straight to the calculation.
 */
import { firstValueFrom as one } from 'rxjs';
import { ZERO } from '@core/codec/instance-ids';
import { fill } from '@core/codec/record';
import { failureText } from '@core/errors/command-error';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { VexoAdvisingAnswer } from '@sdk/accounts/advice';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { startBroker, type Broker } from '../broker';
import { TestClient } from '../test-client';
import { figuresOf } from './figures';
import { idOf } from './portfolios';

describe('advice', () => {
  let broker: Broker;
  beforeEach(async () => {
    broker = await startBroker({ time: Date.UTC(2026, 11, 22, 12) });
  });
  afterEach(() => broker.close());

  async function client(name: string) {
    const network = await TestClient.loggedIn(broker.port, `${name}@orvexa.test`);
    const accounts = new AccountsService(network);
    const ids = (await one(accounts.accountGetAllUser({}))).map(({ id }) => id!);
    // A function and not a value, so that the watchlists can be asked for again after each change.
    return { accounts, ids, lists: () => one(new InstrumentService(network).instrumentGetUserWatchlists()) };
  }

  it('proposes by the answers, and keeps only sound ones', async () => {
    const { accounts, ids } = await client('trader');
    const accountId = ids[0]!;
    // The second handler of `then` turns a refusal into its text, so proposals and refusals are
    // both compared as plain strings.
    const propose = (...pairs: [number, number][]) => {
      const answers = pairs.map(([questionId, optionId]) =>
        fill(VexoAdvisingAnswer, { questionId, optionId }),
      );
      return one(accounts.accountVexoadvisingPortfolios({ accountId, answers })).then(
        (portfolios) => portfolios.map(({ name }) => name).join(),
        failureText,
      );
    };
    const stored = async () =>
      (await one(accounts.accountVexoadvisingGetAnswers({ accountId }))).answers?.map(
        ({ optionId }) => optionId,
      );

    expect(await stored()).toEqual([]);
    expect(await propose([1, 11], [2, 21])).toBe('cautious,dividend,balanced');
    // Options 44 and 14 are each the last of four, which makes the boldness 1: bold is 0.1 away,
    // growth 0.3 and balanced 0.5.
    expect(await propose([4, 44], [1, 14])).toBe('bold,growth,balanced');
    expect(await propose([9, 11])).toBe('There is no question 9');
    expect(await propose([1, 21])).toBe('Question 1 has no option 21');
    // The two refused calls have left the earlier answers alone. These come back by question, 1
    // before 4, though they were sent the other way round.
    expect(await stored()).toEqual([14, 44]);
  });

  it('starts a plan only where it may, and leaves its watchlist when it ends', async () => {
    const { accounts, ids, lists } = await client('trader');
    const [main, practice] = ids as [number, number];
    const start = (accountId: number, name: string) =>
      one(accounts.accountVexoadvisingSelect({ accountId, portfolioId: idOf(name), watchlistName: 'Mine' }));
    const plan = async () => (await one(accounts.accountGet({ id: main }))).vexoadvisingPortfolioId;

    // The investor's account id goes out over the trader's connection here.
    await expect(start((await client('investor')).ids[0]!, 'bold')).rejects.toThrow();
    await expect(start(practice, 'bold')).rejects.toThrow();
    await expect(start(main, 'unknown')).rejects.toThrow();
    // A start has to fail before it makes a watchlist, so there is still just the one from before.
    expect(await lists()).toHaveLength(1);

    const { watchlistId } = await start(main, 'bold');
    expect((await plan())?.isEquals(idOf('bold'))).toBe(true);
    await one(accounts.accountUpdate({ id: main, vexoadvisingPortfolioId: ZERO }));
    expect((await plan())?.isZero()).toBe(true);
    const [made] = await lists();
    expect([made!.name, made!.id!.isEquals(watchlistId!), made!.instruments!.length]).toEqual([
      'Mine',
      true,
      4,
    ]);
  });
});

it('works out the figures of half a stake that gains and loses a fifth by turns', () => {
  // With half in cash, 0.2 up or down on the holding is 0.1 up or down on the whole.
  const returns = Array.from({ length: 12 }, (_, month) => (month % 2 ? -0.2 : 0.2));
  const figures = figuresOf([{ weight: 0.5, returns }]);
  // by hand: 0.99⁶ − 1; 0.99⁶ / 1.1 − 1; 0.1 · √12; six times 0.05 / 1.1 + 0.05 / 0.9
  expect([
    figures.annualizedReturn,
    figures.maxDrawdown,
    figures.annualizedVolatility,
    figures.annualTurnover,
    figures.sharpeRatio,
    figures.sortinoRatio,
    figures.bestMonthReturn,
    figures.worstMonthReturn,
    figures.percentOfProfitableMonths,
  ]).toEqual([-5.85, -14.41, 34.64, 60.61, -0.17, -0.24, 10, -10, 50]);
});
