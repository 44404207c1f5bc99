/*
 * Browser tests that move money in and out of a client's accounts, and check that what the screens
 * tell agrees with what the broker has booked. Two channels are disturbed on purpose: routes of
 * the page refuse, hold back or lose wallet requests, while the broker's controls fail, hold or
 * cut the trading connection and move its clock. A disturbance has to be set up before the click
 * that runs into it. Many tests end in the transaction history or in the recorded posts, since
 * these show whether something was booked twice or not at all.
 */
import type { Page, Route } from '@playwright/test';
import { ResultCode } from '@core/errors/result-code';
import { TradingService } from '@sdk/trading/trading-service';
import { confirmCode, dialog } from '../auth/hands';
import { button, expect, test, visit } from '../support/fixtures';
import { onPhone } from '../support/phone';
import { logInMember, submitLogin } from '../support/session';
import { store } from '../support/storage';
import { currentCard, header, pick } from './screens';

/**
 * Command that brings the figures of the accounts. Tests replace its answer to get accounts
 * without figures, or a change of account that is refused.
 */
const FIGURES = TradingService.commands.tradingGetAccountsStats.id;
const WITHDRAWAL = '**/v1/wallet/*/withdraw';
const CODE = '**/v1/profile/factor/sms';

const amountField = (page: Page) => page.getByTestId('custom-amount-input');
const detail = (page: Page) => page.locator('kx-transaction-info');
const rows = (page: Page) => page.locator('kx-transaction-history a');

/**
 * Records from the moment of the call on, so it has to be called before the first post that
 * matters. The array is handed out live and grows while the test runs. Posts that a route refuses
 * or aborts are in it too, because the browser reports a request before it has an answer.
 */
function postsOf(page: Page): unknown[] {
  const bodies: unknown[] = [];
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().includes('/v1/wallet/'))
      bodies.push(request.postDataJSON());
  });
  return bodies;
}

/** The next request of this address waits until the function is called that it gives. */
async function heldBack(page: Page, address: string): Promise<() => void> {
  let send = () => {};
  // The executor of a promise runs at once, so send is already the resolving function when it is
  // returned, and the empty one above is never what the caller gets.
  const isSent = new Promise<void>((resolve) => (send = resolve));
  // With times: 1 only one request is held, and later ones to the same address pass. The route has
  // to be awaited before the click, or the request could slip through ahead of it.
  await page.route(address, (route) => isSent.then(() => route.continue()), { times: 1 });
  return send;
}

/** Goes on to the demo account, and gives the real one's number. */
async function leaveRealAccount(page: Page): Promise<string> {
  await visit(page, '/accounts');
  // Has to be read before the switch, as the current card shows the demo account afterwards. A
  // card without five digits in a row makes the destructuring throw, which ends the test here.
  const [real] = /\d{5}/.exec(await currentCard(page).innerText())!;
  await button(page, 'Demo').click();
  await expect(currentCard(page)).toContainText('Demo');
  return real;
}

