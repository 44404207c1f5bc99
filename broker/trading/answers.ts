/*
 * Answers the client's trading commands: placing, changing and looking up orders and deals, and
 * working out the cost of an order before it is placed. Requests that name an account are led to
 * its book by `bookOf`. Changes then go to the desk, which decides on them, while lookups read the
 * book and estimates hand the desk's intent to the functions of `terms`.
 */
import { fill } from '@core/codec/record';
import { Deal } from '@sdk/trading/deal';
import { Order } from '@sdk/trading/order';
import { TradingService } from '@sdk/trading/trading-service';
import type { AccountBook } from '../accounts/account-book';
import { found, on, type Answer } from '../server/answers';
import type { World } from '../world';
import { copy } from './floor';
import { costInfo, marginCommission, orderForm } from './terms';

const { commands } = TradingService;

/** Orders and open deals. */
export function tradingAnswers(world: World): readonly Answer[] {
  const { market, desk } = world;
  const { bookOf } = world.accounts;
  // The deal goes through `valueNow` first, and the answer carries a copy of the result.
  const shown = (deal: Deal) => copy(Deal, desk.positions.valueNow(deal));
  return [
    on(commands.tradingOrder, (request, client) => desk.take(bookOf(client, request.accountId), request)),
    on(commands.tradingOrderGet, ({ accountId, orderId }, client) => {
      // Waiting orders are looked up by key first, then the past ones by a search.
      const { orders, pastOrders } = bookOf(client, accountId);
      return found(orders.get(orderId ?? '') ?? pastOrders.find((order) => order.orderId === orderId));
    }),
    on(commands.tradingOrderGetList, ({ accountId }, client) =>
      [...bookOf(client, accountId).orders.values()].map((order) => copy(Order, order)),
    ),
    on(commands.tradingDealGet, ({ id }, { person }) => {
      // The request names no account, so the deal is sought in the books of the person; without a
      // person there are none.
      const books = person ? world.accounts.of(person) : [];
      const open = books.flatMap((book) => book.deals.get(id ?? '') ?? []);
      const closedIn = (of: readonly AccountBook[]) =>
        of.flatMap(({ trades }) => trades).find((trade) => trade.id === id);
      // An open deal wins, then the person's own closed trades, then those of
      // `copyTrading.traders`, which need a person too.
      return open[0]
        ? shown(open[0])
        : found(closedIn(books) ?? (person && closedIn(world.copyTrading.traders)));
    }),
    on(commands.tradingDealGetList, ({ accountId }, client) =>
      [...bookOf(client, accountId).deals.values()].map(shown),
    ),
    on(commands.tradingDealEdit, (request, client) => desk.edit(bookOf(client, request.accountId), request)),
    on(commands.tradingGetOrderForm, (request, client) => {
      const book = bookOf(client, request.accountId);
      const intent = found(desk.intentOf(fill(Order, intentFields(request))));
      const free = desk.positions.figuresOf(book).freeMargin!.value;
      return orderForm(market, book, free, intent, {
        contracts: request.contracts,
        margin: request.orderMargin?.value ?? null,
      });
    }),
    on(commands.tradingGetMarginCommission, (request, client) =>
      marginCommission(
        market,
        bookOf(client, request.accountId),
        found(desk.intentOf(request)),
        request.contracts ?? 0,
      ),
    ),
    on(commands.tradingGetNewOrderCostInfo, (request, client) =>
      costInfo(market, bookOf(client, request.accountId), found(desk.intentOf(request)), request.volume ?? 0),
    ),
  ];
}

/**
 * Picks the five fields that make the intent, so the request's contracts and margin stay out of
 * the order.
 */
const intentFields = ({
  instrument,
  feedId,
  direction,
  type,
  price,
}: Pick<Order, 'instrument' | 'feedId' | 'direction' | 'type' | 'price'>) => ({
  instrument,
  feedId,
  direction,
  type,
  price,
});
