/*
 * Serves the personal area: requests come in through `answer`, and news for a person goes out
 * through `push` over the sockets that `connect` has registered. `answer` deals with preflights,
 * the identity service's reports and static files first; whatever lies under `/v1/` goes to `run`,
 * which looks for a matching operation and wraps its result in an envelope of code, message and
 * data. The profile and the cashier supply most operations and share one `SmsSteps`. Both get
 * `push`, so that a request or a `step` can also reach the person's open sockets.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { text } from 'node:stream/consumers';
import type { WebSocket } from 'ws';
import { newsOperations } from '@core/rest/news';
import { Cashier } from '../member-area/cashier';
import { newsOf } from '../member-area/news';
import { Problem, answer, fitted, type Answer, type SignedCall } from '../member-area/operations';
import { Profile } from '../member-area/profile';
import { SmsSteps } from '../member-area/sms-steps';
import { fileAt, upToDate } from '../static/files';
import type { Person } from '../users/people';
import type { Sessions } from '../users/session';
import type { World } from '../world';

const headers = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Headers': 'Authorization, Content-Type, lang',
  'Access-Control-Allow-Methods': 'GET, POST, PUT, DELETE',
  'Cache-Control': 'no-store',
};

/** The personal area over HTTP with its notification socket, and the files that the app fetches beside it. */
export class MemberServer {
  versions = upToDate;
  /**
   * A socket enters only after its first message has named a known person, and leaves when it
   * closes. One person may own several sockets.
   */
  private readonly sockets = new Map<WebSocket, Person>();
  readonly profile: Profile;
  private readonly cashier: Cashier;
  private readonly operations: readonly Answer[];

  constructor(
    private readonly world: World,
    sessions: Sessions,
    address: string,
  ) {
    const push = (person: Person, type: string, msg: object) => this.push(person, type, msg);
    const sms = new SmsSteps();
    this.profile = new Profile(world, sessions, push, sms);
    this.cashier = new Cashier(world, push, sms);
    // `run` takes the first operation that fits method and path, so the order here decides between
    // two that would both fit.
    this.operations = [
      ...this.profile.operations,
      ...this.cashier.operations,
      ...answer(newsOperations, {
        // Without `max` in the query 20 is passed on; `?max=5` passes 5.
        getNews: ({ path, query }) => ({
          news: newsOf(world.market, path['symbol']!, Number(query.get('max') ?? 20), address),
        }),
      }),
    ];
  }

  step(): void {
    this.cashier.step();
  }

  /** The first message tells whose notifications go over the socket. */
  connect(socket: WebSocket): void {
    socket.on('error', () => socket.terminate());
    socket.on('close', () => this.sockets.delete(socket));
    // Only the first message is read, so a socket keeps its person until it closes. Text that is
    // not a JSON object yields no token, and the lookup then decides as for any other unknown one.
    socket.once('message', (data) => {
      const person = this.profile.personOf(String(bodyOf(String(data))['access_token']));
      if (person) this.sockets.set(socket, person);
      else socket.close(1008, 'Unknown token');
    });
  }

  cut(): void {
    for (const socket of this.sockets.keys()) socket.terminate();
  }

  async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const url = new URL(request.url ?? '/', 'http://broker');
    const send = (status: number, type = 'text/plain', content = '') =>
      void response.writeHead(status, { ...headers, 'Content-Type': type }).end(content);
    if (request.method === 'OPTIONS') return send(204);
    if (url.pathname === '/identity/submit' || url.pathname === '/identity/fail')
      return send((await this.verify(url)) ? 200 : 404);
    if (!url.pathname.startsWith('/v1/')) {
      const file = fileAt(this.world.market, this.versions, url);
      return file ? send(200, file.type, file.content) : send(404);
    }
    const { status, envelope } = this.run(request, url, bodyOf(await text(request)));
    send(status, 'application/json', JSON.stringify(envelope));
  }

  /**
   * Finds the operation, then the person, then runs it. A refusal by the operation, thrown as
   * `Problem`, still travels with HTTP status 200 and is told apart by the envelope's code; 401
   * and 404 are kept for a missing login and an unknown path.
   */
  private run(request: IncomingMessage, url: URL, body: SignedCall['body']) {
    for (const operation of this.operations) {
      const path = operation.method === request.method ? fitted(operation, url.pathname) : null;
      if (!path) continue;
      const bearer = /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1] ?? '';
      // Someone halfway through a login has no session yet but must be able to handle the SMS
      // code. Hence a bearer that `provingOf` knows also counts here, for methods other than POST
      // on paths ending in `/factor/sms`, and only if `personOf` finds nobody.
      const isForCode = operation.path.endsWith('/factor/sms') && operation.method !== 'POST';
      const proving = isForCode ? this.profile.provingOf(bearer) : undefined;
      const person = operation.isOpen ? undefined : (this.profile.personOf(bearer) ?? proving);
      if (!operation.isOpen && !person) return { status: 401, envelope: failure('Log in first', {}) };
      try {
        const data = operation.run({ path, query: url.searchParams, body, person: person!, bearer });
        return { status: 200, envelope: { code: 'ok', msg: '', data } };
      } catch (problem) {
        // Anything but a `Problem` is an unexpected error and goes on to the caller of `answer`,
        // without a response being written here.
        if (!(problem instanceof Problem)) throw problem;
        return { status: 200, envelope: failure(problem.message, problem.data, problem.code) };
      }
    }
    console.warn(`Unknown request ${request.method} ${url.pathname}`);
    return { status: 404, envelope: failure('There is no such operation', {}) };
  }

  /** The identity service has seen what the client submitted. */
  private async verify({ pathname, searchParams }: URL): Promise<boolean> {
    // The token holds the bearer and the name of the step, joined by a dot: `abc.passport` gives
    // bearer `abc` and name `passport`.
    const [bearer = '', name = ''] = (searchParams.get('token') ?? '').split('.');
    const person = this.profile.personOf(bearer);
    // Awaited, so that the caller gets its 200 only when the review is done.
    if (person) await this.profile.review(person, name, pathname.endsWith('submit'));
    return person !== undefined;
  }

  private push(person: Person, type: string, msg: object): void {
    const message = JSON.stringify({ type: `orvexa.notifications.${type}`, msg });
    // Owners are compared by identity, so `person` must be the very object that `personOf`
    // returned at connection.
    for (const [socket, owner] of this.sockets) if (owner === person) socket.send(message);
  }
}

const failure = (msg: string, data: object, code = 'error') => ({ code, msg, data });

function bodyOf(content: string): Readonly<Record<string, unknown>> {
  try {
    const value: unknown = JSON.parse(content);
    // Callers can read any key without checks: a JSON number, string or null becomes an empty
    // record, and an array becomes a record keyed by index.
    return typeof value === 'object' && value !== null ? { ...value } : {};
  } catch {
    // A request without a body ends up here too, since an empty text is not valid JSON.
    return {};
  }
}
