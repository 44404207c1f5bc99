/*
 * Browser tests for opening demo and real accounts, from the form to the result screen and the
 * list of accounts. Requests are recorded by command number from the start of a test, so that a
 * double click, a cut line or a client who leaves can be shown to have caused no second opening.
 * The broker's controls hold, replace or cut the answers, and have to be set before the click
 * concerned. The expected numbers of cards build on one another: the usual client starts with six,
 * and every opening adds one.
 */
import type { Page } from '@playwright/test';
import { fill } from '@core/codec/record';
import { ResultCode } from '@core/errors/result-code';
import { AccountFormData } from '@sdk/users/account-opening';
import { button, expect, test, visit } from '../support/fixtures';
import { onPhone } from '../support/phone';
import { requestsOf } from '../support/requests';
import { logIn } from '../support/session';
import { store } from '../support/storage';
import { cards, currentCard, pick } from './screens';

/**
 * Command numbers on the trading connection, by which requests are recorded, answers replaced and
 * the line cut.
 */
const FORM_DATA = 1218;
const CREATE = 1219;
const CREATE_DEMO = 1220;

/**
 * Anchored at the start only, so a radio is found by its title even if a description follows in
 * its accessible name.
 */
const radio = (page: Page, name: string) => page.getByRole('radio', { name: new RegExp(`^\\s*${name}`) });
const leverage = (page: Page) => page.getByRole('textbox', { name: 'Leverage' });

/** The result screen shows the account, and the list has it as the current one among so many. */
async function expectOpened(page: Page, details: RegExp, count: number) {
  const result = page.locator('kx-account-details');
  await expect(result).toContainText(details);
  // The number has to be read before the visit below leaves the result screen; it then ties the
  // current card to this very account.
  const [number] = /\d{5}/.exec(await result.innerText())!;
  await visit(page, '/accounts');
  await expect(currentCard(page)).toContainText(`#${number}`);
  await expect(cards(page)).toHaveCount(count);
}

test('a client opens a demo, a cash, an ISK and a margin account', async ({ page, context, broker }) => {
  const openings = requestsOf(page, CREATE);
  await logIn(page);
  await visit(page, '/accounts');
  // A second dialog from the double click would make the next locator ambiguous and fail the test.
  await button(page, 'Open a demo account').dblclick();
  await page.locator('kx-account-demo-modal').getByRole('button', { name: 'Open a demo' }).click();
  await expectOpened(page, /demo account is open.*USD.*1:100\s*$/, 7);
  // Going back from the list must not return to the result screen of an opening that is over.
  await page.goBack();
  await expect(page).toHaveURL(/\/accounts$/);

  await button(page, 'Open a real account').click();
  await radio(page, 'Cash').click();
  await expect(leverage(page)).toHaveCount(0);
  // While answers are held, both clicks fall before the first result. The count of eight and the
  // recorded openings show that one was sent.
  broker.controls.holdAnswers();
  await button(page, 'Confirm').dblclick();
  broker.controls.releaseAnswers();
  await expectOpened(page, /USD.*1:1 \(Cash\)/, 8);

  await button(page, 'Open a real account').click();
  await radio(page, 'Hedging').click();
  // Investment overrides the choice made just before: Netting gets checked, Hedging can no longer
  // be chosen, and the currency becomes EUR.
  await radio(page, 'Investment').click();
  await expect(radio(page, 'Netting')).toBeChecked();
  await expect(radio(page, 'Hedging')).toBeDisabled();
  await expect(page.getByLabel('Currency')).toHaveValue('EUR');
  // Set on the context, because the document opens in a new page, which a route of this page would
  // not cover.
  await context.route(/documents/, (route) => route.fulfill({ body: 'Terms' }));
  const beside = context.waitForEvent('page');
  await page.getByRole('link', { name: 'general terms' }).click();
  await expect(await beside).toHaveURL(/savings\/general.pdf/);
  await (await beside).close();
  // Confirm is checked before each switch, so it is seen disabled with none, one and two of the
  // three agreements given.
  for (const agreement of [/information/, /general terms/, /tax resident/]) {
    await expect(button(page, 'Confirm')).toBeDisabled();
    await page.getByRole('switch', { name: agreement }).click();
  }
  await expect(button(page, 'Confirm')).toBeEnabled();
  await button(page, 'Confirm').press('Enter');
  await expectOpened(page, /EUR.*1:1/, 9);

  await button(page, 'Open a real account').click();
  await radio(page, 'Hedging').click();
  await pick(page, 'Currency', 'GBP');
  await leverage(page).press('Enter');
  await expect(page.locator('kx-modal-list-row')).toHaveText(['1:5', '1:20', '1:50', '1:100']);
  await button(page, '1:50').click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // Three stages: 'agent#7' is refused by the form because of its #, 'nobody' is well formed but
  // unknown, and 'agent_7' is accepted.
  const agent = page.getByLabel('Agent code');
  await agent.fill('agent#7');
  await expect(page.getByText('Latin letters')).toBeVisible();
  await expect(button(page, 'Confirm')).toBeDisabled();
  await agent.fill('nobody');
  await agent.press('Enter');
  await expect(page.getByText('There is no agent with this code')).toBeVisible();
  await agent.fill('agent_7');
  await agent.press('Enter');
  await expectOpened(page, /GBP.*1:50/, 10);
  await expect(currentCard(page)).toContainText(/Hedging\s*Swap-free/);
  // Four openings were sent: cash, investment, the one refused for its agent, and its repetition.
  // The demo account has a command of its own and doesn't count here; only the investment account
  // carries this field.
  expect(openings.map((fields) => fields['u9'])).toEqual([undefined, '7', undefined, undefined]);
});

