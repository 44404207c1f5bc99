/*
 * Checks which base name results from names with a timeframe, without one, and with nothing else.
 */
import { systemWatchlistBaseName } from './watchlist-names';

// In the fifth row the last " 5 min" starts at 16, so the earlier one stays in the name. In the
// sixth it starts at 0, which is not above 0, and the name is returned whole.
it.each([
  ['US Top Gainers', 'US Top Gainers'],
  ['US Top Gainers 5 min', 'US Top Gainers'],
  ['US Top Gainers 30 min', 'US Top Gainers'],
  ['US Top Gainers 2 h', 'US Top Gainers'],
  ['Top 5 min movers 5 min', 'Top 5 min movers'],
  [' 5 min', ' 5 min'],
])('"%s" belongs to "%s"', (name, base) => {
  expect(systemWatchlistBaseName(name)).toBe(base);
});
