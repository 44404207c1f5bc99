/*
 * Follows a client through the accounts pages in a browser: switching, renaming, hiding and moving
 * money. The broker's controls refuse, hold or cut answers, so that the tests can look at the page
 * while a request is under way or after it failed. A control has to be set before the action it is
 * meant for, and held answers must be released before their outcome can be expected.
 */
import type { Page } from '@playwright/test';
import { ResultCode } from '@core/errors/result-code';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { TradingService } from '@sdk/trading/trading-service';
import { refuseNext } from '../copy/investor';
import { button, cutLine, expect, test, visit } from '../support/fixtures';
import { onPhone } from '../support/phone';
import { logIn, logInMember, logOut, submitLogin } from '../support/session';
import { store } from '../support/storage';
import { card, cards, currentCard, header } from './screens';

/**
 * Passed to failNext and cutAt as the id of the request, where other tests take it from a command.
 */
const MEMBER_AREA_LINK = 1211;
const { accountUpdate } = AccountsService.commands;

/**
 * Returns only when the entry of the menu is gone, so that the next click cannot land on a popover
 * that is still closing.
 */
async function choose(page: Page, account: string, action: string) {
  await card(page, account).getByRole('button', { name: 'Options' }).click();
  await page.locator('ion-popover').getByRole('button', { name: action }).click();
  await expect(button(page, action)).toBeHidden();
}

