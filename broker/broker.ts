import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocketServer } from 'ws';
import type { Backing } from '@core/codec/backing';
import { CMD_USER_AUTHORIZE } from '@core/network/message-ids';
import { answers } from './answers';
import { TradingLink, type Request } from './trading-link';

export interface BrokerOptions {
  /** 0, the default, takes any free port. */
  port?: number;
}

export type Broker = Awaited<ReturnType<typeof startBroker>>;

/** Starts the local broker; resolves once it listens. */
export async function startBroker({ port = 0 }: BrokerOptions = {}) {
  const links = new Set<TradingLink>();
  const failures: Failure[] = [];
  let delay = 0;

  function reply(link: TradingLink, { commandId, requestId, payload }: Request): void {
    const answer = { messageId: commandId, requestId };
    const failure = failures.findIndex((one) => one.commandId === commandId);
    if (failure >= 0) {
      const { errorCode, data = {} } = failures.splice(failure, 1)[0]!;
      link.send({ ...answer, errorCode, data });
      return;
    }
    const data = answers[commandId]?.(payload, { port: (http.address() as AddressInfo).port });
    if (data) link.send({ ...answer, errorCode: 0, data });
    else {
      console.warn(`Unknown command ${commandId} ${JSON.stringify(payload).slice(0, 200)}`);
      link.send({ ...answer, errorCode: ERR_NOT_IMPLEMENTED });
    }
  }

  const http = createServer((_, response) => response.writeHead(404).end());
  const sockets = new WebSocketServer({ server: http });
  sockets.on('connection', (socket) => {
    const link = new TradingLink(socket, (from, request) => {
      if (delay > 0) setTimeout(() => reply(from, request), delay);
      else reply(from, request);
    });
    links.add(link);
    socket.on('close', () => links.delete(link));
  });
  await new Promise<void>((listening, failed) => {
    http.once('error', failed);
    http.listen(port, '127.0.0.1', listening);
  });

  return {
    port: (http.address() as AddressInfo).port,
    /** Breaks off every open trading connection. */
    cut: () => links.forEach((link) => link.cut()),
    /** The trading connections open now never say another word; later ones do. */
    fallSilent: () => links.forEach((link) => link.fallSilent()),
    /** The next request of this command fails. Call it again to fail one more. */
    failNext: (commandId: number, errorCode: number, data?: Backing) =>
      void failures.push({ commandId, errorCode, ...(data && { data }) }),
    /** The next login fails, with ERR_SECURITY unless told otherwise. */
    refuseLogin: (errorCode = ERR_SECURITY) =>
      void failures.push({ commandId: CMD_USER_AUTHORIZE, errorCode }),
    /** Every answer from now on comes so many milliseconds late; 0 ends it. */
    answerLate: (milliseconds: number) => void (delay = milliseconds),
    async close(): Promise<void> {
      links.forEach((link) => link.cut());
      sockets.close();
      http.closeAllConnections();
      await new Promise((closed) => http.close(closed));
    },
  };
}

interface Failure {
  commandId: number;
  errorCode: number;
  data?: Backing;
}

const ERR_SECURITY = 22;
const ERR_NOT_IMPLEMENTED = 18;
