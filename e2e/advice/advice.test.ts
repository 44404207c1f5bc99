/*
 * Drives the automated advice in a browser against a broker whose answers can be refused, held,
 * delayed or cut: questions, proposed portfolios, and the start and closing of a plan. A test
 * usually logs in through atHub, goes on with enter and then checks headings, addresses and the
 * requests that were sent. The lists from requestsOf keep growing while the page works, so they
 * are set up before the steps they have to count.
 */
import { ResultCode } from '@core/errors/result-code';
import { CMD_USER_AUTHORIZE } from '@core/network/message-ids';
import { REFUSED, noDialog, switchAccount } from '../market/market-client';
import { tapTwice } from '../support/finger';
import { button, expect, test, visit } from '../support/fixtures';
import { onPhone } from '../support/phone';
import { requestsOf } from '../support/requests';
import { atHome, logOut, submitLogin } from '../support/session';
import { store } from '../support/storage';
import { openBooks } from '../support/books';
import {
  answer,
  atHub,
  begin,
  closePlan,
  enter,
  heading,
  legend,
  option,
  terms,
  toast,
} from './advice-client';

const [UPDATE, QUESTIONS, PORTFOLIOS, SELECT, PORTFOLIO] = [3009, 3041, 3042, 3043, 3044];

test('a client answers, compares, starts a plan once and finds it again', async ({ page, broker }) => {
  const starts = requestsOf(page, SELECT);
  await atHub(page);
  await enter(page);
  await expect(button(page, 'Start')).toBeDisabled();
  await begin(page);
  await expect(button(page, 'Continue')).toBeDisabled();
  // Places count from 0; the five entries answer Question 1 to Question 5.
  await answer(page, [0, 0, 1, 1, 1]);
  await expect(heading(page, 'Bonds and dividends')).toBeVisible();
  await expect(legend(page).last()).toHaveText(/^CASH\s*0\.5%$/);

  await button(page, 'Back').click();
  await expect(option(page, 1)).toHaveAttribute('aria-pressed', 'true');
  await button(page, 'Back').click();
  // The first Back led to Question 5, with its answer still pressed, the second to Question 4. So
  // the answers 0, 0, 1, 1, 1 become 0, 0, 1, 3, 2.
  await answer(page, [3, 2], 4);
  await expect(heading(page, 'Balanced')).toBeVisible();
  // An array wants exactly one item for each entry, in this order: four parts, 20 + 40 + 30 + 10 =
  // 100.
  await expect(legend(page)).toHaveText([/^GER40\s*20%/, /40%/, /30%/, /10%/]);
  await expect(page.locator('tbody tr')).toHaveCount(5);
  await button(page, 'Go to slide 2').click();
  await expect(heading(page, 'Balanced')).toHaveCount(0);

  const details = page.locator('ion-modal');
  await button(page, 'More details').click();
  await expect(details.locator('tbody tr')).toHaveCount(10);
  await expect(details.locator('tbody')).toBeVisible();
  // the slides behind the dialog stay where they are
  await page.keyboard.press('ArrowLeft');
  // Going back in the history closes the dialog and keeps the slide, so the details opened next
  // still belong to Global growth.
  await page.goBack();
  await noDialog(page);
  await button(page, 'More details').click();
  await details.getByRole('button', { name: 'Select' }).click();
  await expect(page.locator('kx-vexoadvising-finalize')).toContainText('Global growth');

  broker.controls.failNext(SELECT, REFUSED);
  await button(page, 'Start').click();
  await expect(toast(page, 'Your plan was not started')).toBeVisible();
  broker.controls.holdAnswers();
  // With the answers held, the second click lands while the first start is still open. The refused
  // start was the first request, so the double click may add just one: 2 in all.
  await button(page, 'Start').dblclick();
  await expect.poll(() => starts.length).toBe(2);
  broker.controls.releaseAnswers();
  await expect(page).toHaveURL(/\/watchlists/);
  await expect(page.getByText('Global growth').first()).toBeVisible();
  await expect(page.getByText('Microsoft Corporation')).toBeVisible();
  // Counted again at the end, since the poll above would have passed before a late third request.
  expect(starts).toHaveLength(2);

  await button(page, 'More').click();
  await enter(page);
  await expect(heading(page, 'Global growth')).toBeVisible();
  await expect(page.locator('kx-deal-item')).toHaveText([/TSLA/, /GER40/]);
  await page.locator('kx-deal-item').first().click();
  await button(page, 'Automated advice').click();
  await expect(heading(page, 'Global growth')).toBeVisible();
  await button(page, 'Back').click();
  await expect(page).toHaveURL('/more');
});