test('the line is cut while the form is open, and during an opening', async ({ page, broker }) => {
  const forms = requestsOf(page, FORM_DATA);
  const openings = requestsOf(page, CREATE);
  const demos = requestsOf(page, CREATE_DEMO);
  await logIn(page);
  await visit(page, '/accounts');
  await expect(cards(page)).toHaveCount(6);
  // Cuts the line at the moment the form asks for its data. The form must still appear, by asking
  // again once the connection is back.
  broker.controls.cutAt(FORM_DATA);
  await button(page, 'Open a real account').click();

  await radio(page, 'Hedging').click();
  await pick(page, 'Currency', 'EUR');
  await page.getByRole('checkbox').click();
  broker.controls.cutAt(CREATE);
  await button(page, 'Confirm').click();
  // Waits for the form data requested after the cut, so that the checks below don't merely see the
  // form as it was before.
  await expect.poll(() => forms.length).toBe(5);
  await expect(page.getByText('Check before you try again')).toBeInViewport();
  await expect(button(page, 'Confirm')).toBeEnabled();
  await expect(radio(page, 'Hedging')).toBeChecked();
  await expect(page.getByLabel('Currency')).toHaveValue('EUR');
  await expect(page.getByRole('checkbox')).not.toBeChecked();

  await button(page, 'Accounts').click();
  await expect(cards(page)).toHaveCount(7);
  await button(page, 'Open a demo account').click();
  broker.controls.cutAt(CREATE_DEMO);
  await page.locator('kx-account-demo-modal').getByRole('button', { name: 'Open a demo' }).click();
  await expect(page.locator('kx-toast-stack')).toContainText('Check before you try again');
  await expect(cards(page)).toHaveCount(8);
  // The seventh and eighth cards show that both openings were carried out although their answers
  // were lost. Each was sent once: form data may be asked for again after a cut, an opening may
  // not, as it would create a second account.
  expect([openings.length, demos.length]).toEqual([1, 1]);
});

