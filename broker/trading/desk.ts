/*
 * Takes order requests for an account book, refuses or records them, and turns them into fills as
 * market time advances. A request is sorted into placing, changing, cancelling or closing; market
 * orders and closings then wait in a queue for their execution time, while limit and stop orders
 * wait in the book as active. Each step charges nights, executes what is due, then watches the
 * waiting orders and open deals. A fill moves the order to the past before Positions changes deals
 * and balance. Stored orders keep changing, so notifications carry copies.
 */
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { Deal } from '@sdk/trading/deal';
import { UpdateType } from '@sdk/trading/enums';
import { Order } from '@sdk/trading/order';
import { TradingError, TradingResultCode as Code } from '@sdk/trading/trading-error';
import { TradingService } from '@sdk/trading/trading-service';
import type { AccountBook } from '../accounts/account-book';
import { money } from '../accounts/money';
import { isDisabled } from '../accounts/rules';
import { shownQuote } from '../market/feeds';
import type { Listing } from '../market/listing';
import { sidePrice } from '../market/market';
import { SECOND, serverTime } from '../market/schedule';
import { chargedNights } from '../market/swap';
import { isCovered, levelsFit, refusalOf } from './checks';
import { copy, type Floor } from './floor';
import { Positions } from './positions';
import { costOf, plain, type Intent } from './terms';

const { onOrder } = TradingService.commands;

/** How long an order is in execution before its deal is opened or closed. */
const EXECUTION = 300;
/**
 * Replaces EXECUTION when an order is placed on a listing with the 'slow execution' oddity.
 * Closings keep the shorter delay there too.
 */
const SLOW_EXECUTION = 10 * SECOND;

/** Takes orders, keeps those that wait, and fills them. */
export class Desk {
  readonly positions: Positions;
  /**
   * Orders in execution, in order of arrival and not of time, since delays differ. An entry holds
   * the same object as book.orders, not a copy.
   */
  private readonly due: { order: Order; book: AccountBook; at: number }[] = [];
  private reported: number;
  /**
   * Market time of the last step, from which the next one counts its nights.
   */
  private stepped: number;

  constructor(
    private readonly floor: Floor,
    private readonly books: ReadonlyMap<number, AccountBook>,
  ) {
    this.positions = new Positions(floor);
    this.reported = this.stepped = floor.market.time;
  }

  /** A new order, a change or a cancellation of one, or the closing of a deal: the request tells which. */
  take(book: AccountBook, request: Order): Order {
    // A named deal wins over a named order, so a request with both is a closing.
    if (named(request.dealId)) return this.close(book, request);
    if (!named(request.orderId)) return this.place(book, request);
    const order = book.orders.get(request.orderId!);
    if (!order) return refused(Order, request, Code.kOrderNotFound);
    // An order in execution is no longer active, so it can be neither changed nor cancelled.
    if (order.status !== 'active') return refused(Order, request, Code.kOrderIsNotActive);
    return request.status === 'canceled'
      ? this.finish(book, order, { status: 'canceled', cancellationTime: this.now })
      : this.change(book, order, request);
  }

  /** A market order of the broker's own making: checked like any other, and filled without delay. */
  takeAtOnce(book: AccountBook, request: Order): Order {
    // The answer is a copy, so the live order is looked up in the queue by id. It is not there if
    // it was refused or is a limit or stop order that keeps waiting; then the answer stands.
    const answer = this.take(book, request);
    const waiting = this.due.findIndex(({ order }) => order.orderId === answer.orderId);
    if (waiting < 0) return answer;
    // Taken out before it is filled, or a later step would execute it again.
    const { order } = this.due.splice(waiting, 1)[0]!;
    this.execute(book, order);
    return order;
  }

  /** Gives a deal exactly these levels: an absent one is removed. */
  edit(book: AccountBook, request: Deal): Deal {
    const deal = book.deals.get(request.id ?? '');
    if (!deal) return refused(Deal, request, Code.kDealNotExist);
    const listing = this.floor.market.find(deal.instrument)!;
    const price = this.positions.closingPriceOf(deal);
    // Levels are held against the price at which the deal would close now. A trail is a distance:
    // a negative one is refused, and setLevels turns zero into none.
    if (!levelsFit(listing, deal.direction!, price, request) || (request.trail?.value ?? 0) < 0) {
      return refused(Deal, request, Code.kWrongPrice);
    }
    this.positions.setLevels(book, deal, request);
    return copy(Deal, deal);
  }

