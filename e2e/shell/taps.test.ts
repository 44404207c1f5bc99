/*
 * Tests for touches that land on something other than what the finger aimed at: a button that has
 * just appeared, a row that has moved, a dialog that arrives after its screen was left. For double
 * taps, a table lists for each kind of client a screen, the taps on it and the sending button that
 * the last tap brings up. Each run logs in, starts recording what the page sends, walks through
 * that client's rows and expects the record to stay empty. The other two tests steer the broker or
 * hold back scripts to bring about the awkward moment.
 */
import type { Page } from '@playwright/test';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { TradingService } from '@sdk/trading/trading-service';
import { UsersService } from '@sdk/users/users-service';
import { QUIET } from '../../broker/copy/roster';
import { cards } from '../accounts/screens';
import { expect, test, visit } from '../support/fixtures';
import { boxAtRest, tapTwice } from '../support/finger';
import { hearRequests } from '../support/requests';
import { type Client, clients, idsAt, screens, startAt } from '../support/screens';
import { openBooks } from '../support/books';

const { commands: trading } = TradingService;
const { commands: users } = UsersService;
/** What can't be taken back. */
const SENDING = [
  trading.tradingOrder,
  trading.tradingOrderDelete,
  trading.tradingDealEdit,
  trading.tradingPositionClose,
  trading.tradingSetCopyTradeSubscription,
  trading.tradingSetCopyTradeOffer,
  trading.tradingCopyTradeSetAccount,
  users.userLkCreacteAccount,
  users.userLkCreateDemoAccount,
  users.userEnrollToTraining,
  AccountsService.commands.accountVexoadvisingSelect,
].map(({ id }) => id);

/** What of this the page sends from now on, to either server. */
function watchSending(page: Page): string[] {
  // The caller gets this very array, and the listeners go on filling it after the return, so it
  // can be checked again after each step.
  const sent: string[] = [];
  hearRequests(page, ({ m }) => void (SENDING.includes(m) && sent.push(`command ${m}`)));
  page.on('request', (request) => {
    // Reading over HTTP doesn't count as sending: a POST whose address contains "/get_" or
    // "/resend_code" is passed over, while any other POST is recorded.
    const asks = ['GET', 'OPTIONS'].includes(request.method()) || /\/(get_|resend_code)/.test(request.url());
    if (!asks) sent.push(`${request.method()} ${request.url()}`);
  });
  return sent;
}

const CONFIRM = 'ion-modal :text("Confirm")';
/** Selectors of what is tapped on a screen. The last tap brings something with a button that sends: that comes at the end. */
// prettier-ignore
const ways: Record<Client, [screen: string, ...taps: string[], sends: string][]> = {
  guest: [['seminar', ':text("Book a seat")', ':text("Register")']],
  trader: [
    ['positions', 'kx-deal-item', ':text("Close position")'],
    ['position', ':text("Close position")', CONFIRM],
    ['orders', 'kx-order-item', ':text("Cancel order")'],
    ['order-edit', ':text("Cancel order")', CONFIRM],
    ['order-new', 'kx-trade-button ion-button', CONFIRM],
    ['accounts', ':text("Open a real account")', 'kx-account-real :text("Confirm")'],
    ['accounts', '[aria-label="Open a demo account"]', 'kx-account-demo-modal ion-button'],
    ['copy-trader', ':text("Subscribe")', CONFIRM],
    ['copy-strategy', ':text("Publish a strategy")', 'ion-modal :text("Next")'],
    ['advice-portfolios', ':text("Select")', 'kx-vexoadvising-finalize :text("Start")'],
  ],
  planHolder: [['advice-plan', ':text("Choose another portfolio")', ':text("Select")']],
  member: [
    ['platform-selection', ':text("Confirm")', 'kx-account-real-open :text("Confirm")'],
    ['deposit', ':text("Continue")', 'kx-deposit-amount ion-button'],
    ['withdraw', ':text("Continue")', 'kx-withdraw-bank :text("Continue")'],
    ['withdraw', ':text("Continue")', 'kx-withdraw-bank :text("Continue")', ':text("Maximum")'],
  ],
  unverified: [['verification-steps', ':text("Enter code")', 'kx-email-verification :text("Confirm")']],
};