test('a client who leaves during an opening reads of it, stays on his account and opens no second one', async ({
  page,
  broker,
}) => {
  const demos = requestsOf(page, CREATE_DEMO);
  const confirm = page.locator('kx-account-demo-modal').getByRole('button', { name: 'Open a demo' });
  await logIn(page);
  await visit(page, '/accounts');
  await expect(cards(page)).toHaveCount(6);
  await button(page, 'Open a demo account').click();
  await expect(confirm).toBeVisible();
  // The first opening stays unanswered while its dialog is closed, opened again and confirmed once
  // more. That second confirmation must join the opening under way instead of sending another.
  broker.controls.holdAnswers();
  await confirm.click();
  await button(page, 'Cancel').click();
  await expect(confirm).toHaveCount(0);
  await button(page, 'Open a demo account').click();
  await confirm.click();
  await expect.poll(() => demos.length).toBe(1);
  broker.controls.releaseAnswers();
  await expect(page.locator('kx-toast-stack')).toContainText('Your demo account is open');
  await button(page, 'Cancel').click();
  await expect(cards(page)).toHaveCount(7);
  expect(demos).toHaveLength(1);

  await button(page, 'Open a real account').click();
  // The form has to be complete before answers are held, or its own data would be held back as
  // well.
  await expect(button(page, 'Confirm')).toBeEnabled();
  broker.controls.holdAnswers();
  await button(page, 'Confirm').click();
  await page.goBack();
  broker.controls.releaseAnswers();
  await expect(page.locator('kx-toast-stack')).toContainText('Your account is open');
  await expect(cards(page)).toHaveCount(8);
  // An account opened after the client has left the form doesn't become the current one.
  await expect(currentCard(page)).toContainText('Main account');
});

test('the result screen leads to a deposit on the new account', async ({ page }) => {
  const phone = await onPhone(page, { Browser: { open: () => {} } });
  await store(page, { app_onboarding_flag: 'Y' });
  await logIn(page);
  await visit(page, '/accounts/real');
  await button(page, 'Confirm').click();
  const result = page.locator('kx-account-details');
  await expect(result).toContainText(/\d{5}/);
  const [number] = /\d{5}/.exec(await result.innerText())!;
  await result.getByRole('button', { name: 'Deposit' }).click();
  // The deposit's path travels inside another address, hence the encoding: for account 70010 the
  // text sought is %2Fdeposit%2F70010.
  await expect
    .poll(() => phone.callsOf('Browser.open'))
    .toMatchObject([{ url: expect.stringContaining(encodeURIComponent(`/deposit/${number}`)) }]);
});

test('the form tells what the server refuses', async ({ page, broker }) => {
  // With code 0 the client takes the values as a regular answer, which makes failNext a way to
  // script contents. The record is filled by field name and passed on in its raw form.
  const answerNext = (command: number, values: Partial<AccountFormData>) =>
    broker.controls.failNext(command, 0, fill(AccountFormData, values).backingObject ?? {});
  const openForm = async () => {
    await visit(page, '/accounts');
    await button(page, 'Open a real account').click();
  };
  await logIn(page);
  answerNext(FORM_DATA, { jurisdiction: 'EU' });
  await openForm();
  await expect(page.getByRole('link')).toBeVisible();
  // An answer that offers nothing is final, so no retry is shown; the error set up further down
  // does offer one.
  answerNext(FORM_DATA, {});
  await openForm();
  await expect(page.getByRole('alert')).toContainText("can't be opened here");
  await expect(button(page, 'Try again')).toHaveCount(0);

  broker.controls.failNext(FORM_DATA, ResultCode.ERR_ERROR);
  await openForm();
  await button(page, 'Try again').click();
  await expect(radio(page, 'Hedging')).toBeVisible();

  // Only 'true' disables a group: Cash is locked, while 'no' leaves Hedging free to be clicked.
  // The reload proves that this comes from the address alone.
  await visit(page, '/accounts/real?accountTypeDisabled=true&positionAccountingModelDisabled=no');
  await page.reload();
  await expect(radio(page, 'Cash')).toBeDisabled();
  // Choosing Hedging asks for the form data again. When that fails, the retry must keep the choice
  // instead of starting afresh.
  broker.controls.failNext(FORM_DATA, ResultCode.ERR_SECURITY);
  await radio(page, 'Hedging').click();
  await button(page, 'Try again').click();
  await expect(radio(page, 'Hedging')).toBeChecked();

  broker.controls.failNext(CREATE, ResultCode.ERR_SECURITY);
  await button(page, 'Confirm').click();
  await expect(page.locator('kx-notification')).toContainText('Something went wrong');
  await page.getByLabel('Agent code').focus();
  await expect(page.locator('kx-notification')).toHaveCount(0);
  // Neither an account nor an error comes back, so the outcome is unknown and the client is told
  // to check first. With a globalError the server's own words are shown.
  answerNext(CREATE, {});
  await button(page, 'Confirm').click();
  await expect(page.locator('kx-notification')).toContainText('Check before you try again');
  answerNext(CREATE, { globalError: 'You have too many accounts' });
  await button(page, 'Confirm').click();
  await expect(page.getByRole('alert')).toHaveText('You have too many accounts');
});

