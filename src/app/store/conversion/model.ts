/** What a profit is earned in, and what it is shown in. */
export interface CurrencyPair {
  readonly profitCurrency: string | null;
  readonly accountCurrency: string | null;
}

export const pairKey = ({ profitCurrency, accountCurrency }: CurrencyPair) =>
  `${profitCurrency}${accountCurrency}`;

export const needsConversion = ({ profitCurrency, accountCurrency }: CurrencyPair) =>
  !!profitCurrency && profitCurrency !== accountCurrency;

/** Those that need a rate, each once. */
export const pairsByKey = (pairs: readonly CurrencyPair[]): ReadonlyMap<string, CurrencyPair> =>
  new Map(pairs.filter(needsConversion).map((pair) => [pairKey(pair), pair]));
