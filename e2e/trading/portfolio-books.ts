/*
 * Keeps a second connection to the broker, logged in as the trader, through which tests read
 * accounts, deals and statistics or open a deal. The methods share one current line, which a cut
 * replaces, while the accounts are read once and kept.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { firstValueFrom as one } from 'rxjs';
import { AccountsService } from '@sdk/accounts/accounts-service';
import type { Direction } from '@sdk/trading/enums';
import { TradingService } from '@sdk/trading/trading-service';
import { UsersService } from '@sdk/users/users-service';
import type { Broker } from '../../broker/broker';
import { TestClient } from '../../broker/test-client';
import { PASSWORD } from '../../broker/users/people';

/**
 * The password yields a token, and a second authorization with that token completes the login.
 * Nothing is sent before the network is ready.
 */
async function connect(port: number) {
  const network = new TestClient(port);
  await network.ready;
  const users = new UsersService(network);
  const { token } = await one(users.userAuthorize({ login: 'trader@orvexa.test', password: PASSWORD }));
  await one(users.userAuthorize({ token }));
  return { network, trading: new TradingService(network) };
}

/** The trader on another device: what the broker's books say, to hold the screens against. */
export async function openBooks(broker: Broker) {
  let line = await connect(broker.port);
  const accounts = await one(new AccountsService(line.network).accountGetAllUser({}));
  const account = (name = 'Main') => accounts.find((one) => one.name?.startsWith(name))!;
  const deals = (name?: string) => one(line.trading.tradingDealGetList({ accountId: account(name).id! }));
  return {
    // A getter, so that callers get the service of the present line after a cut; a reference kept
    // from before belongs to the old one.
    get trading() {
      return line.trading;
    },
    account,
    deals,
    deal: async (symbol: string, name?: string) =>
      (await deals(name)).find(({ instrument }) => instrument === symbol),
    stats: async (name?: string) =>
      (await one(line.trading.tradingGetAccountsStats([account(name).id!])))[0]!,

    // An accepted order isn't a deal yet, so this asks every 350 ms until a deal with its order id
    // is listed. A refusal throws with the instrument's name.
    async open(instrument: string, direction: Direction, contracts: number) {
      const request = { accountId: account().id!, instrument, direction, contracts, type: 'market' } as const;
      const { orderId, error } = await one(line.trading.tradingOrder(request));
      if (error.errorCode) throw new Error(`${instrument}: ${error.errorMessage}`);
      for (;;) {
        await pause(350);
        const opened = (await deals()).find((deal) => deal.orderId === orderId);
        if (opened) return opened;
      }
    },

    /** Cuts every line, and with it what was to come late. This device is back at once. */
    async cut() {
      broker.cut();
      // Comes before connecting, because the new login waits for answers too and would be held up
      // by the delay.
      broker.answerLate(0);
      line = await connect(broker.port);
    },
    close: () => line.network.close(),
  };
}
