/*
 * Builds the handlers that answer requests for accounts, instrument rules, trading history and
 * wallet history. A handler first finds the books that the client may see, then picks records from
 * them by the filter of the request, and gives back a page or a pair of sums. Page and sum share
 * one selection function for payments, transfers and a client's own deals, so their totals fit the
 * listed records. The handlers read the live books of the world; only the account update writes to
 * one, and it then tells the owner.
 */
import { BackingFields } from '@core/codec/backing';
import { ResultCode } from '@core/errors/result-code';
import { fill } from '@core/codec/record';
import { Account } from '@sdk/accounts/account';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { ProfitSums, Payment, type PaymentFilter } from '@sdk/trading/payment';
import { Deal, type DealFilter } from '@sdk/trading/deal';
import { Order, type OrderHistoryFilter } from '@sdk/trading/order';
import { TradingService } from '@sdk/trading/trading-service';
import { UpdateType } from '@sdk/trading/enums';
import { WalletService } from '@sdk/wallet/wallet-service';
import { WalletSums, WalletTransaction, type WalletHistoryFilter } from '@sdk/wallet/wallet';
import { SECOND, utcOf } from '../market/schedule';
import { Refusal, found, on, type Answer } from '../server/answers';
import type { Client } from '../server/client';
import { copy } from '../trading/floor';
import type { World } from '../world';
import type { AccountBook } from './account-book';
import { cents, money } from './money';
import { paged } from './paging';
import { ruleOf } from './rules';

const accounts = AccountsService.commands;
const trading = TradingService.commands;
const wallet = WalletService.commands;

/** Accounts with their rules, figures and history. */
export function accountAnswers(world: World): readonly Answer[] {
  const { market, desk } = world;
  // A client without a person has no books, so the list requests give an empty list instead of a
  // refusal.
  const booksOf = ({ person }: Client) => (person ? world.accounts.of(person) : []);
  // Taken off its object and called bare below, so it has to work without `this`.
  const { bookOf } = world.accounts;
  const listingOf = (symbol: string | null) => {
    const listing = found(market.find(symbol));
    // The listing exists, but a request for its single rule is refused as if it did not. The
    // request for several rules leaves such a listing out instead.
    if (listing.oddity === 'no rule') throw new Refusal(ResultCode.ERR_NOT_FOUND);
    return listing;
  };
  return [
    on(accounts.accountGetAllUser, (_, client) => booksOf(client).map(({ account }) => account)),
    on(accounts.accountGet, ({ id }, client) => bookOf(client, id).account),
    on(accounts.accountUpdate, (change, client) => {
      const book = bookOf(client, change.id);
      // Fields in the backing object of the change win over the old ones, and the rest stay. The
      // book gets a new Account, so a reference taken earlier keeps the old values.
      book.account = new Account({ ...book.account.backingObject, ...change.backingObject });
      // Has to follow the assignment, since changed() reads the account from the book.
      world.tell(book.owner, accounts.onAccountUpdated, changed(book));
    }),
    on(accounts.accountGetInstrumentRule, ({ id, instrument }, client) =>
      ruleOf(bookOf(client, id), listingOf(instrument)),
    ),
    on(accounts.accountGetInstrumentsRule, ({ accountId, instruments }, client) => {
      const book = bookOf(client, accountId);
      // Unknown symbols vanish in the flatMap, so the answer can be shorter than the request. It
      // keeps the order asked for, duplicates included.
      return (instruments ?? [])
        .flatMap((symbol) => market.find(symbol) ?? [])
        .filter(({ oddity }) => oddity !== 'no rule')
        .map((listing) => ruleOf(book, listing));
    }),
    on(accounts.accountGetDefaultRule, ({ instrument }) => ruleOf(null, listingOf(instrument))),
    on(trading.tradingGetAccountsStats, (payload, client) => {
      // The ids become plain numbers because `includes` compares strictly with the id of a book.
      // No ids means no restriction.
      const ids = (BackingFields.getUIntArray(payload, 1) ?? []).map(Number);
      // An account younger than `figuresAfter` is left out, even when its id was asked for.
      return booksOf(client)
        .filter(({ id }) => !ids.length || ids.includes(id))
        .filter(({ account }) => market.time - account.timeCreatedUtc! >= world.accounts.figuresAfter)
        .map((book) => desk.positions.figuresOf(book));
    }),

    on(trading.tradingOrderGetHistory, (filter, client) =>
      paged(Order, selectedOrders(bookOf(client, filter.accountId), filter), filter),
    ),
    on(trading.tradingTradesGet, (filter, { person }) => {
      // The client's own book comes first; only without one is the account looked up among the
      // traders to copy.
      const own = world.accounts.find(person, filter.accountId);
      // of a trader every client sees what is closed
      const book = own ?? found(person && world.copyTrading.trader(filter.accountId));
      // Runs after the selection, so asking for a status other than "trade" on a trader's account
      // gives an empty list and not a refusal.
      const deals = selectedDeals(book, filter).filter(({ status }) => own || status === 'trade');
      return paged(Deal, deals, filter);
    }),
    on(trading.tradingTradesGetSum, (filter, client) =>
      sums(selectedDeals(bookOf(client, filter.accountId), filter).map((deal) => deal.netProfit!.value)),
    ),
    on(trading.tradingSearchPayments, (filter, client) =>
      paged(Payment, selectedPayments(bookOf(client, filter.accountId), filter), filter),
    ),
    on(trading.tradingPaymentsGetSum, (filter, client) =>
      sums(
        selectedPayments(bookOf(client, filter.accountId), filter).map(
          (payment) => payment.grossPayment!.value,
        ),
      ),
    ),
    on(wallet.walletHistory, (filter, client) =>
      paged(WalletTransaction, selectedTransfers(booksOf(client), filter), filter),
    ),
    on(wallet.walletHistoryGetSum, (filter, client) => {
      const { positive, negative } = split(
        selectedTransfers(booksOf(client), filter).map((one) => one.value!),
      );
      // Wallet sums go out as plain numbers, where sums() wraps its two in Decimal.
      return fill(WalletSums, { positiveSum: positive, negativeSum: negative });
    }),
  ];
}