  /** Lets everything happen that is due at the market's time. */
  step(): void {
    const { time } = this.floor.market;
    // Nights come before executions, so a deal opened in this step does not pay for nights that
    // passed before it.
    const nights = chargedNights(this.stepped, time);
    this.stepped = time;
    if (nights) for (const book of this.books.values()) this.positions.chargeNights(book, nights);
    for (const one of this.due.filter(({ at }) => at <= time)) {
      this.due.splice(this.due.indexOf(one), 1);
      this.execute(one.book, one.order);
    }
    // The absolute difference keeps the reports going when market time jumps back; without it they
    // would pause until the old time was reached again.
    const isFullSecond = Math.abs(time - this.reported) >= SECOND;
    if (isFullSecond) this.reported = time;
    for (const book of this.books.values()) {
      // Watching can fill orders and close deals, which changes both maps, so the loops run over
      // copies. The deals are copied after the orders are done, so one just opened has its levels
      // watched in the same step.
      for (const order of [...book.orders.values()]) this.watch(book, order);
      for (const deal of [...book.deals.values()]) this.positions.watch(book, deal);
      if (isFullSecond && book.deals.size) this.positions.reportFigures(book);
    }
  }

  /** What an order asks for, or nothing when its instrument is unknown. */
  intentOf(order: Order): Intent | null {
    const listing = this.floor.market.find(order.instrument);
    if (!listing) return null;
    return {
      listing,
      feed: this.floor.feeds.get(order.feedId ?? listing.feedIds[0]!),
      direction: order.direction ?? 'buy',
      type: order.type ?? 'market',
      price: order.price?.value ?? null,
    };
  }

  private place(book: AccountBook, request: Order): Order {
    const intent = this.intentOf(request);
    // Written out with its own number before it is judged, so that a refused order also lands
    // among the past orders and is reported.
    const order = this.written(book, request, intent?.listing);
    const refusal = intent ? this.refusalOf(book, intent, order) : Code.kUnsupportedInstrumentForTrading;
    if (refusal) return this.reject(book, order, refusal);
    book.orders.set(order.orderId!, order);
    // Copied before enqueue changes the status: the reply to a market order says 'active', while
    // the notification says 'in execution'.
    const reply = copy(Order, order);
    const delay = intent?.listing.oddity === 'slow execution' ? SLOW_EXECUTION : EXECUTION;
    if (order.type === 'market') this.enqueue(book, order, delay);
    this.report(book, order, UpdateType.UPD_CREATE);
    return reply;
  }

  private change(book: AccountBook, order: Order, request: Order): Order {
    const { contracts, price, takeProfit, stopLoss, expirationTime } = request;
    // Works on a copy, so a refusal leaves the standing order as it was. Absent fields keep their
    // values, and 0 contracts count as absent. An expirationTime of 0 is taken over and removes
    // the expiry, hence the test against null.
    const changed = copy(Order, order, {
      ...(contracts && { contracts }),
      ...(price && { price }),
      ...(takeProfit && { takeProfit }),
      ...(stopLoss && { stopLoss }),
      ...(expirationTime !== null && { expirationTime }),
      amendedTime: this.now,
    });
    const intent = this.intentOf(changed)!;
    changed.volume = changed.contracts! * intent.listing.contractSize;
    const refusal = this.refusalOf(book, intent, changed);
    if (refusal) return refused(Order, request, refusal);
    // The copy replaces the old object under the same id. This works because take lets only active
    // orders through, and the queue holds no reference to those.
    book.orders.set(changed.orderId!, changed);
    this.report(book, changed, UpdateType.UPD_UPDATE);
    return copy(Order, changed);
  }

