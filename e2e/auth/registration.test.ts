import type { Page } from '@playwright/test';
import { expect, test } from '../support/fixtures';
import { remoteSettings } from '../support/outside';
import { logInMember, submitLogin } from '../support/session';
import { atHome, button, confirmCode, solveCaptcha, watchCommands } from './hands';

const REGISTER = 1214;
const PASSWORD = 'Abcdefg1!';
const field = (page: Page, label: string) => page.getByLabel(label, { exact: true });
const submit = (page: Page) => page.locator('form > ion-button').click();

async function fillIn(page: Page, email: string) {
  await field(page, 'E-mail').fill(email);
  await field(page, 'First name').fill('Jean-Luc');
  await field(page, 'Last name').fill('Berg');
  await field(page, 'Phone').fill('1234567');
  await page.getByRole('switch').first().click();
}

test('the older form keeps its entries through refusals and a cut, and logs in', async ({ page, broker }) => {
  const sent = watchCommands(page);
  await page.goto('/register');
  await button(page, 'Germany +49').click();
  await page.getByText('Austria +43').click();
  await page.getByText('Seychelles', { exact: true }).click();
  await fillIn(page, 'trader@orvexa.test');
  await page.getByRole('switch').last().click();
  await field(page, 'Last name').fill('Jöran');
  await expect(page.getByText(/Latin/)).toBeVisible();
  await field(page, 'Last name').fill('Berg');
  await submit(page);
  await expect(page.getByText('This e-mail address is registered')).toBeVisible();

  broker.controls.cut();
  broker.controls.setCaptcha(true);
  await field(page, 'E-mail').fill('new@orvexa.test');
  await submit(page);
  await solveCaptcha(page);
  await expect(button(page, 'Austria +43')).toBeVisible();
  const before = sent(REGISTER);
  await field(page, 'Phone').press('Enter');
  await page.keyboard.press('Enter');
  await atHome(page);
  expect(sent(REGISTER)).toBe(before + 1);
  await page.reload();
  await expect(page.getByText('Jean-Luc').first()).toBeVisible();
});

test('a refused automatic login hands over the password', async ({ page, broker }) => {
  await page.goto('/register');
  await fillIn(page, 'new@orvexa.test');
  broker.controls.refuseLogin();
  await submit(page);
  await expect(page.locator('kx-credentials dd')).toHaveText(['new@orvexa.test', /^\w{10}$/]);
  await expect(async () => {
    await button(page, /Log in|Try again/).click({ timeout: 1000 });
    await expect(page).toHaveURL(/home/, { timeout: 3000 });
  }).toPass();
});

test('a jurisdiction with a welcome greets its new client', async ({ page }) => {
  const settings = await remoteSettings(page, { flags: { registration: { welcome: { bz: true } } } });
  await page.goto('/register');
  await settings.arrived();
  await fillIn(page, 'new@orvexa.test');
  await submit(page);
  await expect(page.getByText('Welcome to Orvexa')).toBeVisible();
  await button(page, 'Get started').click();
  await atHome(page);
});

test('a newcomer of the personal area proves address, identity and phone', async ({ page }) => {
  await page.goto('/register?lkMode=lk2');
  await field(page, 'E-mail').fill('new@orvexa.test');
  await field(page, 'Password').fill(PASSWORD);
  await field(page, 'Password').press('Enter');
  await confirmCode(page, '1111');
  await expect(page.getByText('The code is not right')).toBeVisible();
  await confirmCode(page, '1234');
  await expect(page).toHaveURL(/kyc-middle/);
  await button(page, 'Start verification').click();
  await button(page, 'Submit').click();
  await expect(page.getByText('Identities: verified')).toBeVisible({ timeout: 15_000 });

  await page.goto('/verification-steps?lkMode=lk2');
  const phone = page.locator('section', { hasText: 'Phone number' });
  const back = page.locator('kx-ss-pwa-wrapper kx-back-button');
  await phone.click();
  await button(page, 'Fail').click();
  await back.click();
  await expect(phone.locator('ion-icon')).toHaveClass(/text-danger/);
  await expect(back).toHaveCount(0);
  await phone.click();
  await button(page, 'Submit').click();
  await back.click();
  await expect(phone.locator('ion-icon')).toHaveClass(/text-success/, { timeout: 15_000 });
  await expect(page.locator('kx-menu-toolbar')).not.toContainText(/verif/i);
});

test('a step under review locks the other one until it is done', async ({ page }) => {
  await logInMember(page);
  await page.goto('/verification-steps?lkMode=lk2');
  await button(page, 'Verify').click();
  await button(page, 'Submit').click();
  await expect(page.locator('section', { hasText: 'Phone number' }).locator('ion-button')).toHaveCount(0);
  await page.locator('kx-ss-pwa-wrapper kx-back-button').click();
  await expect(button(page, 'Confirm')).toBeVisible({ timeout: 15_000 });
  await button(page, 'Enter code').click();
  await confirmCode(page, '1234');
  await expect(page).toHaveURL(/verification-steps/);
});

for (const client of ['member', 'member-sms']) {
  test(`a reset link sets the password of ${client}, once`, async ({ page }) => {
    const email = `${client}@orvexa.test`;
    await page.goto('/forgot?lkMode=lk2');
    await field(page, 'E-mail').fill(email);
    const answer = page.waitForResponse((one) => one.url().endsWith('/init') && one.status() === 200);
    await button(page, 'Confirm').click();
    const link = `/reset?token=${(await (await answer).json()).data.reset_token}&code=1234&lkMode=lk2`;
    await expect(page.getByText('Check your e-mail')).toBeVisible();

    await page.goto(link);
    await field(page, 'Password').fill(PASSWORD);
    await field(page, 'Repeat the password').fill('other');
    await submit(page);
    await expect(page.getByText('The passwords are not the same')).toBeVisible();
    await field(page, 'Repeat the password').fill(PASSWORD);
    await submit(page);
    if (client === 'member-sms') {
      await page.getByRole('textbox', { name: 'Code', exact: true }).fill('1234');
      await page.locator('kx-sms ion-button').first().click();
    }
    await page.getByText('Go to login').click();
    await submitLogin(page, email, PASSWORD);
    if (client === 'member-sms') await confirmCode(page, '1234');
    await atHome(page);

    await page.goto(link);
    await expect(page.getByText('The password was not changed')).toBeVisible();
    await page.getByRole('button', { name: 'Login', exact: true }).click();
    await atHome(page);
  });
}