test('its address leads a guest to the login and a client to the questions, however slow the login is', async ({
  page,
  broker,
}) => {
  // Set before the page is opened: with a late answer, the page has to remember the address it was
  // asked for until the login is through.
  broker.controls.answerLate(2000, CMD_USER_AUTHORIZE);
  await page.goto('/vexoadvising');
  await submitLogin(page);
  await expect(terms(page)).toBeVisible();
  await page.reload();
  await expect(terms(page)).toBeVisible();
});

test('a toast covers none of the buttons at the foot of a screen', async ({ page, broker }) => {
  const books = await openBooks(broker.controls);
  await atHub(page);
  await enter(page);
  await expect(terms(page)).toBeVisible();
  await books.open('TSLA.nq', 'buy', 1);
  const told = toast(page, 'Position opened');
  // The gap between the lower edge of the toast and the upper edge of the footer, measured anew at
  // each poll. A toast at y = 500 with a height of 60 above a footer at y = 600 gives 40; an
  // overlap gives a negative number.
  const room = async () => {
    const [{ y, height }, bar] = [(await told.boundingBox())!, (await page.locator('footer').boundingBox())!];
    return bar.y - (y + height);
  };
  // it comes in from below
  await expect.poll(room).toBeGreaterThan(0);
  books.close();
});

