/*
 * Keeps the open deals of an account book: opens or enlarges them at a fill, watches their levels,
 * charges nights, and books the result to the balance when they close. The desk calls open and
 * close for its orders, while watch closes a deal by itself once a level is reached. Deals in the
 * book are live objects that are changed in place; notifications carry copies, and open deals are
 * revalued before they are sent. Closing values the deal first, then books the balance and the
 * trade, and tells the listener last, when the book is already up to date.
 */
import { createFromNumber, type Decimal } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { AccountStats } from '@sdk/trading/account-stats';
import { Deal } from '@sdk/trading/deal';
import { UpdateType, type Direction, type OrderType } from '@sdk/trading/enums';
import type { Order } from '@sdk/trading/order';
import { TradingService } from '@sdk/trading/trading-service';
import type { AccountBook } from '../accounts/account-book';
import { cents, money, profitMoney } from '../accounts/money';
import { isDisabled } from '../accounts/rules';
import { ruleOf } from '../market/feeds';
import type { Listing } from '../market/listing';
import { SOURCES, type Market } from '../market/market';
import { rateOf } from '../market/rates';
import { serverTime } from '../market/schedule';
import { copy, type Floor } from './floor';
import { costOf, plain, type Intent } from './terms';
import { chargeNights, closingPrice, standingOf, value, valueOpen } from './valuation';

const { onDeal, onAccountStats } = TradingService.commands;

/**
 * Told after the book has changed. Enlarging a deal on a netting account calls neither method.
 */
export interface DealListener {
  /**
   * Called after the client has been notified of the new deal.
   */
  opened(book: AccountBook, deal: Deal): void;
  /** `part` is 1 when nothing is left of the deal. */
  closed(book: AccountBook, deal: Deal, part: number): void;
}

/** Opens, watches and closes deals: the one place where money moves by trading. */
export class Positions {
  /**
   * Optional, and there is room for one; a later assignment replaces it.
   */
  listener?: DealListener;

  constructor(private readonly floor: Floor) {}

  /**
   * Revalues the open deals first, because standingOf is given the book alone and no market to
   * price them with.
   */
  figuresOf(book: AccountBook): AccountStats {
    for (const deal of book.deals.values()) this.valueNow(deal);
    const { profit, margin, free } = standingOf(book);
    return fill(AccountStats, {
      accountId: book.id,
      balance: money(book.balance),
      margin,
      profit: profitMoney(profit),
      freeMargin: money(free),
      accountType: book.account.type,
      accountCurrency: book.currency,
      marginMethod: book.account.marginMethod,
      isNetting: book.isNetting,
      timestamp: this.floor.market.time,
      updateType: UpdateType.UPD_UPDATE,
    });
  }

  reportFigures(book: AccountBook): void {
    this.floor.tell(book.owner, onAccountStats, this.figuresOf(book));
  }

  /**
   * Writes the current value into the deal itself and returns it, so callers can copy the result
   * straight away.
   */
  valueNow(deal: Deal): Deal {
    return valueOpen(this.floor.market, deal, this.floor.feeds.get(deal.feedId!));
  }

  /** The price at which the deal would be closed now. */
  closingPriceOf(deal: Deal): number {
    const { market, feeds } = this.floor;
    return closingPrice(market, market.find(deal.instrument)!, deal, feeds.get(deal.feedId!));
  }

  /**
   * Levels that are missing or zero become null. The stored trailing stop is dropped on each call,
   * even if the trail is unchanged, so trailing starts afresh from the price at the next watch.
   */
  setLevels(book: AccountBook, deal: Deal, levels: Pick<Deal, 'takeProfit' | 'stopLoss' | 'trail'>): void {
    const { takeProfit, stopLoss, trail } = levels;
    Object.assign(deal, { takeProfit: given(takeProfit), stopLoss: given(stopLoss), trail: given(trail) });
    book.trailingStops.delete(deal.id!);
    this.report(book, deal, UpdateType.UPD_UPDATE);
  }

