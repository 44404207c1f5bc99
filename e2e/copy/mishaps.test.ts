/*
 * Drives the copy trading pages through awkward moments: answers that are held back or come late,
 * refused commands, a cut line, a page out of sight and changes made by a second client. The usual
 * path is to arm the broker through its `controls`, act in the page, and wait for the text or
 * button that shows the outcome. Where a command must not go out, or must go out once, `sent`
 * gives the commands to count. Order matters throughout: a refusal or delay is armed before the
 * step that sends the command, and held answers stay held until the test releases them.
 */
import { ResultCode } from '@core/errors/result-code';
import { ArrangementService } from '@sdk/arrangement/arrangement-service';
import { CopyTradeStatus } from '@sdk/trading/enums';
import { TradingService } from '@sdk/trading/trading-service';
import { QUIET } from '../../broker/copy/roster';
import { tapTwice } from '../support/finger';
import { button, show, visit } from '../support/fixtures';
import { openBooks } from '../support/books';
import { enter, expect, test } from '../trading/portfolio-client';
import { accounts, card, enterAsInvestor, expectDialogs, refuseNext, topDialog } from './investor';

/**
 * One handle serves two purposes: `sent` counts the commands by it, and its `id` tells the broker
 * which command to fail or delay.
 */
const {
  tradingSetCopyTradeSubscription: subscribe,
  tradingGetCopyTradeSubscriptions: lookUp,
  tradingCopyTradeSetAccount: saveAccount,
} = TradingService.commands;
const {
  arrangementCopyTradePeriods: loadPeriods,
  arrangementCopyTradeSections: loadSections,
  arrangementCopyTradeProviderCard: loadCard,
} = ArrangementService.commands;

// Closes the dialog between command and answer, once for a refusal and once for a success. The
// toast has to report both, since the dialog that asked is gone.
test('whoever leaves a subscription before the answer reads what became of it', async ({
  page,
  broker,
  sent,
}) => {
  const { controls } = broker;
  const dialog = topDialog(page);
  const toast = page.locator('kx-toast');
  await enterAsInvestor(page, `/copy/trader/${QUIET}`);
  // Holds the answers after the dialog is open and its switch is set, so that just the
  // confirmation is left waiting. It returns with the answers still held: the caller has to
  // release them before a toast can come.
  const leaveWhileSent = async (meanwhile: () => void) => {
    const before = sent(subscribe).length;
    await button(page, 'Subscribe').click();
    await dialog.getByRole('switch').click();
    controls.holdAnswers();
    meanwhile();
    await button(dialog, 'Confirm').click();
    // Escape may follow only once the command is out. Pressed earlier, it could close the dialog
    // with nothing sent, and there would be no late answer to report.
    await expect.poll(() => sent(subscribe).length).toBe(before + 1);
    await page.keyboard.press('Escape');
    await expectDialogs(page, 0);
  };

  await leaveWhileSent(() => refuseNext(controls, subscribe, 'Not today'));
  controls.releaseAnswers();
  await expect(toast).toContainText(['Not today']);
  // The first toast has to go, so that the next expectation can be met by the second answer alone.
  await toast.click();
  await expect(toast).toHaveCount(0);

  await leaveWhileSent(() => {});
  controls.releaseAnswers();
  await expect(toast).toContainText(['Your changes are saved.']);
  await expect(button(page, 'Pause')).toBeVisible();

  // he has accepted the terms by now: with another trader the defaults are ready to be sent
  const before = sent(subscribe).length;
  await page.goto('/copy/trader/90001');
  // The second tap may land on the dialog that has just opened. An enabled "Confirm" with an
  // unchanged count shows that the tap did not send the defaults.
  await tapTwice(button(page, 'Subscribe'));
  await expect(button(dialog, 'Confirm')).toBeEnabled();
  expect(sent(subscribe)).toHaveLength(before);
});

test('from a demo account, nothing replaces a subscription that could not be looked up', async ({
  page,
  broker,
}) => {
  await enterAsInvestor(page, `/copy/trader/${QUIET}`, accounts.demo);
  await button(page, 'Switch account').click();
  await topDialog(page).getByRole('button', { name: /Euros/ }).click();
  // Armed just before the choice of account is confirmed, so that the failure meets the lookup for
  // the new account and is not used up by an earlier one.
  broker.controls.failNext(lookUp.id, ResultCode.ERR_ERROR);
  await topDialog(page).locator('footer ion-button').first().click();
  await expect(button(page, 'Subscribe')).toBeVisible();
  await expectDialogs(page, 0);
});

