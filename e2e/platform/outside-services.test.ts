/*
 * Checks what the app exchanges with services outside its own server: analytics, attribution,
 * remote settings and a chat. Each test decides through the deployed configuration which services
 * exist, answers their requests itself or leaves them hanging, and then logs in. What the app has
 * sent is read from the page's data layer, the calls of the faked phone plugins, the frames to the
 * trading server, or the title of the chat's frame. Routes and configuration have to be in place
 * before the page is loaded.
 */
import type { Page } from '@playwright/test';
import { beginLogin, codeField } from '../auth/hands';
import { button, expect, test, visit } from '../support/fixtures';
import { deployWith, firebaseKeys, remoteSettings } from '../support/outside';
import { logIn, submitLogin } from '../support/session';
import { stored } from '../support/storage';
import { logOf, sentBy, usedPhone } from './used-phone';

test.describe('at a first visit', () => {
  test.use({ isFirstVisit: true });

  test('the cookie notice comes once a year, and without keys nothing leaves the machine', async ({
    page,
  }) => {
    const hosts = new Set<string>();
    // Listens before the first page load, so the requests of the start are counted as well.
    page.on('request', (request) => hosts.add(new URL(request.url()).hostname));
    const log = logOf(page);
    // Installed before the page loads, so that the app's timers run on this clock and runFor can
    // move them.
    await page.clock.install();
    await page.goto('/home');
    const notice = page.locator('#cookie-modal');
    await expect(notice.getByRole('link')).toHaveAttribute('href', 'https://www.orvexa.example/cookies');
    // This tap must not dismiss the notice, or there would be no Decline to click next.
    await page.touchscreen.tap(195, 100);
    await notice.getByRole('button', { name: 'Decline' }).click();
    await expect(notice).toHaveCount(0);
    const seenAt = await stored(page, 'app_cookie_time');

    await logIn(page);
    // Gives a notice that comes late three seconds of the page's time to show itself before its
    // absence is checked.
    await page.clock.runFor(3000);
    await expect(notice).toHaveCount(0);
    expect([...hosts].filter((host) => !['127.0.0.1', 'localhost', ''].includes(host))).toEqual([]);
    expect(log.filter((line) => line.startsWith('ERROR'))).toEqual([]);
    expect(await page.evaluate(() => navigator.serviceWorker.getRegistrations())).toEqual([]);

    // The stored time is in seconds, while the clock wants milliseconds. 367 days are 31,708,800
    // seconds, more than a year even when that has 366 days.
    await page.clock.setSystemTime((Number(seenAt) + 367 * 86_400) * 1000);
    await page.reload();
    await expect(notice).toBeVisible();
  });
});

test('in a browser the events reach the library, and the remote settings the login', async ({ page }) => {
  const settings = await remoteSettings(page, {
    config: { '2fa-verification': { sms: { length: { auth: 6 } } } },
  });
  await deployWith(page, { analytics: { ...firebaseKeys, measurementId: 'G-1' } });
  // An empty script stands in for the tag library, so the calls stay queued in window.dataLayer,
  // where the test reads them.
  await page.route('https://www.googletagmanager.com/**', (route) => route.fulfill({ body: '' }));
  await page.route('https://firebase.googleapis.com/**', (route) =>
    route.fulfill({ json: { appId: firebaseKeys.appId, measurementId: 'G-1' } }),
  );
  await page.goto('/login?code=secret');
  await settings.arrived();
  await beginLogin(page, 'sms');
  // Seven digits are typed and six remain, which is the length that the remote settings give for a
  // login by sms.
  await codeField(page).pressSequentially('1234567');
  await expect(codeField(page)).toHaveValue('123456');
  await button(page, 'Back').click();
  await submitLogin(page);
  // Entries of the data layer can be array-like arguments objects, and spreading turns them into
  // arrays that can be compared.
  const events = () => page.evaluate('window.dataLayer?.map((call) => [...call])');
  await expect
    .poll(events)
    .toContainEqual(['event', 'login', expect.objectContaining({ utm_content_first: 'content' })]);
  // The page was opened with ?code=secret, and the pattern ends at /login, so the test fails if
  // the query gets into analytics.
  const startedAt = { page_location: expect.stringMatching(/\/login$/) };
  expect(await events()).toContainEqual(['config', 'G-1', expect.objectContaining(startedAt)]);
});

