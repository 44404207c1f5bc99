/*
 * Leads somebody without a login through the app in one go: a look round as a guest, registration,
 * a demo account, a watchlist, one position bought and closed, and the logout. Each step begins on
 * the screen where the last one ended, so none can be run or moved alone. Prices aren't known
 * beforehand; the opening price and the final balance are taken from the broker's books and
 * compared with the screens.
 */
import { decimalText } from '@core/text/number-text';
import { currentCard, header } from '../accounts/screens';
import { noDialog } from '../market/market-client';
import { expect, test } from '../support/fixtures';
import { stored } from '../support/storage';
import { expectWritten, forgetWritten, keepWritten } from '../support/written';
import { ticketOn } from '../trading/order-ticket';
import { openBooks } from '../support/books';
import { figure, valueOf } from '../trading/portfolio-client';
import { buy, closePosition, openedAccount, tap } from './client';

const EMAIL = 'nora@orvexa.test';
const DEMO_MONEY = 10_000;

test.use({ isFirstVisit: true });

test('a newcomer gets from the first visit to a closed position, and leaves', async ({ page, broker }) => {
  const ticket = ticketOn(page);
  await keepWritten(page);

  await test.step('looks around as a guest, until an order needs a login', async () => {
    await page.goto('/');
    await tap(page, 'Allow');
    await page.getByText('View all').first().tap();
    await page.locator('kx-watchlist-item').first().tap();
    await expectWritten(page, /, D1$/);
    await tap(page, 'New order');
  });

  await test.step('registers', async () => {
    await page.locator('kx-login').getByText('Open an account').tap();
    const form = page.locator('kx-register');
    const entries = { 'E-mail': EMAIL, 'First name': 'Nora', 'Last name': 'Lind', Phone: '1701234567' };
    for (const [label, text] of Object.entries(entries))
      await form.getByLabel(label, { exact: true }).fill(text);
    await form.getByRole('switch').first().tap();
    await tap(form, 'Open an account');
    await expect(header(page)).toContainText('Nora Lind');
  });

  const account = await test.step('opens a demo account', async () => {
    await tap(page, 'More', 'Manage accounts', 'Open a demo account');
    // The button that opened this dialog has the same name, so the search is kept to the dialog.
    await tap(page.locator('kx-account-demo-modal'), 'Open a demo account');
    const number = await openedAccount(page);
    await tap(page, 'More');
    // The amount is DEMO_MONEY as the card shows it, and must follow the number of the new
    // account.
    await expect(currentCard(page)).toContainText(new RegExp(`#${number}.*10\\s000\\.00`));
    return number;
  });
  const books = await openBooks(broker.controls, EMAIL);

  await test.step('finds an instrument and puts it on a list', async () => {
    await tap(page, 'More', 'Watchlists', 'Lists', 'New list');
    await page.getByLabel('Name').fill('Mine');
    await tap(page, 'Create list');
    await expect(page.locator('kx-wl-selection-item', { hasText: 'Mine' })).toBeVisible();
    await tap(page, 'Watchlist');
    // tap takes the last button of a name, so one in a dialog that is still closing could get the
    // tap meant for the page.
    await noDialog(page);
    await tap(page, 'Search');
    await page.getByPlaceholder('Search').fill('bitcoin cash');
    await tap(page, 'Add BCHUSD', 'Back');
    await noDialog(page);
    // The list must hold this one row and no other, which also shows that the new list is the one
    // on view.
    await expect(page.locator('kx-watchlist-item .symbol')).toHaveText(['BCHUSD']);
  });

  await test.step('buys it with a stop loss', async () => {
    await page.locator('kx-watchlist-item').tap();
    await ticket.expectInstrument('BCHUSD');
    await ticket.field('Volume').fill('2');
    await ticket.toggle('Stop loss').tap();
    await ticket.level('Stop loss').fill('5');
    await buy(page);
    // toMatchObject compares only the fields named here, but the length of the list counts: a
    // second deal would fail.
    expect(await books.deals(account)).toMatchObject([
      { instrument: 'BCHUSD', direction: 'buy', contracts: 2, stopLoss: { value: 5 } },
    ]);
  });

  await test.step('sees the position in the portfolio and on the chart', async () => {
    const { openPrice } = (await books.deal('BCHUSD', account))!;
    await page.locator('kx-deal-item', { hasText: /BCHUSD\s*Buy\s*2/ }).tap();
    await expect(figure(page, 'Opening price')).toHaveText(decimalText(openPrice));
    // The guest has already seen a chart, so its texts are dropped first; otherwise an old one
    // could satisfy the checks below.
    await forgetWritten(page);
    await tap(page, 'Chart');
    await expectWritten(page, /^BCHUSD, D1$/);
    await expectWritten(page, /\d USD$/);
    await tap(page, 'Positions');
  });

  await test.step('closes it, and finds it in the history', async () => {
    await closePosition(page);
    // Closing returns to the positions, perhaps before the books have caught up. The balance read
    // next must already include the result.
    await expect.poll(() => books.deals(account)).toEqual([]);
    const balance = (await books.stats(account)).balance!;
    await expect(figure(page, 'Balance')).toHaveText(decimalText(balance));
    await page.locator('ion-segment-button', { hasText: 'History' }).tap();
    await page.locator('kx-history-item', { hasText: 'BCHUSD' }).tap();
    // Holds because this position is the only thing booked since the account was opened. A balance
    // of 9 998.50 would mean a net profit of -1.50. With 2 digits, the two may differ by less than
    // 0.005.
    await expect.poll(() => valueOf(figure(page, 'Net profit'))).toBeCloseTo(balance.value - DEMO_MONEY, 2);
  });

  await test.step('changes the language and logs out', async () => {
    // From "Deutsch" on the labels are German, so the steps below look for German names.
    await tap(page, 'History', 'More', 'Language', 'Deutsch');
    await page.locator('kx-hub-main kx-user-profile-card').tap();
    await tap(page, 'Abmelden');
    await expect(page.getByRole('heading', { name: 'Bei Orvexa anmelden' })).toBeVisible();
    // Polled, because the heading can appear before the stored token is removed.
    await expect.poll(() => stored(page, 'app_token')).toBeNull();
  });
  books.close();
});
