/*
 * Follows push notifications from the device's registration to the screen that a tap on them
 * opens. A push is a plain object whose type selects the screen, with ids of an account, deal,
 * order or watchlist where needed. The tests send it to a running app, a sleeping one, one that
 * has only begun to load, and one without a login. Deals and accounts come from the broker's
 * books, so the expected addresses and texts are derived from the same data as the pushes.
 */
import { WatchlistVisibility } from '@sdk/instruments/watchlist';
import { Decimal } from '@core/codec/decimals';
import { instanceId } from '../../broker/ids';
import { firstValueFrom as one } from 'rxjs';
import { logIn, submitLogin } from '../support/session';
import { stored } from '../support/storage';
import { ticketOn } from '../trading/order-ticket';
import { expect, test } from '../trading/portfolio-client';
import { logOf, sentBy, usedPhone } from './used-phone';

test('the token reaches the server, and a push in the foreground shows once and opens its screen', async ({
  page,
}) => {
  const phone = await usedPhone(page);
  // Set up before the login, because it sees only the sockets that are opened after it.
  const hasSent = sentBy(page);
  await logIn(page);
  await expect
    .poll(() => phone.callsOf('PushNotifications.createChannel'))
    .toMatchObject([{ id: 'pop-notifications' }]);
  await phone.emit('PushNotifications', 'registration', { value: 'device-token' });
  await expect.poll(() => hasSent('device-token')).toBe(true);

  const data = { type: 'splits' };
  // While the app is inactive the system shows the push itself, so the app must not add its own.
  // The list expected below has one entry, and a notification for this push would be a second.
  await phone.setActive(false);
  await phone.emit('PushNotifications', 'pushNotificationReceived', { title: 'Shown by Android', data });
  await phone.setActive(true);
  await phone.emit('PushNotifications', 'pushNotificationReceived', {
    title: 'Split',
    body: 'Tomorrow',
    data,
  });
  await expect
    .poll(() => phone.callsOf('LocalNotifications.schedule'))
    .toMatchObject([
      { notifications: [{ title: 'Split', body: 'Tomorrow', extra: data, channelId: 'pop-notifications' }] },
    ]);
  await phone.emit('LocalNotifications', 'localNotificationActionPerformed', {
    notification: { extra: data },
  });
  await expect(page).toHaveURL(/\/events\/list\/splits/);
});

test('a refused permission registers nothing', async ({ page }) => {
  // Both the question and the look at the present state answer with a refusal, so neither way
  // leads to a registration.
  const refused = () => ({ receive: 'denied' });
  const phone = await usedPhone(
    page,
    { PushNotifications: { requestPermissions: refused, checkPermissions: refused } },
    'ios',
  );
  const log = logOf(page);
  await page.goto('/home');
  // The log line shows that the app has dealt with the refusal. Without this wait, the empty list
  // would prove nothing.
  await expect.poll(() => log).toContain('INFO: Push declined');
  expect(phone.callsOf('PushNotifications.register')).toEqual([]);
});

test('a push starts the app on its screen, and closes whatever is open', async ({ page }) => {
  const phone = await usedPhone(page);
  await page.goto('/', { waitUntil: 'commit' });
  await phone.tapPush({ type: 'chart', symbol: 'AAPL.nq' });
  await expect(page).toHaveURL(/\/chart\/view\/AAPL\.nq\?from=watchlists/);
  await expect(page.locator('kx-chart canvas').first()).toBeVisible();

  // never another instrument's
  await phone.tapPush({ type: 'chart', symbol: 'GONE', feedId: '1' });
  // The chart of AAPL.nq was open until now. An unknown symbol has to remove it, or the old prices
  // would pass for those of the push.
  await expect(page.getByRole('alert')).toContainText('could not be loaded');
  await expect(page.locator('kx-chart')).toHaveCount(0);
  await phone.tapPush({ type: 'chart', symbol: 'AAPL.nq' });

  await page.getByRole('button', { name: 'Search' }).click();
  await page.getByRole('button', { name: 'Filters' }).click();
  // Two dialogs lie on top of each other, the search and its filters, and the next push must close
  // both.
  await expect(page.locator('ion-modal.show-modal')).toHaveCount(2);
  await phone.tapPush({ type: 'third_party', returnUrl: '/home', link: 'https://news.example/1' });
  await expect(page).toHaveURL(/\/home$/);
  await expect(page.locator('ion-modal')).toHaveCount(0);

  // The screen in returnUrl is opened although the link is not. The list of opened addresses still
  // holds just the news from before.
  await phone.tapPush({ type: 'third_party', returnUrl: '/login', link: 'javascript:alert(1)' });
  await expect(page.getByLabel('E-mail')).toBeVisible();
  expect(phone.callsOf('Browser.open')).toEqual([{ url: 'https://news.example/1' }]);
});

