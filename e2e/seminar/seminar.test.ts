/*
 * Books a seat at a seminar, once as a guest who fills in the form and once as a client who finds
 * the e-mail filled in. The guest meets the form's errors, succeeds, and is then refused a second
 * time. The client loses the connection while sending. What the broker has enrolled, or how many
 * requests were sent, decides the outcome beside the texts on the screen.
 */
import { tapTwice } from '../support/finger';
import { button, expect, test, visit } from '../support/fixtures';
import { requestsOf } from '../support/requests';
import { TRADER, atHome, logIn } from '../support/session';

test('a guest is told what is wrong, and is enrolled once', async ({ page, broker }) => {
  const register = async (email: string) => {
    await page.getByLabel('E-mail').fill(email);
    await page.locator('#name input').fill('Ann Lee');
    await page.locator('#phone input').fill('5550100');
    await button(page, 'Register').click();
  };
  await page.goto('/home');
  await atHome(page);
  await visit(page, '/seminar');
  await button(page, 'Change the language').click();
  await expect(button(page, 'Deutsch')).toBeVisible();
  await page.goBack();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // "Not now" comes where the button was
  await tapTwice(button(page, 'Book a seat'), () => page.getByLabel('E-mail').waitFor());
  await button(page, 'Register').click();
  // One message for each of the three empty fields: e-mail, name and phone.
  await expect(page.getByText('Fill in this field')).toHaveCount(3);
  await register('ann');
  await expect(page.locator('kx-field-error p')).toHaveText(['This is not an e-mail address']);
  await register('ann@example.test');
  await expect(page.getByRole('heading', { name: 'You are registered' })).toBeVisible();

  await page.goBack();
  await button(page, 'Book a seat').click();
  // Differs from the first address only in the capital A and still counts as the same person, so
  // the broker's list keeps one entry.
  await register('Ann@example.test');
  await expect(page.locator('kx-notification')).toContainText('already registered');
  await page.getByLabel('E-mail').focus();
  await expect(page.locator('kx-notification')).toHaveCount(0);
  expect(broker.controls.enrolments()).toEqual([
    { name: 'Ann Lee', email: 'ann@example.test', phone: '5550100' },
  ]);
});

test('a client finds the form filled, and a cut line is no success', async ({ page, broker }) => {
  const requests = requestsOf(page, 1228);
  await logIn(page);
  await atHome(page);
  await visit(page, '/seminar');
  await button(page, 'Book a seat').click();
  await expect(page.getByLabel('E-mail')).toHaveValue(TRADER);
  // The x is dropped, and the field holds 555 even after the failure.
  await page.locator('#phone input').pressSequentially('55x5');
  // Set before Enter, so the line is cut when the form is sent.
  broker.controls.cutAt(1228);
  await page.keyboard.press('Enter');
  await expect(page.locator('kx-notification')).toContainText("we don't know");
  await expect(page.locator('#phone input')).toHaveValue('555');
  // The request is not repeated by itself: the client is told that the outcome is unknown.
  expect(requests).toHaveLength(1);
});