test('what happens to subscriptions on another device shows at once', async ({ page, broker, sent }) => {
  await enter(page, `/copy/trader/${QUIET}`);
  await expect(button(page, 'Pause')).toBeVisible();
  const books = await openBooks(broker.controls);
  const investor = books.account().id!;
  // Nobody waits for the answer here. The page itself is the proof, so each change is followed by
  // an expectation on its button before the next one is made.
  const change = (status: CopyTradeStatus) =>
    books.trading.tradingSetCopyTradeSubscription({ investor, trader: QUIET, status }).subscribe();
  change(CopyTradeStatus.Paused);
  await expect(button(page, 'Resume')).toBeVisible();
  change(CopyTradeStatus.Unset);
  await expect(button(page, 'Subscribe')).toBeVisible();
  change(CopyTradeStatus.Active);
  await expect(button(page, 'Pause')).toBeVisible();

  // also what happened while nobody looked, or while the page was loading
  change(CopyTradeStatus.Paused);
  await expect(button(page, 'Resume')).toBeVisible();
  // The page shows "Resume" when it is hidden, so "Pause" after its return can come only from the
  // change made in between.
  await show(page, false);
  change(CopyTradeStatus.Active);
  await show(page, true);
  await expect(button(page, 'Pause')).toBeVisible();
  change(CopyTradeStatus.Paused);
  await expect(button(page, 'Resume')).toBeVisible();
  // Counted before the reload, so that the poll can tell the request of the new page from earlier
  // ones. With the card's answer a second late, the change to active falls between the request and
  // its answer.
  const loads = sent(loadCard).length;
  broker.controls.answerLate(1000, loadCard.id);
  await page.reload();
  await expect.poll(() => sent(loadCard).length).toBeGreaterThan(loads);
  change(CopyTradeStatus.Active);
  await expect(button(page, 'Pause')).toBeVisible();
  broker.controls.answerLate(0);

  await page.goto('/copy/overview/subscriptions');
  const traders = page.locator('kx-copy-widget-rating a');
  await expect(traders.first()).toBeVisible();
  // A promise settles once, so the first list that arrives is the one used, whatever the stream
  // does afterwards.
  const running = await new Promise<{ trader: number | null }[]>((done) =>
    books.trading.tradingGetCopyTradeSubscriptions({ investor }).subscribe(done),
  );
  // Ends all the listed subscriptions from the other client. The overview has to empty itself
  // while it is open, without a reload.
  for (const { trader } of running)
    books.trading
      .tradingSetCopyTradeSubscription({ investor, trader: trader!, status: CopyTradeStatus.Unset })
      .subscribe();
  await expect(page.getByText("You don't follow anyone yet")).toBeVisible();
  books.close();
});

test('a dialog changes no subscription that has changed elsewhere since it opened', async ({
  page,
  books,
  sent,
}) => {
  const dialog = topDialog(page);
  const investor = books.account().id!;
  const change = (status: CopyTradeStatus) =>
    books.trading.tradingSetCopyTradeSubscription({ investor, trader: QUIET, status }).subscribe();
  await enter(page, `/copy/trader/${QUIET}?origin=subscriptions&from=subscriptions`);
  await button(page, 'Pause').click();
  await expect(button(dialog, 'Pause')).toBeEnabled();
  change(CopyTradeStatus.Unset);
  await expect(dialog).toContainText('This subscription has changed in the meantime');
  await expect(button(dialog, 'Pause')).toBeDisabled();
  // A disabled button must not be got round with the keyboard: Enter may not send the command
  // either.
  await page.keyboard.press('Enter');
  await button(dialog, 'Back').last().click();
  await expectDialogs(page, 0);

  // The same the other way round: the dialog offers a new subscription, and one appears elsewhere
  // before it is confirmed.
  await button(page, 'Subscribe').click();
  await expect(button(dialog, 'Confirm')).toBeEnabled();
  change(CopyTradeStatus.Active);
  await expect(button(dialog, 'Confirm')).toBeDisabled();
  // Both changes went out through `books`, so zero here means that the page itself sent nothing
  // from either dialog.
  expect(sent(subscribe)).toHaveLength(0);
});

test('a finger on a trader opens him, though his result follows the prices meanwhile', async ({
  page,
  broker,
}) => {
  await enter(page, '/copy/overview/subscriptions');
  const result = card(page, 'Patient Capital').locator('kx-rating-figure');
  // Kept to make sure that the figure really is redrawn between press and release. A browser gives
  // an element its click only if it is still there for both, so a row rebuilt by the price would
  // lose the tap.
  const before = await result.innerText();
  await result.hover();
  await page.mouse.down();
  broker.controls.movePrice('XAUUSD', 9000);
  await expect(result).not.toHaveText(before);
  await page.mouse.up();
  await expect(page).toHaveURL(/trader\/90017/);
});

test('one refusal leaves copy trading and its contest with a way to try again', async ({ page, broker }) => {
  // One refusal is armed before each of the three addresses is opened. It is spent on the first
  // load, so "Try again" gets a proper answer.
  broker.controls.failNext(loadPeriods.id, ResultCode.ERR_ERROR);
  await enter(page, '/copy/overview/top');
  await button(page, 'Try again').click();
  await expect(card(page, 'Patient Capital').first()).toBeVisible();

  broker.controls.failNext(loadPeriods.id, ResultCode.ERR_ERROR);
  await page.goto('/copy/trader/90001');
  await button(page, 'Try again').click();
  await expect(button(page, 'All time').first()).toBeVisible();

  broker.controls.failNext(loadSections.id, ResultCode.ERR_ERROR);
  await page.goto('/copy/rating-contest');
  await button(page, 'Try again').click();
  await expect(page.locator('kx-copy-widget-rating').first()).toBeVisible();
});

