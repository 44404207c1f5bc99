/*
 * Opens the dialogs for switching an authenticator on and off in the gallery, and checks the
 * answer each of them hands back. It also checks that neither can be sent before something is
 * entered, and that the secret stays out of the console.
 */
import type { Page } from '@playwright/test';
import { expectNoBarrier } from '../support/barriers';
import { holdUp } from '../support/camera';
import { button, expect, test } from '../support/fixtures';
import { codeField, dialog } from './hands';

const answer = (page: Page) => page.locator('kx-gallery-modals output');

test('takes a secret that is typed or scanned, and asks twice before it goes', async ({ page }) => {
  // Listens from before the first page load, so that the checks at the end cover the console of
  // the whole run.
  const log: string[] = [];
  page.on('console', (line) => log.push(line.text()));
  await page.goto('/gallery');
  await button(page, 'Authenticator on').click();
  await button(page, 'Start').click();
  await expect(page.getByText("The camera can't be used.")).toBeVisible();
  await expect(button(page, 'Save')).toBeDisabled();
  await dialog(page).locator(codeField(page)).fill('jbsw y3dp');
  await page.keyboard.press('Enter');
  await expect(answer(page)).toHaveText('Answer: "jbsw y3dp"');

  // The first round had no usable camera and fell back on typing; from here on there is a code to
  // scan.
  await holdUp(page, 'otpauth://totp/Orvexa?secret=JBSWY3DP&issuer=Orvexa');
  await button(page, 'Authenticator on').click();
  await button(page, 'Start').click();
  await button(page, 'Save').click();
  await expect(answer(page)).toHaveText('Answer: "JBSWY3DP&issuer=Orvexa"');

  await button(page, 'Authenticator off').click();
  await expect(button(page, 'Switch off')).toBeDisabled();
  await expectNoBarrier(page, 'switching off');
  // Leaving by this button counts as a no. A yes takes the switch first, which enables the button
  // below it.
  await button(page, 'Profile and security').click();
  await expect(answer(page)).toHaveText('Answer: false');
  await button(page, 'Authenticator off').click();
  await dialog(page).getByRole('switch').click();
  await button(page, 'Switch off').click();
  await expect(answer(page)).toHaveText('Answer: true');

  await button(page, 'Authenticator on').click();
  await page.getByRole('link', { name: 'security page' }).click();
  await expect(page.getByText('Here would stand the page /profile/security')).toBeVisible();
  expect(log.join('\n')).toContain('Opening External Url: /profile/security');
  expect(log.join('\n')).not.toMatch(/JBSW|sid=/i);
});