// Each screen size comes with its own wait in milliseconds, which tapTwice receives as a callback.
for (const [width, height, pause] of [
  [375, 667, 160],
  [390, 763, 390],
] as const) {
  for (const client of Object.keys(ways) as Client[]) {
    test(`a second tap presses nothing that the first has brought: ${client}, ${width} px`, async ({
      page,
      broker,
    }) => {
      // One test walks through all screens of a client, so it gets three times the usual timeout.
      test.slow();
      await page.setViewportSize({ width, height });
      const ids = await idsAt(broker.controls);
      await clients[client](page);
      // Starts after the login, whose own requests would otherwise stand in the list.
      const sent = watchSending(page);
      // The rest pattern makes a new array, so the splice below leaves the table whole for the
      // second screen size.
      for (const [name, ...taps] of ways[client]) {
        // The last two entries are the double tap and the button it brings; what is left is
        // clicked once beforehand. For "positions" nothing is left. For the "withdraw" row with
        // three selectors, "Continue" is clicked first, the "Continue" of the bank form is tapped
        // twice, and "Maximum" has to appear.
        const [last, sends] = taps.splice(-2) as [string, string];
        await test.step(`${name}: ${last}`, async () => {
          await startAt(page, screens[client][name]!, ids);
          for (const selector of taps) await page.locator(selector).first().click();
          await tapTwice(page.locator(last).first(), () => page.waitForTimeout(pause));
          await expect(page.locator(sends).first()).toBeVisible();
          // what was pressed by mistake would be on its way by now
          await page.waitForTimeout(300);
          expect(sent).toEqual([]);
        });
      }
    });
  }
}

test('a finger that is held on a position opens no other one', async ({ page, context, broker }) => {
  const books = await openBooks(broker.controls);
  await clients.trader(page);
  await page.goto('/portfolio/positions');
  const rows = page.locator('kx-deal-item');
  await expect(rows).toHaveCount((await books.deals()).length);
  // Measured once, before the new deal arrives: the finger stays at this point of the screen while
  // the rows move beneath it.
  const { x, y } = await boxAtRest(rows.first());
  const finger = await context.newCDPSession(page);
  // An empty list of points means that the finger is lifted, as the protocol wants no points with
  // touchEnd.
  const touchAt = (touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', {
      type: touchPoints.length ? 'touchStart' : 'touchEnd',
      touchPoints,
    });
  await touchAt([{ x: x + 50, y: y + 20 }]);
  // the copy of this one is there at once; a touch longer than half a second would be no tap
  broker.controls.openDeal(QUIET, 'GBPUSD', 'buy', 100_000);
  // The new row must be in first place before the finger is lifted, or the touch would end on the
  // row where it began.
  await expect(rows.first()).toContainText('GBPUSD');
  await touchAt([]);
  await page.waitForTimeout(1000);
  await expect(page).toHaveURL('/portfolio/positions');
  books.close();
});

test('a dialog that loads slowly stays away from the next screen', async ({ page }) => {
  await clients.trader(page);
  await page.goto('/accounts');
  await expect(cards(page)).toHaveCount(6);
  let arrive = () => {};
  // The executor runs at once, so arrive is already the real resolve function when the route below
  // is set.
  const isWanted = new Promise<void>((resolve) => (arrive = resolve));
  const held: Promise<void>[] = [];
  let isSlow = true;
  // The flag is read when a request comes in. Scripts asked for while it is true wait for
  // arrive(), and later ones pass straight through, so the next screen can load while the dialog's
  // script is still held.
  await page.route('**/*.js', (route) => {
    const loaded = (isSlow ? isWanted : Promise.resolve()).then(() => route.continue());
    held.push(loaded);
    return loaded;
  });
  await page.getByRole('button', { name: 'Open a demo account' }).click();
  // Without a held request at this point, the flag could change before the dialog's script is
  // asked for, and nothing would be late.
  await expect.poll(() => held.length).toBeGreaterThan(0);
  isSlow = false;
  await visit(page, '/more');
  await expect(page.locator('kx-hub-main')).toBeVisible();
  arrive();
  // The held scripts are let go first; the second that follows gives a late dialog the time to
  // show itself.
  await Promise.all(held);
  await page.waitForTimeout(1000);
  await expect(page.locator('ion-modal')).toHaveCount(0);
});
