import { fill } from '@core/codec/record';
import { AccountType } from '@sdk/accounts/account';
import { User } from '@sdk/users/user';
import type { AccountBook } from '../accounts/account-book';
import { transfer } from '../accounts/accounts';
import { closeAt, heldDeal } from '../accounts/past';
import { Numbers, instanceId } from '../ids';
import type { Listing } from '../market/listing';
import { seeded } from '../market/random';
import { DAY, HOUR, MINUTE, SECOND } from '../market/schedule';
import { inSteps } from '../trading/terms';
import type { Exchange } from '../exchange';
import type { Character } from './roster';

const AGE = 420;

/** How many days ago the traders dealt, the oldest first. They share them, so the walks split few days into minutes. */
const dealingDays = Array.from({ length: 40 }, (_, i) => 1 + i + Math.round(360 * (i / 39) ** 3)).reverse();

/** What a trader deals at once: about the worth of his account, and more of what moves little. */
export function usualContracts(book: AccountBook, listing: Listing, price: number): number {
  const worth = book.balance * Math.min(0.025 / listing.volatility, listing.leverage / 2);
  return Math.max(listing.contracts[0], inSteps(listing, worth / price / listing.contractSize));
}

/** Opens a trader's account with all that he did before `today`. It is the same whenever it is asked for. */
export function openTraderAccount(exchange: Exchange, character: Character, today: number): AccountBook {
  const { market, feeds, calendar } = exchange;
  const { id, strategy, skill, deals, symbols, deposit } = character;
  const login = `trader-${id}`;
  const owner = { login, user: fill(User, { id: instanceId('user', login) }) };
  const opened = today - AGE * DAY;
  const book = exchange.accounts.open(owner, { name: strategy, type: AccountType.AT_REAL_CFD }, opened, id);
  transfer(book, deposit, opened, 'Bank transfer');

  const records = { market, feeds, calendar, numbers: new OwnNumbers(id) };
  const random = seeded(exchange.seed, 'trader', id);
  const minutes = (most: number) => Math.floor(random() * most) * MINUTE;
  for (let i = 0; i < deals; i++) {
    const day = dealingDays[Math.ceil(((i + 1) * dealingDays.length) / deals) - 1]!;
    const from = today - day * DAY + HOUR + minutes(360);
    const to = from + 8 * HOUR + minutes(420);
    const listing = market.find(
      symbols[i < symbols.length ? i : Math.floor(random() ** 2 * symbols.length)]!,
    )!;
    const price = market.shownAt(listing, from);
    const isRight = random() < skill[i < deals / 2 ? 0 : 1];
    const direction = isRight === market.shownAt(listing, to) > price ? 'buy' : 'sell';
    const placed = {
      listing,
      direction,
      type: 'market',
      contracts: usualContracts(book, listing, price),
    } as const;
    closeAt(records, book, heldDeal(records, book, placed, from, to), to);
  }
  return book;
}

/** Each trader has a second of the minute to himself, so that his ids don't depend on who was asked for before. */
class OwnNumbers extends Numbers {
  constructor(private readonly traderId: number) {
    super();
  }

  override next(kind: number, time: number): string {
    return super.next(kind, time + (this.traderId % 100) * SECOND);
  }
}