/** The whole account, as a change of it is told. */
export const changed = ({ account }: AccountBook) =>
  copy(Account, account, { updateType: UpdateType.UPD_UPDATE });

/**
 * Both ends are inclusive, and a `to` of null or 0 leaves the period open: 100 is within (50, 100)
 * and within (null, 0). Time and bounds must be in the same unit.
 */
const isWithin = (time: number, from: number | null, to: number | null) =>
  time >= (from ?? 0) && (!to || time <= to);

/**
 * Records carry server time, so utcOf turns it back before it meets the bounds of the filter.
 */
const selectedOrders = ({ pastOrders }: AccountBook, filter: OrderHistoryFilter) =>
  pastOrders.filter(
    (order) =>
      (!filter.status || order.status === filter.status) &&
      (!filter.type || order.type === filter.type) &&
      isWithin(utcOf(order.sortingTime!), filter.fromTime, filter.toTime),
  );

/** Deals that are over, or with another status than "trade" the open ones too. */
function selectedDeals(book: AccountBook, filter: DealFilter): Deal[] {
  // Without a status both open and closed deals are taken, the open ones first; the status check
  // below then narrows them.
  const deals = filter.status === 'trade' ? book.trades : [...book.deals.values(), ...book.trades];
  // A deal without a close time passes whatever closing period is asked for, so open deals are not
  // lost to it. The opening period is tested on them too.
  return deals.filter(
    (deal) =>
      (!filter.status || deal.status === filter.status) &&
      (!filter.instrument || deal.instrument === filter.instrument) &&
      (!filter.instruments?.length || filter.instruments.includes(deal.instrument)) &&
      (!filter.signalTraderId || deal.signalTraderId === filter.signalTraderId) &&
      (!deal.closeTime || isWithin(utcOf(deal.closeTime), filter.fromCloseTime, filter.toCloseTime)) &&
      isWithin(utcOf(deal.openTime!), filter.fromOpenTime, filter.toOpenTime),
  );
}

const selectedPayments = ({ payments }: AccountBook, filter: PaymentFilter) =>
  payments.filter(
    (payment) =>
      (!filter.instrument || payment.instrument === filter.instrument) &&
      (!filter.instruments?.length || filter.instruments.includes(payment.instrument)) &&
      isWithin(utcOf(payment.time!), filter.timeGte, filter.timeLte),
  );

/** Of one wallet; the period comes in seconds. */
function selectedTransfers(books: readonly AccountBook[], filter: WalletHistoryFilter): WalletTransaction[] {
  // `kind` is compared with null and not by truthiness, so that a kind with the value 0 could
  // still be asked for.
  const { walletId, accountId, kind, kinds, currency, timeFrom, timeTo } = filter;
  // Transactions follow book after book, so across several accounts they are not in order of time
  // unless paged() sorts them.
  return books
    .filter(
      ({ id, account }) =>
        (!walletId || account.walletId!.isEquals(walletId)) && (!accountId || id === accountId),
    )
    .flatMap(({ transactions }) => transactions)
    .filter(
      (transaction) =>
        (kind === null || transaction.kind === kind) &&
        (!kinds?.length || kinds.includes(transaction.kind!)) &&
        (!currency || transaction.destCurrency === currency) &&
        isWithin(transaction.timeMsUtc! / SECOND, timeFrom, timeTo),
    );
}

/**
 * Gains and losses are added apart, and the negative sum keeps its sign: 5, -2, 0 and 3 give 8 and
 * -2. Rounding comes once, after the adding, so fractions of a cent are not lost one by one.
 */
function split(values: readonly number[]) {
  const sum = (of: readonly number[]) => cents(of.reduce((total, value) => total + value, 0));
  return {
    positive: sum(values.filter((value) => value > 0)),
    negative: sum(values.filter((value) => value < 0)),
  };
}

function sums(values: readonly number[]): ProfitSums {
  const { positive, negative } = split(values);
  return fill(ProfitSums, { positiveSum: money(positive), negativeSum: money(negative) });
}