  open(book: AccountBook, { listing }: Intent, order: Order, price: number, contracts: number): void {
    const { market } = this.floor;
    const direction = order.direction!;
    // The fill price is passed as a limit price, so no quote is needed and the feed can stay
    // undefined.
    const cost = costOf(
      market,
      book,
      { listing, feed: undefined, direction, type: 'limit', price },
      contracts,
    );
    // execute closes the opposite side before it opens the rest, so the deal found here runs in
    // the order's direction.
    const held =
      book.isNetting && [...book.deals.values()].find((deal) => deal.instrument === listing.symbol);
    if (held) {
      // The open price becomes the average weighted by contracts: 2 held at 10 and 1 more at 13
      // make 33 / 3 = 11. The deal keeps its own levels; those of the order are not taken over.
      const total = plain(held.contracts! + contracts);
      const paid = held.openPrice!.value * held.contracts! + price * contracts;
      const { oPCR } = termsOfDeal(market, book, listing, direction, contracts);
      // oPCR is averaged by money paid instead of contracts. In the same example, going from 1 to
      // 1.1 for the new part gives 1 + 0.1 * 13 / 33, about 1.039.
      held.oPCR = held.oPCR! + ((oPCR - held.oPCR!) * price * contracts) / paid;
      held.openPrice = createFromNumber(paid / total, listing.digits);
      held.contracts = total;
      held.volume = plain(total * listing.contractSize);
      held.margin = cents(held.margin! + cost.margin);
      // Deals hold commission as a negative amount, so a cost is subtracted: -2 with a cost of 1
      // becomes -3.
      held.commission = money(cents(held.commission!.value - cost.commission));
      this.report(book, held, UpdateType.UPD_UPDATE);
      return;
    }
    const filled = { listing, order, price, contracts, cost, time: market.time };
    const deal = Object.assign(openedDeal(this.floor, book, filled), {
      takeProfit: given(order.takeProfit),
      stopLoss: given(order.stopLoss),
      ...(order.signalTraderId && signalIds(order.signalTraderId, order.signalOrderId!)),
    });
    book.deals.set(deal.id!, deal);
    this.report(book, deal, UpdateType.UPD_CREATE);
    this.listener?.opened(book, deal);
  }

  chargeNights(book: AccountBook, nights: number): void {
    if (!book.hasSwap) return;
    for (const deal of book.deals.values()) {
      // Calls the imported function of the same name, not this method.
      chargeNights(this.floor.market.find(deal.instrument)!, deal, nights);
      this.report(book, deal, UpdateType.UPD_UPDATE);
    }
  }

  /** Closes a deal, or so many contracts of it, and books the result. */
  close(book: AccountBook, deal: Deal, price: number, type: OrderType, contracts = deal.contracts!): void {
    const { market } = this.floor;
    // The share being closed: 1 of 4 contracts gives 0.25. Below 1, split takes that share out as
    // a deal of its own and the given deal lives on with the rest.
    const part = contracts / deal.contracts!;
    const closed = part < 1 ? this.split(deal, part) : deal;
    // Must come before the balance is booked, which reads netProfit from the closed deal.
    value(market, market.find(deal.instrument)!, closed, price);
    Object.assign(closed, {
      status: 'closed',
      closeTime: serverTime(market.time),
      closingOrderType: type,
    });
    book.balance = cents(book.balance + closed.netProfit!.value);
    book.trades.unshift(copy(Deal, closed, { status: 'trade' }));
    if (part < 1) {
      // Undoes the 'closing' status that the desk sets, so the rest can be watched and closed
      // again.
      deal.status = 'open';
      this.report(book, deal, UpdateType.UPD_UPDATE);
    } else {
      book.deals.delete(deal.id!);
      book.trailingStops.delete(deal.id!);
      // Sent directly, because report would value the deal anew as an open one.
      this.floor.tell(book.owner, onDeal, copy(Deal, closed, { updateType: UpdateType.UPD_UPDATE }));
    }
    this.listener?.closed(book, deal, part);
  }

  /** Closes the deal when its price has reached one of its levels. */
  watch(book: AccountBook, deal: Deal): void {
    const { market } = this.floor;
    const listing = market.find(deal.instrument)!;
    // A deal with a closing order under way is skipped, or it could be closed twice.
    if (deal.status !== 'open' || !listing.schedule.isOpen(market.time) || isDisabled(book, listing)) return;
    const price = this.closingPriceOf(deal);
    const type = this.reached(book, deal, listing, price);
    if (!type) return;
    // Closes at the price seen now, which may lie beyond the level that was reached.
    this.close(book, deal, price, type);
    this.reportFigures(book);
  }

