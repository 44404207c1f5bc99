/*
 * Runs one HTTP server on the loopback address that carries the personal area, the trading sockets
 * and the test controls. Requests under /control/ go to the controls and other requests to the
 * member server; sockets are split by path in the same way. Both servers belong to one `Backend`,
 * which a timer moves on unless a fixed time was given. The caller gets the same checked controls
 * that HTTP requests reach, and has to call `close` to end it all.
 */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { WebSocketServer } from 'ws';
import { Backend, type BackendOptions } from './backend';
import { careful, WrongCall } from './control-arguments';
import { type Controls, controls } from './controls';

/** Without a port the broker takes any free one. */
export type BrokerOptions = Partial<BackendOptions & { port: number }>;
export type Broker = Awaited<ReturnType<typeof startBroker>>;

/** Starts the local broker; resolves once it listens. */
export async function startBroker({ port = 0, seed = 'orvexa', time, pace = 250 }: BrokerOptions = {}) {
  // a long `advance` would outlast it, and the connection break off under the next request
  const http = createServer({ keepAliveTimeout: 0 });
  // A port that is already taken shows up as an error event, not as an exception, so it has to
  // reject the promise here.
  await new Promise<void>((listening, failed) => {
    http.once('error', failed);
    http.listen(port, '127.0.0.1', listening);
  });
  const sockets = new WebSocketServer({
    server: http,
    verifyClient: ({ req }, answer) => answer(isLocal(req), 403),
  });
  // With port 0 the system picks one, known only once the server listens. The backend is built
  // after that because it puts the port into the addresses it gives out.
  const ownPort = (http.address() as AddressInfo).port;
  const backend = new Backend({ seed, time, pace }, ownPort);
  const hand = careful(controls(backend));

  http.on('request', (request: IncomingMessage, response: ServerResponse) => {
    if (!isLocal(request)) {
      response.writeHead(403).end();
      return;
    }
    const isControl = request.url?.startsWith('/control/');
    const answered = isControl
      ? answerControl(hand, request, response)
      : backend.members.answer(request, response);
    answered.catch((error: unknown) => {
      console.error(`${request.method} ${request.url}:`, error);
      response.writeHead(500).end(error instanceof Error ? error.message : undefined);
    });
  });
  sockets.on('connection', (socket, request) => {
    if (request.url === '/ntf') backend.members.connect(socket);
    else backend.trading.connect(socket);
  });
  const timer = time === undefined ? setInterval(() => backend.step(), pace) : undefined;

  return {
    port: ownPort,
    ...hand,
    // The order matters: `http.close` waits for open connections, and `closeAllConnections` leaves
    // out those upgraded to WebSocket. Without `terminate` an open socket would keep this from
    // resolving.
    async close(): Promise<void> {
      clearInterval(timer);
      for (const socket of sockets.clients) socket.terminate();
      sockets.close();
      http.closeAllConnections();
      await new Promise((closed) => http.close(closed));
    },
  };
}

/** Any page in the developer's browser can reach this port, also under a name of its own. */
function isLocal({ headers: { host, origin } }: IncomingMessage): boolean {
  const names = [`http://${host}`, ...(origin === undefined ? [] : [origin])];
  // Compares whole host names: localhost:4200 gives localhost and passes, localhost.example
  // doesn't. An origin of "null" can't be parsed, becomes an empty name and is refused.
  return names.every((name) => ['127.0.0.1', 'localhost'].includes(URL.parse(name)?.hostname ?? ''));
}

/** Runs the control that the path names, with the arguments of the body, and answers with what it returns. */
async function answerControl(
  hand: Controls,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const name = request.url!.slice('/control/'.length);
  // Looks at own properties only, so that an inherited name such as toString isn't taken for a
  // control.
  const isKnown = (key: string): key is keyof typeof hand => Object.hasOwn(hand, key);
  if (request.method !== 'POST' || !isKnown(name)) {
    response.writeHead(404).end(`There is no control ${name}\n`);
    return;
  }
  const control = hand[name] as (...values: unknown[]) => unknown;
  try {
    const result = control(...argumentsOf(await text(request)));
    if (result === undefined) response.writeHead(204).end();
    else response.writeHead(200, { 'Content-Type': 'application/json' }).end(`${JSON.stringify(result)}\n`);
  } catch (error) {
    // Only the caller's own faults become a 400. Anything else goes on to the request handler,
    // which logs it and answers 500.
    if (!(error instanceof WrongCall)) throw error;
    response.writeHead(400).end(`${error.message}\n`);
  }
}

function argumentsOf(body: string): unknown[] {
  try {
    const values: unknown = JSON.parse(body || '[]');
    // A single value needs no brackets: 1000 becomes [1000]. An argument that is itself a list
    // would have to stand inside another list.
    return Array.isArray(values) ? values : [values];
  } catch {
    throw new WrongCall('The arguments come as a JSON list');
  }
}
