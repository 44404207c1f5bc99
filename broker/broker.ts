import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocketServer } from 'ws';
import type { Backing } from '@core/codec/backing';
import { ResultCode } from '@core/errors/result-code';
import { CMD_USER_AUTHORIZE } from '@core/network/message-ids';
import type { Client } from './server/client';
import { TradingServer } from './server/trading-server';
import { World } from './world';
import { endOfBlocks } from './market/history';
import { MINUTE } from './market/schedule';
import { STEP } from './market/walk';

export interface BrokerOptions {
  /** 0, the default, takes any free port. */
  port?: number;
  /** The same seed gives the same prices and the same clients. */
  seed?: string;
  /** Stops the world's clock at this moment: it then moves by `advance` alone. */
  time?: number;
  /** How often the world moves on, in milliseconds. */
  pace?: number;
}

export type Broker = Awaited<ReturnType<typeof startBroker>>;

/** Starts the local broker; resolves once it listens. */
export async function startBroker({ port = 0, seed = 'orvexa', time, pace = 250 }: BrokerOptions = {}) {
  const clients = new Set<Client>();
  const http = createServer((_, response) => response.writeHead(404).end());
  const sockets = new WebSocketServer({ server: http });
  await new Promise<void>((listening, failed) => {
    http.once('error', failed);
    http.listen(port, '127.0.0.1', listening);
  });
  const ownPort = (http.address() as AddressInfo).port;
  const addresses = {
    // another name than that of the guest server, so that a login moves the connection
    trading: () => `localhost:${ownPort}`,
    member: () => `http://127.0.0.1:${ownPort}`,
  };

  let ahead = 0;
  const now = () => (time ?? Date.now()) + ahead;
  const begin = () => new TradingServer(new World(seed, now(), clients), clients, addresses);
  let server = begin();
  sockets.on('connection', (socket) => server.connect(socket));
  const timer = time === undefined ? setInterval(() => server.step(now()), pace) : undefined;

  return {
    port: ownPort,
    /** Breaks off every open trading connection. */
    cut: () => clients.forEach((client) => client.cut()),
    /** The trading connections open now never say another word; later ones do. */
    fallSilent: () => clients.forEach((client) => client.fallSilent()),
    /** The next request of this command fails. Call it again to fail one more. */
    failNext: (commandId: number, errorCode: number, data?: Backing) =>
      void server.failures.push({ commandId, errorCode, ...(data && { data }) }),
    /** The next login fails, with ERR_SECURITY unless told otherwise. */
    refuseLogin: (errorCode: number = ResultCode.ERR_SECURITY) =>
      void server.failures.push({ commandId: CMD_USER_AUTHORIZE, errorCode }),
    /** Every answer from now on comes so many milliseconds late; 0 ends it. */
    answerLate: (milliseconds: number) => void (server.delay = milliseconds),
    /** Lets so much time pass at once, with all that happens in it. */
    advance: (milliseconds: number) => {
      const end = now() + milliseconds;
      const stride = Math.max(pace, Math.min(MINUTE, milliseconds / 1000));
      for (let at = now() + stride; at < end; at += stride) server.step(at);
      ahead += milliseconds;
      server.step(end);
    },
    /** Moves a price; it runs back into its walk within ten minutes. */
    movePrice: (symbol: string, price: number) => {
      const { market } = server.world;
      const listing = market.find(symbol);
      if (!listing) throw new Error(`There is no instrument ${symbol}`);
      server.step(now());
      market.move(listing, price, endOfBlocks(market, listing));
      ahead += STEP;
      server.step(now());
    },
    /** Begins anew from the seed, at the real time. Every connection is broken off. */
    reset: () => {
      clients.forEach((client) => client.cut());
      ahead = 0;
      server = begin();
    },
    async close(): Promise<void> {
      clearInterval(timer);
      clients.forEach((client) => client.cut());
      sockets.close();
      http.closeAllConnections();
      await new Promise((closed) => http.close(closed));
    },
  };
}