test('a plan outlasts a look at others and a refused closing, and gives way to a new one', async ({
  page,
  broker,
}) => {
  await atHub(page, 'Euro account');
  await enter(page);
  // This account holds a plan already, so enter led to the plan and not to the questions.
  await button(page, 'Choose another portfolio').click();
  await button(page, 'Go to slide 2').click();
  await button(page, 'Back').click();
  await expect(heading(page, 'Global growth')).toBeVisible();

  broker.controls.failNext(UPDATE, REFUSED);
  await closePlan(page);
  // The click waits for the toast, so it proves that the refusal was told, and also takes the
  // toast out of the way.
  await toast(page, 'Your plan was not closed').click();
  await button(page, 'Back').click();
  await enter(page);
  await button(page, 'Close the plan').click();
  await expect(page.getByText('you answer the questions again')).toBeVisible();
  // Leaves the confirmation without an answer; the heading below shows that the plan goes on.
  await page.goBack();
  await noDialog(page);
  await expect(heading(page, 'Global growth')).toBeVisible();
  await closePlan(page);
  // begin clicks the checkbox, so one still ticked from before would be unticked by it.
  await expect(terms(page)).not.toBeChecked();
  await begin(page);
  await answer(page, [0, 0, 0, 0, 0]);
  await expect(heading(page, 'Cautious')).toBeVisible();
  await button(page, 'Select').click();
  await button(page, 'Start').click();
  await expect(page).toHaveURL(/\/watchlists/);
  // While a plan runs, the address of the proposals leads to the plan itself.
  await page.goto('/vexoadvising/portfolios');
  await expect(page).toHaveURL(/\/vexoadvising\/view\//);
  await expect(heading(page, 'Cautious')).toBeVisible();
  await expect(page.getByText('You hold none yet')).toBeVisible();
});

test('nobody starts a portfolio unseen, or by a double tap', async ({ page, broker }) => {
  const starts = requestsOf(page, SELECT);
  await atHub(page);
  await enter(page);
  await begin(page);
  await answer(page, [3, 3, 2, 3]);
  // The fifth answer is given by hand, because its Continue is to be clicked twice while the
  // answers are held. The second click must not choose a portfolio on the screen that follows.
  await option(page, 2).click();
  broker.controls.holdAnswers();
  await button(page, 'Continue').dblclick();
  broker.controls.releaseAnswers();
  await expect(heading(page, 'Bold')).toBeVisible();
  await expect(button(page, 'Select')).toBeEnabled();
  // The two taps are tied to the arrival of the last screen. Neither may reach its Start button,
  // which the empty list of starts proves.
  await tapTwice(button(page, 'Select'), () => page.locator('kx-vexoadvising-finalize').waitFor());
  await expect(page.locator('kx-vexoadvising-finalize')).toContainText('Bold');
  await expect(button(page, 'Start')).toBeEnabled();
  expect(starts).toHaveLength(0);

  await button(page, 'Back').click();
  await expect(heading(page, 'Bold')).toBeVisible();
  await page.goBack();
  // Back from the result stands Question 5. Answering it again asks for the portfolios anew, this
  // time in vain, and then nothing can be started.
  broker.controls.failNext(PORTFOLIOS, REFUSED);
  await answer(page, [0], 5);
  await expect(page.getByText('There is no portfolio to show')).toBeVisible();
  await button(page, 'Select').click();
  await expect(page.getByText('None selected')).toBeVisible();
  await expect(button(page, 'Start')).toBeDisabled();
});

test('another portfolio is chosen by the stored answers, whatever was begun beside the plan', async ({
  page,
}) => {
  const phone = await onPhone(page);
  await store(page, { app_onboarding_flag: 'Y' });
  const asked = requestsOf(page, PORTFOLIOS);
  await atHub(page, 'Euro account');
  await enter(page);
  const choose = async () => {
    await button(page, 'Choose another portfolio').click();
    await expect(button(page, 'Go to slide 2')).toBeVisible();
    await button(page, 'Back').click();
    await expect(heading(page, 'Global growth')).toBeVisible();
  };
  await choose();
  await phone.pressBack();
  await begin(page);
  await option(page, 0).click();
  await button(page, 'Back').click();
  await expect(terms(page)).toBeChecked();
  await button(page, 'Back').click();
  await choose();
  // One request for each call of choose. Both have to carry the same answers, although a new round
  // was begun in between with another option taken.
  expect(asked).toHaveLength(2);
  expect(asked[1]).toEqual(asked[0]);
});

test('a cut line is told of; loads go on, and a start is not sent again', async ({ page, broker }) => {
  const starts = requestsOf(page, SELECT);
  // Orders the cut before the action that sends the command. The last toast is taken because an
  // earlier one with the same words may still be shown, and the check refuses more than one match.
  const cutDuring = async (command: number, told: string, act: () => Promise<void>) => {
    broker.controls.cutAt(command);
    await act();
    await expect(toast(page, told).last()).toBeVisible();
  };
  await atHub(page);
  await cutDuring(QUESTIONS, 'could not be loaded', () => enter(page));
  await begin(page);
  await answer(page, [3, 3, 2, 3]);
  await cutDuring(PORTFOLIOS, 'could not be loaded', () => answer(page, [2], 5));
  await expect(heading(page, 'Bold')).toBeVisible();
  await button(page, 'Select').click();
  await cutDuring(SELECT, "don't know whether your plan was started", () => button(page, 'Start').click());
  await expect(page.locator('ion-spinner')).toHaveCount(0);
  // Dismissed here, so that the same words further down can come from the second start alone. A
  // start that times out is as open in its outcome as one whose line is cut.
  await toast(page, "don't know whether your plan was started").click();
  await expect(toast(page, "don't know whether your plan was started")).toHaveCount(0);
  broker.controls.failNext(SELECT, ResultCode.ERR_TIMEOUT);
  await button(page, 'Start').click();
  await expect(toast(page, "don't know whether your plan was started")).toBeVisible();

  // Loading the plan is cut too, and still ends with its position on the screen, since a load can
  // be repeated without harm.
  broker.controls.cutAt(PORTFOLIO);
  await page.reload();
  await expect(page.locator('kx-deal-item')).toHaveText([/TSLA/]);
  await cutDuring(UPDATE, "don't know whether your plan was closed", () => closePlan(page));
  // whoever comes next must not read of it
  await visit(page, '/more');
  await logOut(page);
  await expect(toast(page, "don't know whether your plan was closed")).toHaveCount(0);
  // The cut start and the one that timed out; a repeat by the app itself would make it three.
  expect(starts).toHaveLength(2);
});

test('the ways back lead out, and advice belongs to one account', async ({ page, broker }) => {
  await atHub(page);
  await enter(page);
  await begin(page);
  await answer(page, [0]);
  // One answer has led to Question 2, so the way back passes Question 1 and the intro before it
  // reaches the hub.
  for (const address of ['/vexoadvising/qa/1', '/vexoadvising/intro', '/more']) {
    await button(page, 'Back').click();
    await expect(page).toHaveURL(address);
  }
  await switchAccount(page, 'Practice');
  // The practice account gets no advice, and its address ends on the hub.
  await visit(page, '/vexoadvising');
  await expect(page).toHaveURL('/more');

  await visit(page, '/accounts');
  await expect(page.locator('kx-account-card').first()).toBeVisible();
  // Held while the account is switched, so the advice is opened before the switch has been
  // answered. It still has to show the plan of the account that was chosen.
  broker.controls.holdAnswers();
  await page.locator('kx-account-card', { hasText: 'Euro account' }).click();
  await visit(page, '/vexoadvising');
  broker.controls.releaseAnswers();
  await expect(heading(page, 'Global growth')).toBeVisible();

  await visit(page, '/more');
  await logOut(page);
  await submitLogin(page, 'investor@orvexa.test');
  await atHome(page);
  // The client before had ticked the terms. None of that may pass to this one, who is sent from a
  // later step to terms that are not ticked.
  await visit(page, '/vexoadvising/qa/6');
  await expect(terms(page)).not.toBeChecked();
});
