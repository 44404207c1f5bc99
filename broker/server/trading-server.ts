/*
 * Turns each request of a client into one answer frame and, between requests, passes on what time
 * changes. The constructor gathers the handlers of all areas into one map by command id; `serve`
 * looks the command up through `outcomeOf`, encodes the outcome and sends it now or later. `step`
 * moves the world first and then lets the streams tell the clients. Tests steer it through
 * `failures`, `late`, `cuts` and `gate`, which are consulted anew for each request.
 */
import type { WebSocket } from 'ws';
import type { Backing } from '@core/codec/backing';
import { ResultCode } from '@core/errors/result-code';
import { CMD_USER_AUTHORIZE } from '@core/network/message-ids';
import { accountAnswers } from '../accounts/answers';
import { openingAnswers } from '../accounts/opening';
import { adviceAnswers } from '../advice/answers';
import { copyTradeAnswers } from '../copy/answers';
import { CopyPages } from '../copy/pages';
import { encodeFrame } from '../frames';
import { corporateEventAnswers } from '../market/corporate-events';
import { Home } from '../market/home';
import { Instruments } from '../market/instruments';
import { priceAnswers } from '../market/prices';
import { QuoteStream } from '../market/quote-stream';
import { RateStream } from '../market/rate-stream';
import { SessionHours } from '../market/session-hours';
import { Watchlists } from '../market/watchlists';
import { tradingAnswers } from '../trading/answers';
import { userAnswers } from '../users/answers';
import { Sessions } from '../users/session';
import type { World } from '../world';
import { Refusal, type Answer } from './answers';
import { Client, type Request } from './client';
import { Gate } from './gate';

/** A failure that a test has asked for. */
export interface Failure {
  /**
   * One entry fails one request: `outcomeOf` removes it when it is used. To fail a command twice,
   * add two entries.
   */
  readonly commandId: number;
  readonly errorCode: number;
  readonly data?: Backing;
}

/** How late answers are: all of them, or those to one command. */
interface Lateness {
  readonly milliseconds: number;
  readonly commandId?: number | undefined;
}

/** Tells clients of what changes with time. */
interface Stream {
  step(): void;
  forget?(client: Client): void;
}

/** Answers the commands of the trading socket from one world, and tells its clients what changes. */
export class TradingServer {
  /**
   * Searched from the front, so several failures of the same command are used in the order in
   * which they were added.
   */
  readonly failures: Failure[] = [];
  late: Lateness = { milliseconds: 0 };
  /** Commands whose next request breaks its connection off. */
  readonly cuts = new Set<number>();
  readonly gate = new Gate();
  readonly sessions: Sessions;
  private readonly answers: ReadonlyMap<number, Answer>;
  private readonly streams: readonly Stream[];

  constructor(
    readonly world: World,
    private readonly clients: Set<Client>,
    address: string,
    memberAddress: string,
  ) {
    const { market } = world;
    // The clock is passed as a function, because the market's time moves on with each `step`.
    this.sessions = new Sessions(world.people, address, () => market.time);
    const watchlists = new Watchlists(world);
    const instruments = new Instruments(world);
    const quotes = new QuoteStream(market);
    const rates = new RateStream(market);
    const copyPages = new CopyPages(world, memberAddress);
    // These are stepped in this order. `SessionHours` gets the same set of clients that `connect`
    // fills and empties, so it sees the current connections.
    this.streams = [quotes, rates, watchlists, copyPages, new SessionHours(market, clients)];
    // Keyed by command id. If two areas answered the same id, the later one in this list would
    // win.
    this.answers = new Map(
      [
        ...this.sessions.answers,
        ...userAnswers(world, this.sessions, memberAddress),
        ...openingAnswers(world),
        ...accountAnswers(world),
        ...tradingAnswers(world),
        ...copyTradeAnswers(world, memberAddress),
        ...copyPages.answers,
        ...adviceAnswers(world, watchlists),
        ...priceAnswers(world),
        ...corporateEventAnswers(world),
        ...quotes.answers,
        ...rates.answers,
        ...instruments.answers,
        ...watchlists.answers,
        ...new Home(world, watchlists, instruments).answers,
      ].map((answer) => [answer.id, answer]),
    );
  }

  connect(socket: WebSocket): void {
    const client = new Client(socket, (from, request) => this.serve(from, request));
    this.clients.add(client);
    // Streams may keep something per client, so each one that has `forget` is told as well;
    // otherwise it would hold on to closed connections.
    socket.on('close', () => {
      this.clients.delete(client);
      for (const stream of this.streams) stream.forget?.(client);
    });
  }

  /** Brings the world to this moment and tells everybody what has changed. */
  step(time: number): void {
    // The market goes first, so that the desk, the copy trading and finally the streams work with
    // the new moment.
    this.world.market.advance(time);
    this.world.desk.step();
    this.world.copyTrading.step();
    for (const stream of this.streams) stream.step();
  }

  /** Carries a request out at once. Only its answer may have to wait. */
  private serve(client: Client, request: Request): void {
    const { commandId, requestId } = request;
    // `delete` tells whether the command was listed and uses the entry up, so only one request is
    // cut. The command is still carried out, but its answer finds the socket no longer open and is
    // dropped.
    if (this.cuts.delete(commandId)) client.cut();
    client.hold();
    // written before anything changes what is in it
    const answer = encodeFrame({ messageId: commandId, requestId, ...this.outcomeOf(client, request) });
    // Whether the client is still open is checked in `sendFrame`, at the time of sending, so a
    // late answer to a closed connection is dropped.
    const reply = () => this.gate.pass(() => client.sendFrame(answer));
    // A lateness without a command takes this request's own id and so applies to every command.
    // With `{ milliseconds: 300, commandId: 7 }` command 7 waits 300 ms and command 8 is answered
    // at once.
    const { milliseconds, commandId: lateCommand = commandId } = this.late;
    if (milliseconds > 0 && lateCommand === commandId) setTimeout(reply, milliseconds);
    else reply();
    // Notifications that the command caused follow its answer when that went out directly. They do
    // not wait for an answer that is late or held at the gate.
    client.release();
  }

  private outcomeOf(client: Client, { commandId, payload }: Request): { errorCode: number; data: Backing } {
    // Checked before the failures, so that a request refused for want of a login does not use up
    // one that a test has prepared.
    if (!client.isLoggedIn && commandId !== CMD_USER_AUTHORIZE) {
      return { errorCode: ResultCode.ERR_ACCESS_DENIED, data: {} };
    }
    const failure = this.failures.findIndex((one) => one.commandId === commandId);
    if (failure >= 0) {
      const { errorCode, data = {} } = this.failures.splice(failure, 1)[0]!;
      return { errorCode, data };
    }
    const answer = this.answers.get(commandId);
    if (!answer) {
      console.warn(`Unknown command ${commandId} ${JSON.stringify(payload).slice(0, 200)}`);
      return { errorCode: ResultCode.ERR_NOT_IMPLEMENTED, data: {} };
    }
    try {
      return { errorCode: ResultCode.ERR_SUCCESS, data: answer.answer(payload, client) };
    } catch (error) {
      // A refusal is an expected outcome and carries its own code and payload. Any other error is
      // logged and becomes `ERR_ERROR`, so the client still gets an answer and the server goes on.
      if (error instanceof Refusal) return { errorCode: error.code, data: error.payload.backingObject ?? {} };
      console.error(`Command ${commandId} ${JSON.stringify(payload).slice(0, 200)}:`, error);
      return { errorCode: ResultCode.ERR_ERROR, data: {} };
    }
  }
}
