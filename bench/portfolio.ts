/*
 * Fills the client's books up to a fixed number of positions, opens the portfolio on a slowed
 * phone page and records the long tasks while nobody touches it. Outside a smoke run one such task
 * is a failure.
 */
import { submitLogin } from '../e2e/support/session';
import { openBooks } from '../e2e/support/books';
import type { BenchOptions } from './measure';
import { listed, withPhone } from './phone';

const POSITIONS = 200;
/** Instruments, with the least that can be bought of each. */
const holdings = [
  ...'AAPL MSFT NVDA AMZN META AVGO COST NFLX AMD TSLA'.split(' ').map((name) => [`${name}.nq`, 1] as const),
  ...'EURUSD USDJPY GBPUSD'.split(' ').map((symbol) => [symbol, 1000] as const),
  ['BTCUSD', 0.01],
] as const;

/** How long the page is busy while the prices of many open positions stream. */
export const run = ({ smoke }: BenchOptions) =>
  withPhone(async ({ page, broker, slowDown, longTasksDuring }) => {
    const books = await openBooks(broker);
    // Deals that are already there count towards the 200. If there are more, the negative length
    // gives an empty array and nothing is opened.
    const missing = POSITIONS - (await books.deals()).length;
    await Promise.all(
      Array.from({ length: missing }, (_, i) => {
        // Goes round the 14 holdings: 200 missing deals make 14 full rounds and 4 more.
        const [symbol, contracts] = holdings[i % holdings.length]!;
        return books.open(symbol, 'buy', contracts);
      }),
    );

    await page.goto('/portfolio');
    await submitLogin(page);
    await page.locator('kx-live-stats').waitFor();
    await page.waitForTimeout(smoke ? 0 : 3000);
    await slowDown();

    const long = await longTasksDuring(() => page.waitForTimeout(smoke ? 500 : 10_000));
    console.log(`  tasks over 50 ms with ${POSITIONS} positions: ${listed(long)}`);
    if (!smoke && long.length > 0) throw new Error('The portfolio keeps the client waiting');
  });
