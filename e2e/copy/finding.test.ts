/*
 * Plays an investor who looks for traders in the rating and keeps one as a favourite. The first
 * test narrows the list by search, order and filter; the second opens a card, marks it and finds
 * it again in the list. Lists are compared as a whole, so one card too many fails as well.
 */
import { ArrangementService } from '@sdk/arrangement/arrangement-service';
import { button } from '../support/fixtures';
import { expect, test } from '../trading/portfolio-client';
import { card, cards, enterAsInvestor, expectDialogs, topDialog } from './investor';

const { arrangementCopyTradeSetFavorite: setFavorite } = ArrangementService.commands;

test('the rating is searched, sorted and filtered, and its chips show what was typed', async ({ page }) => {
  await enterAsInvestor(page, '/copy/overview/top');
  await expect(cards(page).locator('canvas')).toHaveCount(40);
  await page.locator('#rating').click();
  await button(page, 'Show the lowest profit first').click();
  // The lowest profit is a loss, so the first figure has to begin with a minus.
  await expect(cards(page).first().locator('kx-rating-figure').first()).toHaveText(/^-/);

  const field = page.getByPlaceholder('Strategy or account number');
  // `before` is the text that the field should still hold from the last search. Enter must close
  // the field again, or the next call could not open it.
  const search = async (text: string, before = '') => {
    await button(page, 'Search').click();
    await expect(field).toBeFocused();
    await expect(field).toHaveValue(before);
    await field.fill(text);
    await field.press('Enter');
    await expect(field).toHaveCount(0);
  };
  // Put in as HTML, this text would lose its tag, and `$&` would be filled in by a string
  // replacement. It has to show up exactly as typed.
  await search('<b>$&');
  await expect(page.locator('kx-chips-filter')).toContainText('<b>$&');
  await expect(page.getByText('Nothing found')).toBeVisible();
  // An empty search drops the last one, after checking that the field kept it unchanged.
  await search('', '<b>$&');
  await search('90001');
  await expect(cards(page)).toHaveText([/Steady Harbour/]);
  await button(page, /^Clear.*90001/).click();
  await expect(cards(page)).toHaveCount(40);

  await button(page, 'Filter').click();
  const dialog = topDialog(page);
  await dialog.locator('#dd_max').click();
  // Above the allowed 100, so the dialog has to say so instead of taking it.
  await dialog.locator('#dd_max').fill('150');
  await dialog.locator('#dd_max').press('Enter');
  await expect(dialog.getByText('Enter a number from 0 to 100')).toBeVisible();
  // still being typed when the dialog is closed
  await dialog.locator('#subscriber_count').fill('17');
  // The 17 was not confirmed with Enter, yet closing the dialog applies it and leaves one
  // strategy.
  await page.keyboard.press('Escape');
  await expectDialogs(page, 0);
  await expect(cards(page)).toHaveText([/All Weather/]);
});

test('a trader is judged, made a favourite by two quick taps, and found again', async ({
  page,
  broker,
  sent,
}) => {
  await enterAsInvestor(page, '/copy/overview/rating');
  await card(page, 'Night Owl').press('Enter');
  await expect(page.getByText('About the strategy')).toBeVisible();
  // With answers held back, the second tap falls while the first is still unanswered. Both are
  // sent, and the button must end up pressed rather than switched back.
  broker.controls.holdAnswers();
  await button(page, 'Favourite').dblclick();
  await expect.poll(() => sent(setFavorite)).toHaveLength(2);
  broker.controls.releaseAnswers();
  await page.locator('#trade-history').click();
  await expect(page.locator('kx-deal-item').first()).toBeVisible();
  await expect(button(page, 'Favourite')).toHaveAttribute('aria-pressed', 'true');

  await button(page, 'Rating').click();
  // Going back has to return to the place in the list where the card was, not to its top.
  await expect(card(page, 'Night Owl')).toBeInViewport();
  await button(page, 'Favourites only').click();
  await expect(cards(page)).toHaveText([/Night Owl/]);
});