test('nobody is asked to load a trader again who is gone', async ({ page }) => {
  await enter(page, '/copy/trader/99999');
  await expect(page.getByRole('alert')).toContainText('This trader is no longer here');
  await expect(button(page, 'Try again')).toHaveCount(0);
  await button(page, 'Top').click();
  await expect(card(page, 'Patient Capital').first()).toBeVisible();
});

test("a trader's page that opens while the client changes accounts is for the new one", async ({
  page,
  broker,
}) => {
  await enterAsInvestor(page, '/accounts');
  const demo = page.locator('kx-account-card', { hasText: `${accounts.demo}` });
  await expect(demo).toBeVisible();
  // Held from before the tap, so that the change of account is still under way when the trader's
  // page opens. "Top" shows that the page is there, and "Switch account", which a demo account
  // gets, is expected after the release.
  broker.controls.holdAnswers();
  await demo.click();
  await visit(page, `/copy/trader/${QUIET}`);
  await expect(button(page, 'Top')).toBeVisible();
  broker.controls.releaseAnswers();
  await expect(button(page, 'Switch account')).toBeVisible();
});

test('the fees go to the account that is published', async ({ page, broker, sent }) => {
  const dialog = topDialog(page);
  await enterAsInvestor(page, '/copy/overview/mystrategy');
  await button(page, 'Publish a strategy').click();
  await dialog.getByLabel('Strategy name').fill('Mine');
  await dialog.getByLabel('Description').fill('All my own work');
  // another device's choice, or a change that was under way
  await page.evaluate(
    (id) => localStorage.setItem('CapacitorStorage.app_current_account', String(id)),
    accounts.demo,
  );
  // The app has to connect anew while its storage names the demo account, 70034. The dialog was
  // opened for 70028 and has to stay with that one.
  broker.controls.cut();
  await button(dialog, 'Next').click();
  await dialog.getByRole('button', { name: /No commission/ }).click();
  await button(dialog, 'Performance fee').click();
  await button(dialog, 'Next').click();
  await dialog.getByRole('switch').click();
  await dialog.getByLabel(/Minimum equity/).fill('150');
  await button(dialog, 'Confirm').click();
  await expect.poll(() => sent(saveAccount)).toHaveLength(1);
  // Looks at the values, not at the field names: exactly two fields of the command must hold
  // "70028", and a mix of 70028 and 70034 would leave one.
  expect(
    Object.values(sent(saveAccount)[0]!).filter((value) => value === `${accounts.dollars}`),
  ).toHaveLength(2);
});

test('what is saved late stays with its account', async ({ page, broker }) => {
  const dialog = topDialog(page);
  const toast = page.locator('kx-toast');
  // Leaves the dialog first and waits until it is gone, since it would cover the account cards.
  // The answer that was delayed before the call is still on its way when the new page opens.
  const goOnWith = async (account: string, address: string) => {
    await page.keyboard.press('Escape');
    await expectDialogs(page, 0);
    await visit(page, '/accounts');
    await page.locator('kx-account-card', { hasText: account }).click();
    await visit(page, address);
  };
  await enterAsInvestor(page, '/copy/overview/mystrategy');
  await button(page, 'Publish a strategy').click();
  await dialog.getByLabel('Strategy name').fill('Mine');
  await dialog.getByLabel('Description').fill('All my own work');
  await button(dialog, 'Next').click();
  await button(dialog, 'Next').click();
  await dialog.getByRole('switch').click();
  await dialog.getByLabel(/Minimum equity/).fill('150');
  broker.controls.answerLate(6000, saveAccount.id);
  await button(dialog, 'Confirm').click();
  await goOnWith('Euros', '/copy/overview/mystrategy');
  // Asked before and after the toast. The second time matters most: the late answer for the dollar
  // account must not turn the euro account into one with a strategy.
  await expect(button(page, 'Publish a strategy')).toBeVisible();
  await expect(toast).toContainText(['Your changes are saved.']);
  await expect(button(page, 'Publish a strategy')).toBeVisible();
  await toast.click();

  // The same with a subscription, now from euros to dollars: the trader's page of the dollar
  // account must still offer "Subscribe" after the late answer.
  await visit(page, `/copy/trader/${QUIET}`);
  await button(page, 'Subscribe').click();
  broker.controls.answerLate(6000, subscribe.id);
  await button(dialog, 'Confirm').click();
  await goOnWith('Dollars', `/copy/trader/${QUIET}`);
  await expect(button(page, 'Subscribe')).toBeVisible();
  await expect(toast).toContainText(['Your changes are saved.']);
  await expect(button(page, 'Subscribe')).toBeVisible();
});