test('a client opens an account, pays in, saves the invoice and sees the deposit approved', async ({
  page,
  broker,
}) => {
  const posts = postsOf(page);
  await logInMember(page, 'funds@orvexa.test');
  await visit(page, '/accounts/trading-platform-selection?lkMode=lk2');
  await button(page, 'Confirm').click();
  await pick(page, 'Currency', 'EUR');
  const refusal = { code: 'error', msg: 'You have too many accounts' };
  // The page's own route answers this first opening, so the broker hears nothing of it, and the
  // next Confirm is the one that creates the account.
  await page.route('**/v1/wallet/account', (route) => route.fulfill({ json: refusal }), { times: 1 });
  await button(page, 'Confirm').click();
  await expect(page.locator('kx-notification')).toContainText(refusal.msg);
  // the trading server hears of the new account later than its client
  for (let request = 0; request < 4; request++) {
    // Given ERR_SUCCESS, failNext does not produce an error but a successful answer with an empty
    // list: the accounts are known, their figures are not yet.
    broker.controls.failNext(FIGURES, ResultCode.ERR_SUCCESS, { a1: [] });
  }
  // The second click falls into the opening begun by the first and must not start another one; the
  // posts compared below would show it.
  await button(page, 'Confirm').dblclick();
  await expect(page.getByText(/Pro,\sHedging,\sEUR/)).toBeVisible();
  await button(page, 'Deposit').click();
  await expect(page.locator('kx-money-start')).toContainText('EUR');
  await button(page, 'Continue').click();
  await button(page, '5000 USD').click();
  await page.getByTestId('deposit-amount-submit-btn').dblclick();
  await expect(detail(page)).toContainText('5000.00 EUR');
  // The first post is the opening refused above, so slice(1) drops it. Exactly one opening and one
  // deposit may remain, though both buttons were clicked twice.
  expect(posts.slice(1)).toEqual([
    { account_type: 'ovx_pro', position_model: 'hedging', currency: 'EUR', leverage: 100 },
    { amount: '5000' },
  ]);

  await page.locator('kx-copy-clipboard').first().click();
  const told = page.locator('ion-toast .toast-wrapper');
  // The upper edge of the footer is the limit for the toast's lower edge. With a footer at 700, a
  // toast at 600 that is 50 high ends at 650 and passes; at 660 it would end at 710 and cover the
  // buttons. The position is polled because the toast moves while it appears.
  const { y: buttons } = (await page.locator('footer').last().boundingBox())!;
  await expect
    .poll(async () => {
      const { y, height } = (await told.boundingBox())!;
      return y + height;
    })
    .toBeLessThan(buttons);
  // Waiting starts before the click and is awaited after it; the other way round the event could
  // be over before anyone listens.
  const download = page.waitForEvent('download');
  await button(page, 'Save invoice').click();
  expect((await download).suggestedFilename()).toBe('invoice.pdf');
  await button(page, 'Go to history').click();
  await expect(rows(page)).toContainText(['Created']);
  // Moves the broker's clock instead of waiting. The history must then go from Created to Approved
  // without a reload.
  broker.controls.advance(150_000);
  await expect(rows(page)).toContainText(['Approved']);
  await visit(page, '/home');
  // \s also matches a no-break space, so the pattern does not depend on which kind of space groups
  // the thousands.
  await expect(header(page)).toContainText(/5\s000\.00\s*#\d+, EUR/);
});

test('a client whose account is empty pays in from the order ticket, and from a trader whom he wants to follow', async ({
  page,
}) => {
  await logInMember(page, 'funds@orvexa.test');
  await visit(page, '/accounts/trading-platform-selection?lkMode=lk2');
  await button(page, 'Confirm').click();
  await pick(page, 'Currency', 'EUR');
  await button(page, 'Confirm').click();
  await expect(page.getByText(/Pro,\sHedging,\sEUR/)).toBeVisible();
  await visit(page, '/orders/order?symbol=BRENT');
  const notice = page.locator('kx-notification', { hasText: 'There is no money in this account' });
  await button(page, 'Market').waitFor();
  await notice.getByRole('button', { name: 'Deposit' }).click();
  // The currency identifies the account: EUR is the one just opened, whereas the same login starts
  // out on a USD account. A deposit begun from the ticket or the trader must not fall back to that
  // one.
  await expect(page.locator('kx-money-start')).toContainText('EUR');
  await visit(page, '/copy/trader/90001');
  await page.locator('kx-trader-alert').getByRole('button', { name: 'Deposit' }).click();
  await expect(page.locator('kx-money-start')).toContainText('EUR');
});

test('a deposit begun on the demo account goes to the real one, and a phone hands its invoice over', async ({
  page,
  broker,
}) => {
  const uri = 'file:///cache/invoice.pdf';
  // Stands in for the native plugins. The address that writeFile returns has to turn up again in
  // the call to share, which proves that the file written is the one handed over.
  const phone = await onPhone(page, {
    Filesystem: { writeFile: () => ({ uri }) },
    Share: { share: () => {} },
  });
  await store(page, { app_onboarding_flag: 'Y' });
  broker.controls.setPersonalArea(true);
  await logInMember(page, 'funds@orvexa.test');
  const real = await leaveRealAccount(page);

  // Continue is tapped before the switch to the real account is answered
  broker.controls.holdAnswers();
  await button(page, 'Deposit').click();
  await button(page, 'Continue').click();
  broker.controls.releaseAnswers();
  await amountField(page).click();
  await amountField(page).pressSequentially('125');
  // Tests the caret while the field groups digits. From 125, two steps left put it behind the 1; a
  // 9 gives 1 925, Backspace takes the 9 away again, and a 7 gives 1 725. If the regrouping moved
  // the caret, the digits would land elsewhere and the amount below would differ from 1725.00.
  await amountField(page).press('ArrowLeft');
  await amountField(page).press('ArrowLeft');
  await amountField(page).press('9');
  await expect(amountField(page)).toHaveValue(/^1\s925$/);
  await amountField(page).press('Backspace');
  await amountField(page).press('7');
  await amountField(page).press('Enter');
  await expect(detail(page)).toContainText(`${real} USD`);
  await expect(detail(page)).toContainText('1725.00 USD');

  await button(page, 'Save invoice').click();
  await expect.poll(() => phone.callsOf('Share.share')).toEqual([{ files: [uri] }]);
  // Six characters encode to eight in Base64 without padding, so the encoded '%PDF-1' is a true
  // beginning of the encoded file and can be compared as a prefix.
  expect(phone.callsOf('Filesystem.writeFile')).toEqual([
    { path: 'invoice.pdf', directory: 'CACHE', data: expect.stringMatching(`^${btoa('%PDF-1')}`) },
  ]);
});

test('a refused change of account leads no deposit astray', async ({ page, broker }) => {
  await logInMember(page, 'funds@orvexa.test');
  const real = await leaveRealAccount(page);
  for (const name of ['Deposit', 'Continue']) {
    // Set anew in both rounds, since one failure is used up by one request. Deposit and Continue
    // each try to change to the real account, and each has to cope with the refusal.
    broker.controls.failNext(FIGURES, ResultCode.ERR_ERROR);
    await button(page, name).click();
    await expect(page.locator('kx-toast', { hasText: `#${real} isn't available` }).first()).toBeVisible();
    // Counted once, without retrying: toHaveCount(1) would wait until a surplus toast had vanished
    // and then pass.
    expect(await page.locator('kx-toast').count()).toBe(1);
    // The toast has to be gone before the next round, or it would be taken for that round's own.
    await expect(page.locator('kx-toast')).toHaveCount(0);
    await expect(page.locator('kx-money-start')).toContainText(real);
  }
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // No failure is planned any more, so the same button now gets through, and the deposit must
  // belong to the real account, not to the demo one still selected before.
  await button(page, 'Continue').click();
  await button(page, '1000 USD').click();
  await page.getByTestId('deposit-amount-submit-btn').click();
  await expect(detail(page)).toContainText(`${real} USD`);
});

test('a deposit begins though the login has brought accounts without their figures', async ({
  page,
  broker,
}) => {
  // The login succeeds but its figures come back empty, so the deposit has to begin from the list
  // of accounts alone.
  broker.controls.failNext(FIGURES, ResultCode.ERR_SUCCESS, { a1: [] });
  await logInMember(page, 'funds@orvexa.test');
  await header(page).getByRole('button', { name: 'Deposit' }).tap();
  await expect(page.locator('kx-money-start')).toContainText('USD');
  // Planned before the reload, which asks for the figures again. This time the page opens directly
  // on the deposit and has no earlier state to lean on.
  broker.controls.failNext(FIGURES, ResultCode.ERR_SUCCESS, { a1: [] });
  await page.reload();
  await expect(page.locator('kx-money-start')).toContainText('USD');
});

test('a client withdraws from another account, and cancels', async ({ page, broker }) => {
  const posts = postsOf(page);
  await logInMember(page, 'funds@orvexa.test');
  await visit(page, '/accounts/transactions?lkMode=lk2');
  await expect(page.getByText('Comment: Please send us')).toBeVisible();
  await visit(page, '/accounts/transactions/withdraw?lkMode=lk2');
  await page.getByRole('button', { name: 'From account' }).click();
  await page.locator('ion-modal').getByText('EUR').first().click();
  await expect(page.locator('kx-money-start')).toContainText('EUR');
  // Keeps the change of account unanswered, so that the disabled button below can be observed for
  // as long as it takes.
  broker.controls.holdAnswers();
  await button(page, 'Continue').click();
  // the next steps are about this account, whatever else might be picked
  await expect(page.getByRole('button', { name: 'From account' })).toBeDisabled();
  broker.controls.releaseAnswers();

  const iban = page.getByLabel('IBAN:');
  await expect(iban).toHaveValue('DE02120300000000202051');
  // Only the check digits differ from the valid number before, 03 instead of 02, so length and
  // form are right and nothing but the checksum can refuse it.
  await iban.fill('DE03120300000000202051');
  await expect(page.getByText('This IBAN has a wrong')).toBeVisible();
  await iban.fill('DE89370400440532013000');
  const swift = page.locator('#swift input');
  await swift.fill('cobaff');
  // Two steps left put the caret between coba and ff; d and e then give cobadeff, shown in
  // capitals. If the change to capitals threw the caret to the end after the d, the result would
  // be COBADFFE.
  for (const key of ['ArrowLeft', 'ArrowLeft', 'd', 'e']) await swift.press(key);
  await expect(swift).toHaveValue('COBADEFF');
  // a new connection brings the list of transactions anew, and with it the former IBAN
  const listed = page.waitForResponse(/\/transaction$/);
  broker.controls.cut();
  await listed;
  await iban.press('Enter');

  await button(page, 'Maximum').click();
  await expect(amountField(page)).toHaveValue(/\d\.\d\d$/);
  const most = Number((await amountField(page).inputValue()).replace(/\s/g, ''));
  // One cent above the maximum must be refused. The spaces are removed first, as Number('12
  // 345.67') is NaN; toFixed(2) cuts off what adding 0.01 may leave in binary fractions, giving
  // 12345.68.
  await amountField(page).fill((most + 0.01).toFixed(2));
  await expect(page.getByText(/You can withdraw up to .* EUR/)).toBeVisible();
  await amountField(page).fill('');
  // Fails the commission only for the complete amount, not for the shorter ones asked about while
  // typing. The net amount must still appear, so the question has to be put again: 1000.05 less
  // 5.00 is 995.05.
  await page.route(/commission\?value=1000\.05/, (route) => route.fulfill({ status: 500 }), { times: 1 });
  await amountField(page).pressSequentially('1000.05');
  await expect(page.getByText('995.05 EUR')).toBeVisible();
  // Aborted in the browser, so this withdrawal does not reach the broker. The second Enter sends
  // it again from the same screen.
  await page.route('**/v1/wallet/*/withdraw', (route) => route.abort(), { times: 1 });
  await amountField(page).press('Enter');
  await expect(page.locator('kx-withdraw-amount kx-notification')).toBeVisible();
  await amountField(page).press('Enter');
  await expect(detail(page)).toContainText('995.05 EUR');
  // The amount is sent as typed, before the commission is taken off, and as a string.
  expect(posts.at(-1)).toMatchObject({ amount: '1000.05', bank: { iban: 'DE89370400440532013000' } });

  await page.reload();
  await button(page, 'Cancel').click();
  await button(page, 'Cancel transaction').click();
  await page.getByRole('button', { name: /^ok$/i }).click();
  await expect(page).toHaveURL(/\/home/);
});

test('transactions that could not be loaded are there after another try, and an unknown one leads to them', async ({
  page,
}) => {
  const failing = (times: number) =>
    page.route('**/v1/wallet/*/transaction', (route) => route.fulfill({ status: 500 }), { times });
  await logInMember(page, 'funds@orvexa.test');
  // Two failures cover the first loading and the first retry, so the second retry is the one that
  // brings the list.
  await failing(2);
  await visit(page, '/accounts/transactions?lkMode=lk2');
  await button(page, 'Try again').click();
  await button(page, 'Try again').click();
  await expect(rows(page).first()).toBeVisible();
  await rows(page).first().click();
  await expect(detail(page).locator('kx-detail').first()).toBeVisible();
  // The same for a detail page opened directly: the reload leaves no list in memory from which the
  // transaction could be taken.
  await failing(1);
  await page.reload();
  await button(page, 'Try again').click();
  await expect(detail(page).locator('kx-detail').first()).toBeVisible();
  await visit(page, '/accounts/transactions/info/unknown?lkMode=lk2');
  await expect(rows(page).first()).toBeVisible();
  // Without a platform in the address the form for a real account is not shown; the client is sent
  // to choose one first.
  await visit(page, '/accounts/real-open?lkMode=lk2');
  await expect(page).toHaveURL(/trading-platform-selection/);
});

test('a transaction is there also for who is still on his way back to its account', async ({
  page,
  broker,
}) => {
  await logInMember(page, 'funds@orvexa.test');
  await visit(page, '/accounts/transactions');
  // The link belongs to the account selected now, and is opened later while another one is still
  // current.
  const address = (await rows(page).first().getAttribute('href'))!;
  await visit(page, '/accounts');
  await button(page, 'Euros').click();
  await expect(currentCard(page)).toContainText('Euros');
  // The change back to the dollar account stays unanswered while the link is opened. The detail
  // must already stand there, and fill itself once the answer arrives.
  broker.controls.holdAnswers();
  await button(page, 'Dollars').click();
  await visit(page, address);
  await expect(detail(page)).toBeVisible();
  broker.controls.releaseAnswers();
  await expect(detail(page)).toContainText('USD');
});

test('a withdrawal that needs a code is booked only with it', async ({ page, broker }) => {
  // Opened before the login, so the login also has to lead on to the address that was asked for.
  await page.goto('/accounts/transactions/withdraw?lkMode=lk2');
  await submitLogin(page, 'member-sms@orvexa.test');
  await confirmCode(page, '1234');
  await expect(page.locator('kx-money-start')).toContainText('USD');
  await button(page, 'Continue').click();
  await expect(page.getByLabel('IBAN:')).toHaveValue(/^DE02/);
  await page.locator('kx-withdraw-bank').getByRole('button', { name: 'Continue' }).click();
  await amountField(page).fill('77');
  await amountField(page).press('Enter');
  // Leaving the dialog gives up the code, not the form: the withdrawal's own modal stays with its
  // amount.
  await dialog(page).getByRole('button', { name: 'Back' }).first().click();
  await expect(page.locator('ion-modal')).toHaveCount(1);
  await expect(amountField(page)).toHaveValue('77');

  // the code is taken, but nobody says so
  await page.route(CODE, (route) => route.fetch().then(() => route.abort()), { times: 1 });
  await button(page, 'Withdraw').click();
  await confirmCode(page, '1234');
  await expect(page.locator('kx-withdraw-amount kx-notification')).toContainText('Check before you try');
  await expect(page.locator('ion-modal')).toHaveCount(1);

  // a wrong one is refused after the client has left its dialog, and the right one is taken then
  for (const code of ['9876', '1234']) {
    // Made anew in each round because a held route serves one request. Holding the code gives the
    // client time to leave the dialog before the verdict comes.
    const send = await heldBack(page, CODE);
    await button(page, 'Withdraw').click();
    await confirmCode(page, code);
    await dialog(page).getByRole('button', { name: 'Back' }).first().click();
    await expect(dialog(page)).toHaveCount(0);
    send();
    if (code === '9876')
      await expect(page.locator('kx-withdraw-amount kx-notification')).toContainText('The code is wrong.');
  }
  await detail(page).getByRole('button', { name: 'Confirm' }).click();
  await button(page, 'Transaction history').click();
  broker.controls.advance(150_000);
  // Withdraw was asked for four times. Leaving the first dialog and the wrong code account for the
  // two cancelled rows; the code whose answer was lost and the right one at the end account for
  // the two approved.
  await expect(rows(page).filter({ hasText: '77.00' }).filter({ hasText: 'Approved' })).toHaveCount(2);
  await expect(rows(page).filter({ hasText: '77.00' }).filter({ hasText: 'Cancelled' })).toHaveCount(2);
});

test('a client reads what became of his withdrawal, his deposit and his new account, wherever he is', async ({
  page,
}) => {
  const notice = page.locator('kx-withdraw-amount kx-notification');
  const startAt = async (type: string) => {
    await visit(page, `/accounts/transactions/${type}?lkMode=lk2`);
    await expect(page.locator('kx-money-start')).toContainText('USD');
    await button(page, 'Continue').click();
  };
  await logInMember(page, 'funds@orvexa.test');
  await startAt('withdraw');
  await expect(page.getByLabel('IBAN:')).toHaveValue(/^DE02/);
  await page.locator('kx-withdraw-bank').getByRole('button', { name: 'Continue' }).click();

  // Three ways of not knowing the outcome: the broker books but its answer is lost, the answer is
  // empty and no JSON, or it says ok without any data. Only the first reaches the broker, so just
  // one withdrawal of 250.50 exists afterwards.
  const answers: ((route: Route) => Promise<void>)[] = [
    (route) => route.fetch().then(() => route.abort()),
    (route) => route.fulfill({ body: '' }),
    (route) => route.fulfill({ json: { code: 'ok', msg: '' } }),
  ];
  for (const answer of answers) {
    await page.route(WITHDRAWAL, answer, { times: 1 });
    // A decimal comma is accepted and becomes a point. The net amount of 248 is 250.5 less a
    // commission of 2.5.
    await amountField(page).fill('250,5');
    await expect(amountField(page)).toHaveValue('250.5');
    await expect(page.getByText('248 USD')).toBeVisible();
    await button(page, 'Withdraw').click();
    await expect(notice).toContainText('Check before you try');
  }
  // the first one is under way
  await button(page, 'Maximum').click();
  await button(page, 'Withdraw').click();
  await expect(notice).toContainText('The free margin is too low');

  // Held until the client has left the withdrawal, so the result arrives when its screen no longer
  // exists and has to be told elsewhere.
  const withdraw = await heldBack(page, WITHDRAWAL);
  await amountField(page).fill('333');
  await button(page, 'Withdraw').click();
  await page.locator('kx-withdraw-amount kx-back-button').click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  withdraw();
  await expect(page.getByText('Withdrawal requested', { exact: true })).toBeVisible();

  await startAt('deposit');
  const deposit = await heldBack(page, '**/v1/wallet/*/deposit');
  await button(page, '1000 USD').click();
  await button(page, 'Continue').last().click();
  await page.goBack();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await visit(page, '/home');
  deposit();
  await expect(page.locator('kx-toast-stack')).toContainText('Now transfer the money');
  // The late answer may only show a message; it must not pull the client away from where he has
  // gone.
  await expect(page).toHaveURL(/home/);

  await visit(page, '/accounts/real-open?platform=ovx&lkMode=lk2');
  const open = await heldBack(page, '**/v1/wallet/account');
  await button(page, 'Confirm').click();
  await visit(page, '/home');
  open();
  await expect(page.locator('kx-toast-stack')).toContainText('Your account is open');

  await visit(page, '/accounts/transactions?lkMode=lk2');
  // toBeVisible fails when a locator matches several rows, so this also proves that none of the
  // three amounts was booked twice.
  for (const amount of ['333.00', '250.50', '1000.00'])
    await expect(rows(page).filter({ hasText: amount })).toBeVisible();
});
