/*
 * Gives tests a second client of the broker under the same login, to read accounts and deals or to
 * trade without the screens. Calls go through `line`, the current connection, which `cut`
 * replaces; accounts and the favourites' id are read once, when the books are opened.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { firstValueFrom as one } from 'rxjs';
import { fill } from '@core/codec/record';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { WatchlistInstrument } from '@sdk/instruments/watchlist';
import type { Direction } from '@sdk/trading/enums';
import { TradingService } from '@sdk/trading/trading-service';
import { UsersService } from '@sdk/users/users-service';
import type { Broker } from '../../broker/broker';
import { TestClient } from '../../broker/test-client';

/**
 * Waits for the line and then for the login, so whoever gets the result can send requests at once.
 */
async function connect(broker: Broker, login: string) {
  const network = new TestClient(broker.port);
  await network.ready;
  await one(new UsersService(network).userAuthorize({ token: broker.tokenOf(login) }));
  return { network, trading: new TradingService(network) };
}

/** A client on another device: what the broker's books say, to hold the screens against. */
export async function openBooks(broker: Broker, login = 'trader@orvexa.test') {
  let line = await connect(broker, login);
  const accounts = await one(new AccountsService(line.network).accountGetAllUser({}));
  const [list] = await one(new InstrumentService(line.network).instrumentGetUserWatchlists());
  const favourites = list!.id!;
  /** By the beginning of its name, or by its number; else the first one. */
  const account = (name = '') => accounts.find((one) => one.name?.startsWith(name) || `${one.id}` === name)!;
  // Asks the broker anew on each call, which lets `open` poll it for a new deal.
  const deals = (name?: string) => one(line.trading.tradingDealGetList({ accountId: account(name).id! }));
  return {
    // A getter, as are those below, so that each access uses the line of that moment. A service
    // that a test has kept from before a cut still holds the old line.
    get trading() {
      return line.trading;
    },
    get accounts() {
      return new AccountsService(line.network);
    },
    get users() {
      return new UsersService(line.network);
    },
    get instruments() {
      return new InstrumentService(line.network);
    },
    all: accounts,
    account,
    deals,
    // The first deal in this symbol, or undefined if the account has none.
    deal: async (symbol: string, name?: string) =>
      (await deals(name)).find(({ instrument }) => instrument === symbol),
    stats: async (name?: string) =>
      (await one(line.trading.tradingGetAccountsStats([account(name).id!])))[0]!,

    // Places a market order on the first account and returns the deal that came of it. The answer
    // to the order carries just an order id, so the deal is looked up by that.
    async open(instrument: string, direction: Direction, contracts: number) {
      const request = { accountId: account().id!, instrument, direction, contracts, type: 'market' } as const;
      const { orderId, error } = await one(line.trading.tradingOrder(request));
      if (error.errorCode) throw new Error(`${instrument}: ${error.errorMessage}`);
      // Looks every 350 ms and sets no limit: if no deal comes, the test's own timeout ends the
      // wait.
      for (;;) {
        await pause(350);
        const opened = (await deals()).find((deal) => deal.orderId === orderId);
        if (opened) return opened;
      }
    },

    /** The id of the list that each client begins with. */
    favourites,
    async fillFavourites(...symbols: string[]) {
      const instruments = symbols.map((instrument) => fill(WatchlistInstrument, { instrument, feedId: 1 }));
      const list = { id: favourites, instruments };
      await one(new InstrumentService(line.network).instrumentUserWatchlistUpdate(list));
    },

    /** Cuts every line, and with it what was to come late. This device is back at once. */
    async cut() {
      // This client's line is cut with the others, hence the new login at the end. Lateness goes
      // back to 0 before that, so that it doesn't hold up the login.
      broker.cut();
      broker.answerLate(0);
      line = await connect(broker, login);
    },
    close: () => line.network.close(),
  };
}
