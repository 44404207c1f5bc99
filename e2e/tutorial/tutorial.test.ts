/*
 * Goes through the seven slides by key, then by drag, then by bullet. The parts share one page and
 * each starts on the slide where the one before it stopped, so their order matters.
 */
import { button, expect, test } from '../support/fixtures';
import { atHome } from '../support/session';

test('a guest pages through the course by key, mouse and bullet', async ({ page }) => {
  await page.goto('/tutorials');
  const slide = page.locator('.swiper-slide-active');
  const end = page.getByText('Finish the course');
  const headers = ['How trading works', 'What can', 'Gold', 'ETFs', 'Oil', 'How to deposit', 'How to trade'];
  for (const header of headers) {
    await expect(slide.locator('h1')).toContainText(header);
    await expect(slide).not.toContainText(/tutorial\.predef|%/);
    // all() does not wait for elements, so the pictures are listed only once the header has shown
    // which slide is active.
    for (const picture of await slide.locator('img').all()) {
      await expect(picture).not.toHaveJSProperty('naturalWidth', 0);
    }
    await page.keyboard.press('ArrowRight');
  }
  await expect(end).toBeVisible();
  // waits until the slide has come to rest
  await slide.hover();
  // Dragging from x 40 to x 340 pulls the slide before into view.
  await page.mouse.move(40, 500);
  await page.mouse.down();
  await page.mouse.move(340, 500, { steps: 5 });
  await page.mouse.up();
  await expect(end).toBeHidden();

  await button(page, 'Go to slide 3').click();
  await page.getByRole('link', { name: 'Open the chart of gold' }).click();
  await expect(page).toHaveURL(/chart\/view\/XAUUSD/);
  await page.goBack();
  await button(page, 'Go to slide 7').click();
  await end.click();
  await atHome(page);
});