test('services that never answer hold up no login', async ({ page }) => {
  await deployWith(page, {
    analytics: { ...firebaseKeys, measurementId: 'G-1' },
    chatWidget: 'chat.example',
  });
  // A handler that neither answers nor aborts leaves the request pending for good.
  await page.route('https://**/*', () => {});
  // The load event could wait for those pending requests, so the test goes on from the commit.
  await page.goto('/login', { waitUntil: 'commit' });
  await submitLogin(page);
  await expect(page).toHaveURL(/\/home/);
});

test('a phone tells attribution of a login and the server of its ids, also while analytics fails', async ({
  page,
}) => {
  await remoteSettings(page, {});
  await deployWith(page, { production: true, attribution: { appID: '1', devKey: 'developer' } });
  const phone = await usedPhone(page, {
    FirebaseAnalytics: { logEvent: () => Promise.reject(new Error('broken')) },
    AppUpdate: { getAppUpdateInfo: () => ({ currentVersionName: '4.8.3' }) },
  });
  const hasSent = sentBy(page);
  await logIn(page);
  await expect
    .poll(() => phone.callsOf('AppsFlyerPlugin.logEvent'))
    .toEqual([{ eventName: 'af_login', eventValue: { af_customer_user_id: '10021' } }]);
  expect(phone.callsOf('AppsFlyerPlugin.initSDK')).toMatchObject([{ devKey: 'developer' }]);
  expect(phone.callsOf('AppsFlyerPlugin.setCustomerUserId')).toContainEqual({ cuid: '10021' });
  // The login event is offered four times in all while the plugin rejects it. Object() lets the
  // filter read a name even from a call without an argument.
  const tries = () =>
    phone.callsOf('FirebaseAnalytics.logEvent').filter((event) => Object(event).name === 'login');
  await expect.poll(tries).toHaveLength(4);
  for (const id of ['installation', 'instance']) await expect.poll(() => hasSent(id)).toBe(true);
});

/** A chat whose frame shows what it is told. A look-alike speaks first. */
async function serveChat(page: Page) {
  const frame = (script: string) => ({ contentType: 'text/html', body: `<body><script>${script}</script>` });
  // Both frames send this same message, so its content can't tell the chat from the look-alike.
  // Only where it comes from can.
  const connect = `parent.postMessage({ type: 'connect' }, '*');`;
  await page.route('https://evilchat.example/', (route) => route.fulfill(frame(connect)));
  await page.route('https://frame.chat.example/', (route) =>
    route.fulfill(frame(`onmessage = ({ data }) => (document.title = JSON.stringify(data)); ${connect}`)),
  );
  // The loader adds the second iframe in the onload of the first, which puts the look-alike's
  // message ahead of the real one.
  await page.route('https://chat.example/js/get_loader/LK1/closed/?_=*', (route) =>
    route.fulfill({
      contentType: 'text/javascript',
      body: `const add = (tag, fields) => document.body.append(Object.assign(document.createElement(tag), fields));
        add('div', { id: 'c-external-chat-icon', className: 'c-chat-icon-content' });
        add('iframe', { hidden: true, src: 'https://evilchat.example/', onload: () =>
          add('iframe', { hidden: true, id: 'c-chat-widget-iframe', name: 'chat', src: 'https://frame.chat.example/' }) });`,
    }),
  );
}

test('the chat hears of a login and of its end, and keeps off the chart', async ({ page, broker }) => {
  await deployWith(page, { chatWidget: 'chat.example' });
  await serveChat(page);
  // The real frame writes each message it gets into its title, so this reads the last one. Before
  // there is a frame or a title, the result is null and the poll goes on.
  const told = async () => JSON.parse((await page.frame('chat')?.title()) || 'null') as unknown;
  await logIn(page);
  await expect.poll(told).toEqual({ type: 'restart', user_id: expect.stringMatching(/^auth-10021-[a-z]+$/) });

  await visit(page, '/chart/view');
  await expect(page.locator('#c-external-chat-icon')).toHaveCSS('display', 'none');
  await page.goBack();
  await expect(page.locator('#c-external-chat-icon')).toHaveCSS('display', 'block');

  broker.controls.endSession('trader@orvexa.test');
  await expect.poll(told).toEqual({ type: 'restart', user_id: '' });

  // A full load this time: the icon is added by the loader while the chart is already the screen,
  // and must be hidden there too.
  await page.goto('/chart/view');
  await expect(page.locator('#c-external-chat-icon')).toBeAttached();
  await expect(page.locator('#c-external-chat-icon')).toHaveCSS('display', 'none');
});