  private reached(book: AccountBook, deal: Deal, listing: Listing, price: number): OrderType | null {
    const { market, feeds } = this.floor;
    // Lets one comparison serve both directions: multiplied by -1, the tests for a buy become
    // those for a sell.
    const sign = deal.direction === 'buy' ? 1 : -1;
    if (deal.trail) {
      // The stop follows the price in the deal's favour and never back. A buy with a trail of 5
      // has its stop at 95 when the price is 100 and at 105 when it is 110; at 104 the stop is
      // still 105, so the deal closes.
      const level = price - deal.trail.value * sign;
      const held = book.trailingStops.get(deal.id!) ?? level;
      const moved = sign > 0 ? Math.max(held, level) : Math.min(held, level);
      book.trailingStops.set(deal.id!, moved);
      if ((moved - price) * sign >= 0) return 'stop';
    }
    // where trades are reported, the last one stops a loss
    const source = ruleOf(feeds.get(deal.feedId!), listing)?.dataSourceId;
    const last = source === SOURCES.trades ? market.shownAt(listing, market.time) : price;
    // The stop loss is tested before the take profit and wins if both are reached. The take profit
    // goes by the closing price even where the stop goes by the last trade.
    if (deal.stopLoss && (deal.stopLoss.value - last) * sign >= 0) return 'stop';
    return deal.takeProfit && (price - deal.takeProfit.value) * sign >= 0 ? 'limit' : null;
  }

  /** Takes a part out of a deal, with its share of the costs. */
  private split(deal: Deal, part: number): Deal {
    // The part taken out gets a new id; the rest keeps the old one, under which the book and its
    // trailing stop know it.
    const taken = copy(Deal, deal, {
      id: this.floor.numbers.next(200, this.floor.market.time),
      contracts: plain(deal.contracts! * part),
      volume: plain(deal.volume! * part),
      margin: cents(deal.margin! * part),
      commission: money(cents(deal.commission!.value * part)),
      swap: money(cents(deal.swap!.value * part)),
    });
    // The rest is found by subtraction, not by a second multiplication, so that both rounded parts
    // add up to the former amounts.
    deal.contracts = plain(deal.contracts! - taken.contracts!);
    deal.volume = plain(deal.volume! - taken.volume!);
    deal.margin = cents(deal.margin! - taken.margin!);
    deal.commission = money(cents(deal.commission!.value - taken.commission!.value));
    deal.swap = money(cents(deal.swap!.value - taken.swap!.value));
    return taken;
  }

  private report(book: AccountBook, deal: Deal, updateType: UpdateType): void {
    this.floor.tell(book.owner, onDeal, copy(Deal, this.valueNow(deal), { updateType }));
  }
}

/**
 * The time is given separately from the market's and sets the id, the open time and the conversion
 * rate.
 */
interface FilledOrder {
  listing: Listing;
  order: Order;
  price: number;
  contracts: number;
  cost: { margin: number; commission: number };
  time: number;
}

/**
 * Only builds the deal: storing it, setting its levels and notifying the client are left to the
 * caller.
 */
export function openedDeal(
  { market, numbers }: Pick<Floor, 'market' | 'numbers'>,
  book: AccountBook,
  { listing, order, price, contracts, cost, time }: FilledOrder,
): Deal {
  return fill(Deal, {
    ...termsOfDeal(market, book, listing, order.direction!, contracts, time),
    id: numbers.next(200, time),
    orderId: order.orderId,
    feedId: order.feedId,
    status: 'open',
    openPrice: createFromNumber(price, listing.digits),
    openTime: serverTime(time),
    openingOrderType: order.type,
    margin: cost.margin,
    commission: money(-cost.commission),
    swap: money(0),
  });
}

/** What a deal takes over from its instrument and its account. */
function termsOfDeal(
  market: Market,
  book: AccountBook,
  listing: Listing,
  direction: Direction,
  contracts: number,
  time = market.time,
) {
  // A buy takes the bid of this rate and a sell the ask, and without a rate oPCR is 1.
  const rate = rateOf(market, listing.profitCurrency, book.currency, time);
  return {
    instrument: listing.symbol,
    instrumentDescription: listing.description,
    accountId: book.id,
    accountType: book.account.type,
    direction,
    contracts,
    volume: contracts * listing.contractSize,
    accountCurrency: book.currency,
    profitCurrency: listing.profitCurrency,
    marginCurrency: listing.marginCurrency,
    oPCR: (direction === 'buy' ? rate?.bid : rate?.ask) ?? 1,
    isNetting: book.isNetting,
    ...(book.isCash && { isMVBasedProfit: true }),
  };
}

/** The ids by which a deal is known as a copy. */
export const signalIds = (signalTraderId: number, signal: number) => ({
  signalTraderId,
  signalOpeningOrderId: signal,
  signalDealId: signal,
});

/**
 * Turns a zero level into null, so that later code need only test whether a level is there.
 */
const given = (level: Decimal | null) => (level?.value ? level : null);
