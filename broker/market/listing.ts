import { TradingRestriction } from '@sdk/accounts/instrument-rule';
import { tickSizeDigits } from '@sdk/instruments/tick-size';
import { groups, type Group } from './catalogue';
import { hash } from './random';
import { Walk } from './walk';

/** An instrument of the broker with its price. */
export interface Listing extends Readonly<Omit<Group, 'instruments'>> {
  readonly id: number;
  readonly symbol: string;
  readonly description: string;
  readonly marginCurrency: string;
  readonly profitCurrency: string;
  readonly digits: number;
  /** Units of the last digit in one tick. */
  readonly tick: number;
  /** Between bid and ask, in ticks. */
  readonly spread: number;
  readonly feedIds: readonly number[];
  readonly walk: Walk;
  readonly restriction: TradingRestriction;
  readonly oddity?: Oddity;
}

/** What makes an instrument worth a test. */
export type Oddity = 'no history' | 'refused by the provider' | 'no rule' | 'not tradable' | 'slow execution';

const oddities: Readonly<Record<string, Oddity>> = {
  'NEWCO.nq': 'no history',
  'EXTL.nq': 'refused by the provider',
  'RULE.nq': 'no rule',
  'HALT.nq': 'not tradable',
  BRENT: 'slow execution',
};

const restrictions: Readonly<Record<string, TradingRestriction>> = {
  'LCID.nq': TradingRestriction.BuyOnly,
  'SNAP.ny': TradingRestriction.SellOnly,
  'GME.ny': TradingRestriction.CloseOnly,
  LUNAUSD: TradingRestriction.Disable,
};

/** Deals in what is as wild as a coin are not copied. */
export const isCopied = ({ leverage }: Listing) => leverage > 2;

const known = new Map<string, readonly Listing[]>();

/** All instruments. They and their walks are the same for every world of one seed. */
export function listings(seed: string): readonly Listing[] {
  const listed = known.get(seed) ?? listedBy(seed);
  known.set(seed, listed);
  return listed;
}

function listedBy(seed: string): readonly Listing[] {
  return groups
    .flatMap(({ instruments, ...group }) =>
      instruments
        .trim()
        .split('\n')
        .map((line) => ({ group, line })),
    )
    .map(({ group, line }, index) => listing(seed, index + 1, group, line));
}

function listing(seed: string, id: number, group: Omit<Group, 'instruments'>, line: string): Listing {
  const [symbol, description, price, ownTick, ownCurrency] = line.split('|') as [
    string,
    string,
    string,
    string?,
    string?,
  ];
  const currency = ownCurrency ?? group.currency;
  const tickSize = ownTick ? Number(ownTick) : group.tickSize;
  const digits = tickSizeDigits(tickSize);
  const oddity = oddities[symbol];
  return {
    ...group,
    id,
    symbol,
    description,
    tickSize,
    digits,
    tick: Math.round(tickSize * 10 ** digits),
    marginCurrency: currency || symbol.slice(0, 3),
    profitCurrency: currency || symbol.slice(3),
    spread: 2 * (1 + (hash(symbol) % 3)),
    // some are shown on both feeds
    feedIds: hash(symbol) % 4 ? [1] : [1, 2],
    walk: new Walk(seed, {
      symbol,
      schedule: group.schedule,
      price: Number(price) / tickSize,
      volatility: group.volatility,
      growth: group.growth,
      volume: group.volume * 10 ** group.volumeDecimals,
    }),
    restriction: restrictions[symbol] ?? TradingRestriction.Full,
    ...(oddity && { oddity }),
  };
}