test('a guest is led through the login to the push’s account, and a client to another one', async ({
  page,
  books,
}) => {
  const phone = await usedPhone(page);
  const [demo, main] = [books.account('Practice'), books.account('Main')];
  const [demoDeal, mainDeal] = [(await books.deals('Practice'))[0]!, (await books.deal('GER40'))!];
  await page.goto('/home');
  // Nobody is logged in yet, so the push has to be kept through the login and then also select the
  // demo account.
  await phone.tapPush({ type: 'deal', acc: String(demo.id), deal: demoDeal.id, deal_id: demoDeal.id });
  await submitLogin(page);
  await expect(page).toHaveURL(new RegExp(`/positions/deal/${demoDeal.id}`));
  await expect(page.getByText(demoDeal.instrument!).first()).toBeVisible();
  expect(await stored(page, 'app_current_account')).toBe(String(demo.id));

  // the tap comes while the app is still asleep
  await phone.setActive(false);
  await phone.tapPush({ type: 'deal', acc: String(main.id), deal: mainDeal.id, deal_id: mainDeal.id });
  await phone.setActive(true);
  await expect(page).toHaveURL(new RegExp(`/positions/deal/${mainDeal.id}`));
  await expect(page.getByText('GER40').first()).toBeVisible();

  // Names no account, so the address opened has to carry the current one, which the push before
  // has changed to Main.
  await phone.tapPush({ type: 'deposit' });
  await expect(page).toHaveURL(/\/home$/);
  await expect
    .poll(() => phone.callsOf('Browser.open'))
    .toEqual([{ url: expect.stringContaining(String(main.id)) }]);
  await expect.poll(() => stored(page, 'app_current_account')).toBe(String(main.id));
});

test('a client comes to his order from a cold start, and to the ticket, the news and a list', async ({
  page,
  books,
}) => {
  const phone = await usedPhone(page);
  const ticket = ticketOn(page);
  // Places a real limit order to buy 2 contracts at 20 with two decimals, and returns the push for
  // it. The ticket later shows that price as 20.00.
  const orderOf = async (name: string, instrument: string) => {
    const accountId = books.account(name).id!;
    const request = { accountId, instrument, contracts: 2, price: new Decimal(20, 2), feedId: 1 };
    const { orderId } = await one(
      books.trading.tradingOrder({ ...request, direction: 'buy', type: 'limit' }),
    );
    return { type: 'order', acc: String(accountId), order: orderId };
  };
  // Both orders exist before the app logs in, and the second belongs to an account that is not the
  // current one when its push is tapped.
  const [own, ofAnotherAccount] = [await orderOf('Main', 'WTI'), await orderOf('Euro', 'NVDA.nq')];
  await logIn(page);
  // Loads the app anew with the session of the login kept, and goes on before it has started.
  await page.goto('/', { waitUntil: 'commit' });
  await phone.tapPush(own);
  await ticket.expectInstrument('WTI');
  await expect(ticket.field('Order price')).toHaveValue('20.00');

  await phone.tapPush({ type: 'order_new', symbol: 'TSLA.nq' });
  await ticket.expectInstrument('TSLA.nq');
  await phone.tapPush({ type: 'order_new', symbol: 'EURUSD', feedId: '1' });
  await ticket.expectInstrument('EURUSD');
  await expect(ticket.place).toBeEnabled();

  await phone.tapPush({ type: 'news', symbol: 'AAPL.nq', link: 'https://news.example/2' });
  await expect(page.locator('kx-instrument-news').first()).toContainText('Apple');
  expect(phone.callsOf('Browser.open')).toEqual([{ url: 'https://news.example/2' }]);

  // The id is computed from the list's name and visibility with the broker's own function, so no
  // fixed id has to be kept here.
  await phone.tapPush({
    type: 'wl_view',
    wlIdHex: instanceId('watchlist', 'Major Pairs', WatchlistVisibility.Margin).toHexString(),
  });
  await expect(page.locator('kx-watchlist h1')).toHaveText('Major Pairs');

  // The commission in EUR shows that the ticket has moved to the Euro account.
  await phone.tapPush(ofAnotherAccount);
  await expect(page.getByText('Commission, EUR')).toBeVisible();
});

test('a client’s pushes open their screens from a cold start', async ({ page, books }) => {
  // Triples the time limit, as the app is started four more times after the login.
  test.slow();
  const phone = await usedPhone(page);
  const demoId = books.account('Practice').id!;
  const deal = (await books.deals('Practice'))[0]!;
  const wlIdHex = instanceId('watchlist', 'Indices', WatchlistVisibility.Margin).toHexString();
  // Each row holds a push, the element it should lead to and a text expected in it.
  const screens = [
    [{ type: 'order_new', symbol: 'XAUUSD' }, 'kx-order-new', 'XAUUSD'],
    [
      { type: 'deal', acc: String(demoId), deal: deal.id, deal_id: deal.id },
      'kx-system-deal',
      deal.instrument!,
    ],
    [{ type: 'news', symbol: 'TSLA.nq', link: 'https://news.example/1' }, 'kx-order-new', 'TSLA.nq'],
    [{ type: 'wl_view', wlIdHex }, 'kx-watchlist h1', 'Indices'],
  ] as const;
  await logIn(page);

  for (const [push, screen, text] of screens) {
    // Loaded again for each push, so that none profits from a screen the previous one has opened.
    await page.goto('/', { waitUntil: 'commit' });
    await phone.tapPush(push);
    // The type is given as the message, so a failure tells which row it belongs to.
    await expect(page.locator(screen), push.type).toContainText(text);
  }
  expect(phone.callsOf('Browser.open')).toEqual([{ url: 'https://news.example/1' }]);
});