test('a client switches accounts, mark, chips and header follow, and the next client sees none of it', async ({
  page,
  broker,
}) => {
  // the equity follows the deals, which are asked for again
  broker.controls.failNext(TradingService.commands.tradingDealGetList.id, ResultCode.ERR_BUSY);
  // The refusal is set up before the log-in, so it meets the first list of deals that is asked
  // for.
  await logIn(page);
  await expect(header(page)).toContainText('Alexandra Bergström');
  await expect(header(page)).toContainText('#70001, USD');
  await visit(page, '/accounts');
  await expect(cards(page)).toHaveCount(6);
  await expect(card(page, 'grandchildren')).toContainText('Disabled');

  await button(page, 'Practice').click();
  await expect(currentCard(page)).toContainText('Practice');
  await expect(button(page, 'Deposit')).toBeEnabled();
  await expect(button(page, 'Withdraw')).toBeDisabled();
  await expect(button(page, 'Transfer')).toBeDisabled();

  // the header opens while the last of three switches waits for its answer
  broker.controls.holdAnswers();
  // Neither this switch nor the next is answered before the header is opened. The account picked
  // last has to win, whatever the answer to the earlier pick brings.
  await button(page, 'Shares').click();
  await button(page, 'Euro account').click();
  await visit(page, '/home');
  await expect(header(page)).toContainText('Alexandra');
  // Read once and not with a retrying expectation, which would simply wait until the old currency
  // had gone. It must not be there while the switch is still open.
  expect(await header(page).innerText()).not.toContain('USD');
  broker.controls.releaseAnswers();
  // Accepts a balance from 10 000.00 to 29 999.99 with any white space between the thousands, a
  // no-break space included, followed by the new number and currency.
  await expect(header(page)).toContainText(/[12]\d\s\d{3}\.\d\d\s*#70005, EUR/);

  await page.goBack();
  await expect(currentCard(page)).toContainText('Euro account');
  await expect(currentCard(page).getByRole('button', { name: 'Withdraw' })).toBeEnabled();

  await visit(page, '/home');
  await logOut(page);
  // The second client uses the same page without a reload by the test, so anything kept from the
  // first one would show up below.
  await submitLogin(page, 'once@orvexa.test');
  await expect(page).not.toHaveURL(/login/);
  await visit(page, '/home');
  await expect(header(page)).toContainText(/^\s*Olivia Hart.*USD/);
  await visit(page, '/accounts');
  // A list of patterns also fixes the number and the order of the cards: two, with the current one
  // first.
  await expect(cards(page)).toHaveText([/Trading\s*Current/, /Demo/]);
});

test('two tabs stay on the accounts that were picked in them', async ({ page, context, broker }) => {
  await logIn(page);
  await expect(header(page)).toContainText('#70001, USD');
  // Pages of one context share cookies and local storage, while each has a session storage of its
  // own.
  const other = await context.newPage();
  await other.goto('/accounts');
  await button(other, 'Euro account').click();
  await expect(currentCard(other)).toContainText('Euro account');

  // Losing the line and reloading are two moments at which this tab could slip over to the account
  // picked in the other one. Both are tried after that pick.
  await cutLine(page, broker);
  await visit(page, '/accounts');
  await expect(cards(page)).toHaveCount(6);
  await expect(currentCard(page)).toContainText('Main account');
  await expect(currentCard(other)).toContainText('Euro account');
  await page.reload();
  await expect(currentCard(page)).toContainText('Main account');
  // only a new one takes the account that was picked last
  const next = await context.newPage();
  await next.goto('/accounts');
  await expect(currentCard(next)).toContainText('Euro account');
});

test('a new name and a hidden account outlast a reload', async ({ page, broker }) => {
  await logIn(page);
  await visit(page, '/accounts');
  await choose(page, 'Practice', 'Rename');
  await expect(page.getByLabel('New name')).toBeVisible();
  // Going back must close the dialog and stay on the accounts page, or the second Rename would
  // find no card to open.
  await page.goBack();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await choose(page, 'Practice', 'Rename');
  await expect(button(page, 'Update')).toBeDisabled();
  await page.getByLabel('New name').click();
  // The tag and the ampersand must come out as plain text; the card is looked up by them
  // afterwards.
  await page.getByLabel('New name').pressSequentially('<b>Play & learn more');
  // typed while the line is down, it is sent when the line is back
  const reconnected = page.waitForEvent('websocket');
  broker.controls.holdAnswers();
  broker.controls.cut();
  // The wait began before the cut, so a socket that opens quickly is not missed.
  await reconnected;
  await page.getByLabel('New name').press('Enter');
  // The dialog does not wait for the server: the answers are still held when it closes.
  await expect(page.locator('ion-modal')).toHaveCount(0);
  broker.controls.releaseAnswers();
  await expect(button(page, '<b>Play & learn')).toBeVisible();

  await choose(page, 'Main account', 'Hide');
  await expect(cards(page)).toHaveCount(5);
  await page.reload();
  // The current account stays in sight even when it is hidden, and carries both marks.
  await expect(currentCard(page)).toContainText(/Main account\s*Current\s*Hidden/);
  await expect(currentCard(page)).toBeInViewport();
  // Asks only that the card exists, since it may lie outside the visible part of the list.
  await expect(button(page, '<b>Play & learn')).toBeAttached();

  await choose(page, 'Main account', 'Show again');
  // With no account hidden any more, nothing is left on the page to unfold.
  await expect(page.locator('button[aria-expanded]')).toHaveCount(0);
  await expect(cards(page).first()).toContainText('Main account');

  await card(page, 'Shares').getByRole('button', { name: 'Options' }).click();
  await expect(button(page, 'Rename')).toBeVisible();
  // Leaves the page with the menu still open, which has to close along with it.
  await visit(page, '/home');
  await expect(button(page, 'Rename')).toBeHidden();
});

test('a refused name and a refused hiding are told in the words of the server', async ({ page, broker }) => {
  await logIn(page);
  await visit(page, '/accounts');
  const refuse = (message: string) => refuseNext(broker.controls, accountUpdate, message);
  await choose(page, 'Practice', 'Rename');
  await page.getByLabel('New name').fill('Rude');
  refuse('Choose a kinder name');
  broker.controls.holdAnswers();
  await page.getByLabel('New name').press('Enter');
  await expect(page.locator('ion-modal')).toHaveCount(0);
  refuse('Not this one');
  await choose(page, 'Main account', 'Hide');
  // Both refusals are set up while the answers are held, so they arrive close together and each
  // reason needs a toast of its own.
  broker.controls.releaseAnswers();
  for (const reason of ['Choose a kinder name', 'Not this one'])
    await expect(page.locator('kx-toast', { hasText: reason })).toBeVisible();
  // Neither attempt may leave a trace: the old name stands, and the account that was to be hidden
  // is counted again.
  await expect(card(page, 'Practice')).toBeVisible();
  await expect(cards(page)).toHaveCount(6);
});

test('money actions lead to the member area, also after a refused or a lost link', async ({
  page,
  broker,
}) => {
  const phone = await onPhone(page, { Browser: { open: () => {} } });
  // Reads the redirect target out of each address opened so far, oldest first, so the last entry
  // belongs to the latest click.
  const targets = () =>
    phone
      .callsOf('Browser.open')
      .map((call) => new URL((call as { url: string }).url).searchParams.get('redirect_url'));
  await store(page, { app_onboarding_flag: 'Y' });
  await logIn(page);

  broker.controls.failNext(MEMBER_AREA_LINK, ResultCode.ERR_SECURITY);
  // The first request is refused and opens nothing, so the click itself has to be repeated. The
  // short timeout ends each round early enough for another click.
  await expect(async () => {
    await header(page).getByRole('button', { name: 'Deposit' }).click();
    await expect.poll(targets, { timeout: 1500 }).toContain('/deposit/70001');
  }).toPass();

  await visit(page, '/accounts');
  await button(page, 'Euro account').click();
  // Earlier toasts must be gone first, or the check for the failed link could meet one of them.
  await expect(page.locator('kx-toast')).toHaveCount(0);
  broker.controls.cutAt(MEMBER_AREA_LINK);
  await card(page, 'Euro account').getByRole('button', { name: 'Withdraw' }).click();
  await expect(page.locator('kx-toast')).toHaveText(/could not be opened/);
  // The same buttons must work again after the lost link. The name in small letters gives the
  // path, so Withdraw leads to /withdraw/70005.
  for (const name of ['Deposit', 'Withdraw', 'Transfer']) {
    await card(page, 'Euro account').getByRole('button', { name }).click();
    await expect.poll(() => targets().at(-1)).toBe(`/${name.toLowerCase()}/70005`);
  }

  // the switch is still waiting for its answer
  broker.controls.holdAnswers();
  await button(page, 'Shares').click();
  await visit(page, '/more');
  // Pressed before the switch is answered, it must still lead to 70004, the account just picked,
  // and not to 70005, which was current until then.
  await page.locator('kx-hub-main').getByRole('button', { name: 'Deposit' }).last().click();
  broker.controls.releaseAnswers();
  await expect.poll(() => targets().at(-1)).toBe('/deposit/70004');
});

test('a client of the personal area is verified before a deposit', async ({ page }) => {
  await logInMember(page);
  await expect(header(page)).toContainText(/Mei Tanaka\s*Personal area/);
  await visit(page, '/accounts/real');
  await expect(page.getByLabel('Leverage', { exact: true })).toHaveValue('1:1');
  await expect(page.getByLabel('Currency')).toBeDisabled();
  await expect(page.getByRole('radio', { name: 'Hedging' })).toBeDisabled();
  await button(page, 'Confirm').click();
  await expect(page.locator('kx-account-details')).toContainText(/Leverage\s*1:1\s*Deposit/);

  await visit(page, '/accounts');
  // The list is exact, so a Transfer button for this client would fail the test.
  await expect(page.locator('kx-account-money-operations').getByRole('button')).toHaveText([
    'Deposit',
    'Withdraw',
    'History',
  ]);
  await button(page, 'Deposit').click();
  await page.getByRole('dialog', { name: 'Verify your identity' }).waitFor();
  await page.locator('kx-modal-information').getByRole('button').first().click();
  await expect(page).toHaveURL(/verification-steps/);
});
