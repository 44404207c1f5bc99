/*
 * Opens the order page for one symbol, switches on both levels and then leaves the page alone
 * while it counts long tasks and requests. Outside a smoke run a single one of either fails the
 * bench.
 */
import { hearRequests } from '../e2e/support/requests';
import { submitLogin } from '../e2e/support/session';
import type { BenchOptions } from './measure';
import { listed, withPhone } from './phone';

/** How long the page is busy while prices stream into an order with both levels, and what it asks the server meanwhile. */
export const run = ({ smoke }: BenchOptions) =>
  withPhone(async ({ page, slowDown, longTasksDuring }) => {
    let requests = 0;
    hearRequests(page, () => void requests++);
    await page.goto('/login');
    await submitLogin(page);
    await page.waitForURL(/home/);
    await page.goto('/orders/order?symbol=BTCUSD');
    await page.getByRole('button', { name: 'Costs' }).waitFor();
    for (const name of ['Take profit', 'Stop loss']) await page.getByRole('switch', { name }).click();
    await slowDown();
    await page.waitForTimeout(2000);

    // The listener has been counting since before the login, so the count starts afresh here;
    // otherwise loading the page would be held against the streaming prices.
    requests = 0;
    const long = await longTasksDuring(() => page.waitForTimeout(smoke ? 500 : 10_000));
    console.log(`  tasks over 50 ms while prices stream: ${listed(long)}`);
    console.log(`  requests meanwhile: ${requests}`);
    if (!smoke && (long.length > 0 || requests > 0)) throw new Error('Prices keep the order ticket busy');
  });
