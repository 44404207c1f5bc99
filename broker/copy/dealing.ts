/*
 * Places the orders of traders, in two ways that share the desk. Controls open or close a deal at
 * once and throw if that fails. Steps let the followed traders of the roster act by turns, opening
 * a deal and closing it the next time, with breaks drawn from a seeded source. Followers' copies
 * are not made here: they result from the deals that the desk carries out.
 */
import { fill } from '@core/codec/record';
import { CopyTradeStatus, type Direction } from '@sdk/trading/enums';
import { Order } from '@sdk/trading/order';
import type { AccountBook } from '../accounts/account-book';
import { pickFrom, seeded } from '../market/random';
import { MINUTE } from '../market/schedule';
import type { Exchange } from '../exchange';
import { closingOrder } from './copier';
import type { CopyTrading } from './copy-trading';
import { QUIET, roster, type Character } from './roster';
import { usualContracts } from './trader-past';

interface Routine {
  readonly random: () => number;
  /**
   * Market time from which he may act again.
   */
  due: number;
  /** The order of the deal that he holds of his own accord. */
  orderId: string | null;
}

/**
 * Between 3 and 8 minutes for a random number from 0 to 1: 0.5 gives 5.5 minutes.
 */
const breakOf = (random: () => number) => (3 + 5 * random()) * MINUTE;

/** What traders do from now on: by a control, or by themselves while a client follows them. */
export class Dealing {
  private readonly routines = new Map<Character, Routine>();

  constructor(
    private readonly exchange: Exchange,
    private readonly copyTrading: CopyTrading,
  ) {}

  open(traderId: number, instrument: string, direction: Direction, contracts: number): void {
    this.insistOn(this.traderOf(traderId), fill(Order, { instrument, direction, type: 'market', contracts }));
  }

  close(traderId: number, symbol: string, contracts?: number): void {
    const book = this.traderOf(traderId);
    // Takes the first deal found in the instrument, if he holds several; without contracts all of
    // it is closed.
    const deal = [...book.deals.values()].find(({ instrument }) => instrument === symbol);
    if (!deal) throw new Error(`Trader ${traderId} holds no ${symbol}`);
    this.insistOn(book, closingOrder(deal, contracts ?? deal.contracts!));
  }

  step(): void {
    const { time } = this.exchange.market;
    for (const character of this.followed()) {
      const routine = this.routineOf(character);
      if (routine.due > time) continue;
      // Counted from now and not from the old due time, so a leap of days brings one action and no
      // catching up. Set before dealing, it also makes the loop pass over a trader who is listed
      // twice because two accounts follow him.
      routine.due = time + breakOf(routine.random);
      this.deal(character, routine);
    }
  }

  private followed(): Character[] {
    // A paused follower counts as well. Left out are the roster's subscriptions to each other, the
    // quiet trader, and clients with an offer, for whom the roster has no character.
    return this.copyTrading.subscriptions.all
      .filter(
        ({ investor, trader, status }) =>
          status !== CopyTradeStatus.Unset && trader !== QUIET && !roster.has(investor!),
      )
      .flatMap(({ trader }) => roster.get(trader!) ?? []);
  }

  private routineOf(character: Character): Routine {
    if (!this.routines.has(character)) {
      // The seed and his number give each trader his own sequence, which the draws of the others
      // don't shift. The first break is drawn at once, so he doesn't deal in the step that finds
      // him followed.
      const random = seeded(this.exchange.seed, 'routine', character.id);
      this.routines.set(character, {
        random,
        due: this.exchange.market.time + breakOf(random),
        orderId: null,
      });
    }
    return this.routines.get(character)!;
  }

  /** Closes what he opened the last time, or opens something. */
  private deal({ id, symbols }: Character, routine: Routine): void {
    const { market, desk } = this.exchange;
    const book = this.copyTrading.book(id);
    // Recognised by the order, so deals opened by a control are left alone. If a control has
    // closed his own deal, none is found and he opens another.
    const held = [...book.deals.values()].find(({ orderId }) => orderId === routine.orderId);
    if (held) {
      desk.takeAtOnce(book, closingOrder(held, held.contracts!));
      return;
    }
    const listing = market.find(pickFrom(routine.random, symbols))!;
    const order = fill(Order, {
      instrument: listing.symbol,
      direction: pickFrom<Direction>(routine.random, ['buy', 'sell']),
      type: 'market',
      contracts: usualContracts(book, listing, market.shownAt(listing, market.time)),
    });
    // A refusal is not raised here: no deal will carry the order, and on his next turn he tries
    // again.
    routine.orderId = desk.takeAtOnce(book, order).orderId;
  }

  private traderOf(id: number): AccountBook {
    const book = this.copyTrading.trader(id);
    if (!book) throw new Error(`There is no trader ${id}`);
    return book;
  }

  private insistOn(book: AccountBook, request: Order): void {
    const { status, error } = this.exchange.desk.takeAtOnce(book, request);
    // A control has to do what it was told, so here a refusal ends in an error with the desk's
    // reason.
    if (status !== 'filled')
      throw new Error(`The order of trader ${book.id} was refused: ${error.errorMessage}`);
  }
}