test('selector and creation dialog report an account, and end when they are gone', async ({ page }) => {
  const phone = await onPhone(page);
  await store(page, { app_onboarding_flag: 'Y' });
  await logIn(page);
  await visit(page, '/gallery');
  // Shows what the caller of a dialog receives: the account number, if there is one, and 'ended'
  // once nothing more can follow.
  const heard = page.locator('kx-gallery-accounts output');

  await button(page, 'Creation').click();
  await expect(leverage(page)).toHaveValue('1:50');
  await expect(radio(page, 'Netting')).toBeDisabled();
  await phone.pressBack();
  await expect(heard).toHaveText('ended');

  await button(page, 'Selector').click();
  await expect(button(page, 'Use this account')).toBeDisabled();
  await button(page, 'Open a new account').click();
  await expect(leverage(page)).toBeVisible();
  // Back closes only the upper dialog. The selector below stays open, and its caller has heard
  // nothing yet, not even the end.
  await phone.pressBack();
  await expect(page.locator('ion-modal')).toHaveCount(1);
  await expect(button(page, 'Open a new account')).toBeVisible();
  await expect(heard).toBeEmpty();
  await phone.pressBack();
  await expect(heard).toHaveText('ended');

  await button(page, 'Selector').click();
  await page.getByRole('button', { name: 'Euro account' }).click();
  await button(page, 'Use this account').click();
  await expect(heard).toHaveText('70005, ended');

  await button(page, 'Selector').click();
  await button(page, 'Open a new account').click();
  await button(page, 'Confirm').click();
  // Matches 70010 to 70099, so the existing 70005 or 70003 can't pass for the account just opened.
  await expect(heard).toHaveText(/^700[1-9]\d, ended$/);
  await expect(page.locator('ion-modal')).toHaveCount(0);

  await button(page, 'Account of a deposit').click();
  await expect(page.locator('kx-account-withdraw-select').getByText('USD')).toHaveCount(1);
  await button(page, '#70003').click();
  await expect(heard).toHaveText('70003, ended');
});

test('a client without an account sees the market, and is led to open one', async ({ page, context }) => {
  await logIn(page, 'fresh@orvexa.test');
  await expect(page.locator('kx-common-section').first()).toBeVisible();
  await button(page, 'Portfolio').click();
  await expect(page.locator('kx-portfolio')).toContainText('You have no account yet');
  await page.getByRole('link', { name: 'Open a new account' }).click();
  await expect(page.locator('kx-accounts')).toContainText('You have no account yet');
  // A second page of the same context shares the login. It is not reloaded later, so the new demo
  // account has to reach it by itself.
  const elsewhere = await context.newPage();
  await elsewhere.goto('/accounts');
  await expect(elsewhere.locator('kx-accounts')).toContainText('You have no account yet');
  await button(page, 'Open a demo account').click();
  await page.locator('kx-account-demo-modal').getByRole('button', { name: 'Open a demo' }).click();
  await expectOpened(page, /demo account is open/, 1);
  await expect(currentCard(elsewhere)).toContainText('Demo');
});
