/*
 * Checks where the back link of a trader's page leads and when the time filters of his deals
 * begin.
 */
import { backModel } from './back-model';
import { timeBounds } from './deal-requests';

// `redirectUrl` counts only without `from`: the third row has both and leads to the rating.
it.each<[Record<string, string>, string, string]>([
  [{}, 'tandix.menu.top', 'copy/overview'],
  [{ redirectUrl: '/home' }, 'utils.back', '/home'],
  [{ from: 'rating', redirectUrl: '/home' }, 'tandix.menu.rating', 'copy/overview/rating'],
  [{ from: 'rating', fullcard: 'true' }, 'tandix.back.rating', '/copy/trader/7?from=rating&origin=rating'],
])("leads back from a trader's page with %j", (query, text, defaultRoute) => {
  expect(backModel('/copy/trader/7', query)).toEqual({ text, defaultRoute });
});

it('begins the time chips at local midnights, and "all" in 1970', () => {
  const bounds = timeBounds(new Date(2026, 3, 2, 15, 30).getTime());
  const [all, ...days] = bounds.values();
  expect(new Date(all!).getUTCFullYear()).toBe(1970);
  // Months count from 0, so these are 1, 7 and 30 days before 2 April: 1 April, 26 March and 3
  // March.
  expect(days.map((time) => new Date(time))).toEqual([
    new Date(2026, 3, 1),
    new Date(2026, 2, 26),
    new Date(2026, 2, 3),
  ]);
});
