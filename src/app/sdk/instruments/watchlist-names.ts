const VARIANTS = [' 5 min', ' 30 min', ' 2 h'];

/** The name that the variants of a system watchlist for other timeframes share. */
export function systemWatchlistBaseName(name: string): string {
  for (const variant of VARIANTS) {
    const at = name.lastIndexOf(variant);
    if (at > 0) return name.slice(0, at);
  }
  return name;
}
