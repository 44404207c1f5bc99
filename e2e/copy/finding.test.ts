import { button, enter, expect, test } from '../trading/portfolio-client';

const INVESTOR = 'investor@orvexa.test';

test('the rating is searched, sorted and filtered, and its chips show what was typed', async ({ page }) => {
  await enter(page, '/copy/overview/top', INVESTOR);
  const cards = page.locator('kx-copy-widget-rating a');
  await expect(page.locator('kx-copy-chart')).toHaveCount(40);
  await page.locator('#rating').click();
  await expect(page.locator('kx-copy-chart')).toHaveCount(0);
  await button(page, 'Show the lowest profit first').click();
  await expect(cards.first().locator('kx-rating-figure').first()).toHaveText(/^-/);

  const search = async (text: string) => {
    await button(page, 'Search').click();
    await page.getByPlaceholder('Strategy name or account number').fill(text);
    await page.keyboard.press('Enter');
  };
  await search('<b>$&');
  await expect(page.locator('kx-chips-filter')).toContainText('<b>$&');
  await expect(page.getByText('Nothing found')).toBeVisible();
  await search('');
  await search('90001');
  await expect(cards).toHaveText([/Steady Harbour/]);
  await button(page, /^Clear.*90001/).click();
  await expect(cards.nth(30)).toBeAttached();

  await button(page, 'Filter').click();
  const dialog = page.locator('ion-modal');
  await dialog.locator('#dd_max').fill('150');
  await page.keyboard.press('Enter');
  await expect(dialog.getByText('Enter a number from 0 to 100')).toBeVisible();
  await dialog.locator('#subscriber_count').fill('17');
  await page.keyboard.press('Enter');
  await button(dialog, 'Rating').click();
  await expect(cards.filter({ hasText: 'All Weather' })).toBeVisible();
  await expect(cards.filter({ hasText: 'Steady Harbour' })).toHaveCount(0);
});

test('a trader is judged, made a favourite by two quick taps, and found again', async ({ page, broker }) => {
  await enter(page, '/copy/overview/rating', INVESTOR);
  const card = page.getByRole('link', { name: /Night Owl/ });
  await card.press('Enter');
  await expect(page.getByText('About the strategy')).toBeVisible();
  broker.controls.answerLate(300);
  await button(page, 'Favourite').dblclick();
  await expect(button(page, 'Favourite')).toHaveAttribute('aria-pressed', 'true');
  broker.controls.answerLate(0);
  await page.locator('#trade-history').click();
  await expect(page.locator('kx-deal-item').first()).toBeVisible();
  await expect(button(page, 'Favourite')).toHaveAttribute('aria-pressed', 'true');

  await button(page, 'Rating').click();
  await expect(card).toBeInViewport();
  await button(page, 'Favourites only').click();
  await expect(page.locator('kx-copy-widget-rating a')).toHaveText([/Night Owl/]);
});