  private close(book: AccountBook, request: Order): Order {
    const deal = book.deals.get(request.dealId!);
    const order = this.written(book, request, this.floor.market.find(deal?.instrument ?? request.instrument));
    const refusal = this.closingRefusal(book, order, deal);
    if (refusal) return this.reject(book, order, refusal);
    // Instrument and feed come from the deal, whatever the request said, so that execute quotes
    // the price where the deal is held.
    Object.assign(order, { instrument: deal!.instrument, feedId: deal!.feedId });
    // Blocks a second closing and keeps Positions.watch from acting on the deal's levels until the
    // order is executed.
    deal!.status = 'closing';
    book.orders.set(order.orderId!, order);
    this.enqueue(book, order);
    this.report(book, order, UpdateType.UPD_CREATE);
    return copy(Order, order);
  }

  private closingRefusal(book: AccountBook, order: Order, deal: Deal | undefined): Code | null {
    if (!deal) {
      const isPast = book.trades.some((trade) => trade.id === order.dealId);
      return isPast ? Code.kDealAlreadyClosed : Code.kDealNotExist;
    }
    if (deal.status === 'closing') return Code.kDealBeingClosed;
    if (order.direction === deal.direction) return Code.kOrderDealWrongDirection;
    // Closing all contracts is allowed, more is not. The negated form also refuses NaN, and a
    // request without contracts arrives here as 0.
    if (!(order.contracts! > 0 && order.contracts! <= deal.contracts!)) return Code.kOrderDealWrongVolume;
    const { market } = this.floor;
    const listing = market.find(deal.instrument)!;
    if (isDisabled(book, listing)) return Code.kInstrumentTradingModeDisabled;
    return listing.schedule.isOpen(market.time) ? null : Code.kIntrumentOutsideTradingHours;
  }

  private refusalOf(book: AccountBook, intent: Intent, order: Order): Code | null {
    const { market } = this.floor;
    if (order.expirationTime && order.expirationTime <= market.time) return Code.kInconsistentOrderState;
    // The part of the order that would only close what is held: a sell of 5 against a held buy of
    // 3 passes on 3, a sell of 2 passes on 2.
    const held = this.oppositeOnNetting(book, order)?.contracts ?? 0;
    return refusalOf(market, book, intent, order.contracts!, order, Math.min(held, order.contracts!));
  }

  private enqueue(book: AccountBook, order: Order, delay = EXECUTION): void {
    order.status = 'in execution';
    this.due.push({ order, book, at: this.floor.market.time + delay });
  }

  private watch(book: AccountBook, order: Order): void {
    if (order.status !== 'active') return;
    const { market } = this.floor;
    // Tested before the schedule, so an order also expires while its market is closed.
    if (order.expirationTime && order.expirationTime <= market.time) {
      this.finish(book, order, { status: 'canceled', cancellationTime: this.now, comment: 'Expired' });
      return;
    }
    const intent = this.intentOf(order)!;
    if (!intent.listing.schedule.isOpen(market.time)) return;
    const price = this.sideOf(intent);
    // True for a buy limit and a sell stop, which wait for the price to fall to theirs; false for
    // a sell limit and a buy stop, which wait for it to rise.
    const waitsForLess = (order.type === 'limit') === (order.direction === 'buy');
    if (waitsForLess ? price <= order.price!.value : price >= order.price!.value) this.execute(book, order);
  }

  /** Fills an order at the side that it sees now. */
  private execute(book: AccountBook, order: Order): void {
    const intent = this.intentOf(order)!;
    const price = this.sideOf(intent);
    // Splits the order into a closing and an opening part. On a netting account, a sell of 5
    // against a held buy of 3 closes 3 and opens 2. An order that names a deal never opens
    // anything, and closes at most what is left of it.
    const closed = named(order.dealId) ? book.deals.get(order.dealId!) : this.oppositeOnNetting(book, order);
    const closing = Math.min(closed?.contracts ?? 0, order.contracts!);
    const opening = named(order.dealId) ? 0 : plain(order.contracts! - closing);
    // Time may have passed since the order was accepted, so the deal can be gone or the funds used
    // up. Cover is needed for the opening part alone.
    let refusal: Code | null = null;
    if (intent.listing.oddity === 'refused by the provider') refusal = Code.kExternalError;
    else if (!opening && !closed) refusal = Code.kDealAlreadyClosed;
    else if (opening && !isCovered(this.floor.market, book, intent, opening)) refusal = Code.kNotEnoughFunds;
    if (refusal) {
      this.reject(book, order, refusal);
      return;
    }
    // The type 'limit' makes priceOf return the fill price instead of quoting again. With nothing
    // to open the commission is 0.
    const cost = costOf(this.floor.market, book, { ...intent, type: 'limit', price }, opening);
    this.finish(book, order, {
      status: 'filled',
      filledPrice: createFromNumber(price, intent.listing.digits),
      filledTime: this.now,
      commission: money(-cost.commission),
    });
    if (closed) this.positions.close(book, closed, price, order.type!, closing);
    if (opening) this.positions.open(book, intent, order, price, opening);
    this.positions.reportFigures(book);
  }

