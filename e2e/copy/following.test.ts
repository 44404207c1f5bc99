import { button, enter, expect, switchAccount, test } from '../trading/portfolio-client';

const INVESTOR = 'investor@orvexa.test';

test('a client subscribes, gets a copy, pauses, resumes and unsubscribes', async ({ page, broker, sent }) => {
  test.slow();
  await enter(page, '/copy/trader/90001', INVESTOR);
  const dialog = page.locator('ion-modal');
  await button(page, 'Subscribe').click();
  await expect(button(dialog, 'Confirm')).toBeDisabled();
  await dialog.getByRole('switch').click();
  await dialog.getByRole('radio', { name: 'Classic' }).click();
  await dialog.getByLabel('Factor').fill('1');
  await button(dialog, 'Confirm').dblclick();
  await expect(button(page, 'Pause')).toBeVisible();
  expect(sent({ id: 2039 })).toHaveLength(1);

  broker.controls.openDeal(90_001, 'EURUSD', 'buy', 1000);
  await button(page, 'Top').click();
  await button(page, 'Copy').click();
  await page.locator('#subscriptions').click();
  await page.getByRole('link', { name: /Steady Harbour/ }).click();
  await page.locator('#copy-positions').click();
  await expect(page.locator('kx-deal-item')).toHaveText([/EURUSD/]);

  const confirm = async (action: string) => {
    await button(page, action).click();
    await dialog.locator('footer ion-button').first().click();
    await expect(dialog).toHaveCount(0);
  };
  await confirm('Pause');
  await button(page, 'Resume').click();
  await expect(button(page, 'Pause')).toBeVisible();
  await confirm('Unsubscribe');
  await expect(page).toHaveURL(/overview\/subscriptions/);
  await expect(page.getByRole('link', { name: /Steady Harbour/ })).toHaveCount(0);
});

test('a client publishes a strategy, plans another fee and takes it back', async ({ page, sent }) => {
  test.slow();
  await enter(page, '/copy/overview/mystrategy', INVESTOR);
  const dialog = page.locator('ion-modal');
  await page.locator('kx-copy-action-block').getByRole('button').click();
  await dialog.getByLabel('Strategy name').fill('Mine');
  await dialog.getByLabel('Description').fill('All my own work');
  await button(dialog, 'Next').click();
  await expect(dialog.getByRole('button', { name: /No commission/ })).toBeVisible();
  await button(dialog, 'Next').click();
  await dialog.getByLabel(/Minimum equity/).fill('150');
  await dialog.getByRole('switch').click();
  await button(dialog, 'Confirm').dblclick();
  await expect(page.locator('kx-trader-card')).toContainText('All my own work', { timeout: 15_000 });
  expect(sent({ id: 2043 })).toHaveLength(1);

  await button(page, 'Change commission').click();
  await dialog.getByRole('button', { name: /No commission/ }).click();
  await button(dialog.last(), 'Performance fee').click();
  await button(page, 'Confirm').click();
  const planned = page.locator('kx-copy-info-table .bg-primary-wash');
  await expect(planned).toContainText('20');
  await button(page, 'Change commission').click();
  await button(dialog, 'Back to the current conditions').click();
  await button(page, 'Confirm').click();
  await expect(dialog).toHaveCount(0);
  await expect(page.locator('kx-trader-card')).toContainText(/None\s*Commission/);
  await expect(planned).toHaveCount(0);
});

test('from a demo account the form opens after the switch, and outlives a cut line', async ({
  page,
  broker,
  sent,
}) => {
  test.slow();
  await enter(page, '/copy/trader/90001', INVESTOR);
  await expect(button(page, 'Subscribe')).toBeVisible();
  await switchAccount(page, { id: 70_034 });
  await expect(button(page, 'Switch account')).toBeVisible();
  const dialog = page.locator('ion-modal').last();
  await button(page, 'Subscribe').click();
  await dialog.getByRole('button', { name: /Euros/ }).click();
  await dialog.locator('footer ion-button').first().click();
  await dialog.getByRole('switch').click();
  await dialog.getByLabel('Rate').fill('1.5');

  broker.controls.answerLate(5000);
  await button(dialog, 'Confirm').click();
  await expect.poll(() => sent({ id: 2039 })).toHaveLength(1);
  broker.controls.answerLate(0);
  broker.controls.cut();
  await expect(dialog.getByText(/connection broke/)).toBeVisible();
  await expect(dialog.getByLabel('Rate')).toHaveValue('1.5');
});
