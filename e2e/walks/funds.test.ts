/*
 * Follows a client's money from a new account through a deposit of 2500 USD and one trade to a
 * withdrawal that leaves 0. The steps share one page and hand values on: the account number picks
 * the entry in the broker's books, and the balance after the trade is the sum that the withdrawal
 * must show. What the screens say is compared with those books.
 */
import { decimalText } from '@core/text/number-text';
import { header } from '../accounts/screens';
import { expect, test } from '../support/fixtures';
import { openBooks } from '../support/books';
import { figure } from '../trading/portfolio-client';
import { buy, closePosition, enterAs, openedAccount, tap } from './client';

const EMAIL = 'funds@orvexa.test';
/** Within this time the broker's cashier approves a transaction. */
const APPROVAL = 150_000;
const BANK = {
  'IBAN:': 'DE89370400440532013000',
  'SWIFT/BIC:': 'COBADEFF',
  'Bank address:': '8 Taubenstrasse, Berlin',
  "Beneficiary's full name:": 'Frida Lorenz',
  "Beneficiary's address:": '3 Lindenallee, Berlin',
};

test('a client opens an account, pays in, trades and takes out what is left', async ({ page, broker }) => {
  const detail = page.locator('kx-transaction-info');
  const transactions = page.locator('kx-transaction-history a');
  await page.goto('/?lkMode=lk2');
  await enterAs(page, EMAIL);

  const account = await test.step('opens an account', async () => {
    await tap(page, 'More', 'New account', 'Confirm');
    await expect(page.getByLabel('Currency')).toHaveValue('USD');
    await tap(page, 'Confirm');
    return openedAccount(page);
  });
  const books = await openBooks(broker.controls, EMAIL);
  // Asks the books anew at each call, since every step changes the balance.
  const balance = async () => (await books.stats(account)).balance!;

  await test.step('pays in', async () => {
    await tap(page, 'Deposit');
    await expect(page.locator('kx-money-start')).toContainText(account);
    await tap(page, 'Continue');
    await page.getByTestId('custom-amount-input').fill('2500');
    await page.getByTestId('deposit-amount-submit-btn').tap();
    await expect(detail).toContainText('2500.00 USD');
    await tap(page, 'Go to history');
    // Takes the broker past the approval time, so that the test needn't sit through it.
    broker.controls.advance(APPROVAL);
    // A list with one pattern also demands exactly one row, so a deposit booked twice would fail
    // here.
    await expect(transactions).toHaveText([/2500\.00.*Approved/]);
    expect((await balance()).value).toBe(2500);
    await tap(page, 'Back', 'Home');
    // The \s stands for the space between the thousands, of whatever kind it is.
    await expect(header(page)).toContainText(new RegExp(`2\\s500\\.00\\s*#${account}`));
  });

  const left = await test.step('trades', async () => {
    await page.locator('kx-home-screen').getByLabel('Search').tap();
    await page.locator('kx-instrument-search').getByLabel('Search').fill('bitcoin');
    await page.locator('kx-instrument-search-row', { hasText: 'BTCUSD' }).first().tap();
    await tap(page, 'New order');
    await buy(page);
    await page.locator('kx-deal-item').tap();
    await closePosition(page);
    // The screen may be ahead of the books, so the balance is read only once the deal is gone from
    // them.
    await expect.poll(() => books.deals(account)).toEqual([]);
    const booked = await balance();
    await expect(figure(page, 'Balance')).toHaveText(decimalText(booked));
    return booked.value.toFixed(2);
  });

  await test.step('withdraws', async () => {
    await tap(page, 'More', 'Withdraw', 'Continue');
    for (const [label, text] of Object.entries(BANK))
      await page.getByLabel(label, { exact: true }).fill(text);
    await tap(page, 'Continue', 'Maximum', 'Withdraw');
    await expect(detail).toContainText(BANK['IBAN:']);
    await tap(page, 'Confirm', 'Transaction history');
    broker.controls.advance(APPROVAL);
    // The newest transaction comes first, so the withdrawal stands above the deposit.
    await expect(transactions).toHaveText([new RegExp(`${left}.*Approved`), /2500\.00/]);
    expect((await balance()).value).toBe(0);
    await tap(page, 'Back', 'Home');
    // The \D before the 0 matters: "2 500.00" also contains "0.00", but with a digit in front, so
    // only a balance of zero matches.
    await expect(header(page)).toContainText(new RegExp(`\\D0\\.00\\s*#${account}`));
  });
  books.close();
});