  private sideOf({ listing, feed, direction }: Intent): number {
    return sidePrice(shownQuote(this.floor.market, listing, feed), listing, direction);
  }

  /** On a netting account an order first closes what is held the other way round. */
  private oppositeOnNetting(book: AccountBook, order: Order): Deal | undefined {
    if (!book.isNetting) return undefined;
    return [...book.deals.values()].find(
      (deal) => deal.instrument === order.instrument && deal.direction !== order.direction,
    );
  }

  private written(book: AccountBook, request: Order, listing: Listing | undefined): Order {
    const contracts = request.contracts ?? 0;
    // Values of the request that are not set here are carried over. An unknown instrument counts
    // with a contract size of 1, and an expirationTime of 0 means no expiry.
    return copy(Order, request, {
      orderId: this.floor.numbers.next(100, this.floor.market.time),
      accountId: book.id,
      status: 'active',
      creationTime: this.now,
      sortingTime: this.now,
      contracts,
      volume: contracts * (listing?.contractSize ?? 1),
      expirationTime: request.expirationTime ?? 0,
      feedId: request.feedId ?? listing?.feedIds[0] ?? null,
      isNetting: book.isNetting,
      ...(listing && {
        marginCurrency: listing.marginCurrency,
        profitCurrency: listing.profitCurrency,
        instrumentDescription: listing.description,
      }),
    });
  }

  private reject(book: AccountBook, order: Order, code: Code): Order {
    // Only an order already in the book has set its deal to 'closing'. A second closing request
    // refused at once is not in the book, so it must not reopen a deal whose first closing is
    // still due.
    const deal = book.orders.has(order.orderId!) ? book.deals.get(order.dealId ?? '') : undefined;
    if (deal) deal.status = 'open';
    return this.finish(book, order, {
      status: 'rejected',
      rejectTime: this.now,
      error: errorOf(code),
      ...(code === Code.kExternalError && { comment: 'The provider has no liquidity at this price' }),
    });
  }

  /** Moves an order to the past with its outcome. */
  private finish(book: AccountBook, order: Order, outcome: Partial<Order>): Order {
    // Changes the live object, so holders of it see the outcome. Deleting does nothing for an
    // order refused before it was stored. The newest past order comes first.
    Object.assign(order, outcome, { sortingTime: this.now });
    book.orders.delete(order.orderId!);
    book.pastOrders.unshift(order);
    this.report(book, order, UpdateType.UPD_UPDATE);
    return copy(Order, order);
  }

  private report(book: AccountBook, order: Order, updateType: UpdateType): void {
    this.floor.tell(book.owner, onOrder, copy(Order, order, { updateType }));
  }

  private get now(): number {
    return serverTime(this.floor.market.time);
  }
}

/**
 * Both null and '0' stand for no id.
 */
const named = (id: string | null) => id !== null && id !== '0';

/**
 * The message is made from the enum's key: 'kNotEnoughFunds' loses its k and gets a space before
 * each later capital, giving 'Not Enough Funds'.
 */
const errorOf = (errorCode: Code) =>
  fill(TradingError, { errorCode, errorMessage: Code[errorCode].slice(1).replace(/(?<=.)([A-Z])/g, ' $1') });

function refused<R extends Order | Deal>(
  type: new (backing: R['backingObject']) => R,
  request: R,
  code: Code,
): R {
  // Answers with a copy of the request carrying the error. Nothing is stored or reported, unlike
  // with reject.
  const answer = new type({ ...request.backingObject });
  answer.error = errorOf(code);
  return answer;
}
