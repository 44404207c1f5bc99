/*
 * Answers the trading server's copy-trade commands from the state of one world. Each entry ties a
 * command to a handler, which gets the request and the client who sent it. The handlers keep
 * nothing themselves: they read and change the accounts, offers and subscriptions that the world
 * holds. Those that change an offer or a strategy check the account first, so a refusal leaves the
 * state as it was.
 */
import { fill } from '@core/codec/record';
import { CopyTradeClient, CopyTradeOfferPage, PageInfo, PotentialInvestors } from '@sdk/trading/copy-trade';
import { TradingService } from '@sdk/trading/trading-service';
import type { AccountBook } from '../accounts/account-book';
import { found, on, refusal, type Answer } from '../server/answers';
import type { Client } from '../server/client';
import type { World } from '../world';
import { mayFollow, mayOffer } from './copy-trading';
import { FACELESS, roster } from './roster';

const { commands } = TradingService;

/** Who stands behind an account; `address` is that of the server with the pictures. */
export function faceOf({ people }: World, address: string, { id, owner }: AccountBook) {
  // The roster's name comes first; the owner's name is built only for an account that isn't in the
  // roster.
  const user = people.find(owner)?.user;
  return {
    name: roster.get(id)?.name ?? `${user?.firstName} ${user?.lastName}`,
    userpicUrl: `${address}/traders/${id === FACELESS ? 'lost' : id}.svg`,
    userpicSeed: id,
  };
}

/** Subscriptions, offers and strategies. */
export function copyTradeAnswers(world: World, address: string): readonly Answer[] {
  const { accounts, copyTrading, market } = world;
  const { offers, subscriptions } = copyTrading;
  // Taken off its object and called bare below, so `bookOf` must not rely on `this`.
  const { bookOf } = accounts;
  // The client's own account is tried before a trader's. Without a logged-in person neither is
  // looked up, not even for a valid trader id.
  const ownOrTrader = ({ person }: Client, id: number | null) =>
    found(person && (accounts.find(person, id) ?? copyTrading.trader(id)));
  const offering = (client: Client, id: number | null) => {
    if (!mayOffer(bookOf(client, id))) throw refusal('This account may not offer a strategy.');
  };
  // In the list requests an id of null or 0 sets no limit, nor does an empty list of accounts. The
  // status is compared with null instead, so a status of 0 still filters.
  return [
    on(commands.tradingSetCopyTradeSubscription, (request, client) =>
      copyTrading.subscribe(bookOf(client, request.investor), request),
    ),
    on(commands.tradingGetCopyTradeSubscriptions, ({ investor, trader, status }, { person }) =>
      subscriptions.all.filter(
        (one) =>
          accounts.find(person, one.investor) &&
          (!investor || one.investor === investor) &&
          (!trader || one.trader === trader) &&
          (status === null || one.status === status),
      ),
    ),
    on(commands.tradingCopyTradeGetPotentialInvestors, ({ traderId }, { person }) => {
      // The trader's own account is left out, so that a client who is a trader isn't offered to
      // follow himself.
      const books = accounts.of(found(person)).filter((book) => mayFollow(book) && book.id !== traderId);
      return fill(PotentialInvestors, { ids: books.map(({ id }) => id) });
    }),
    on(commands.tradingSetCopyTradeOffer, (request, client) => {
      offering(client, request.accountId);
      offers.set(request, market.time);
    }),
    on(commands.tradingGetCopyTradeOfferList, ({ offerId, accounts: ids, status }) =>
      fill(CopyTradeOfferPage, {
        offers: offers.all.filter(
          (offer) =>
            (!offerId || offer.id === offerId) &&
            (!ids?.length || ids.includes(offer.accountId!)) &&
            (status === null || offer.status === status),
        ),
        pageInfo: fill(PageInfo, { more: false }),
      }),
    ),
    on(commands.tradingCopyTradeSetAccount, (request, client) => {
      offering(client, request.accountId);
      // The book itself isn't used. The call stands before `setStrategy` so that, if it throws for
      // this account, the strategy stays unchanged.
      if (request.commissionAccountId) bookOf(client, request.commissionAccountId);
      copyTrading.setStrategy(request);
    }),
    on(commands.tradingCopyTradeGetAccount, ({ accountId }, client) =>
      copyTrading.strategyOf(ownOrTrader(client, accountId).id),
    ),
    on(commands.tradingCopyTradeGetClient, ({ accountId }, client) =>
      fill(CopyTradeClient, faceOf(world, address, ownOrTrader(client, accountId))),
    ),
  ];
}
