import type { WebSocket } from 'ws';
import type { Backing } from '@core/codec/backing';
import { ResultCode } from '@core/errors/result-code';
import { accountAnswers } from '../accounts/answers';
import { openingAnswers } from '../accounts/opening';
import { adviceAnswers } from '../advice/answers';
import { copyTradeAnswers } from '../copy/answers';
import { CopyPages } from '../copy/pages';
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
  readonly commandId: number;
  readonly errorCode: number;
  readonly data?: Backing;
}

/** Tells clients of what changes with time. */
interface Stream {
  step(): void;
  forget?(client: Client): void;
}

/** Answers the commands of the trading socket from one world, and tells its clients what changes. */
export class TradingServer {
  /** Failures to come, and how late every answer is, in milliseconds. */
  readonly failures: Failure[] = [];
  delay = 0;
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
    this.sessions = new Sessions(world.people, address, () => market.time);
    const watchlists = new Watchlists(world);
    const instruments = new Instruments(world);
    const quotes = new QuoteStream(market);
    const rates = new RateStream(market);
    this.streams = [quotes, rates, watchlists, new SessionHours(market, clients)];
    this.answers = new Map(
      [
        ...this.sessions.answers,
        ...userAnswers(world, this.sessions, memberAddress),
        ...openingAnswers(world),
        ...accountAnswers(world),
        ...tradingAnswers(world),
        ...copyTradeAnswers(world, memberAddress),
        ...new CopyPages(world, memberAddress).answers,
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
    const client = new Client(socket, (from, request) => {
      const reply = () => this.gate.pass(() => this.reply(from, request));
      if (this.delay > 0) setTimeout(reply, this.delay);
      else reply();
    });
    this.clients.add(client);
    socket.on('close', () => {
      this.clients.delete(client);
      for (const stream of this.streams) stream.forget?.(client);
    });
  }

  /** Brings the world to this moment and tells everybody what has changed. */
  step(time: number): void {
    this.world.market.advance(time);
    this.world.desk.step();
    this.world.copyTrading.step();
    for (const stream of this.streams) stream.step();
  }

  private reply(client: Client, request: Request): void {
    if (this.cuts.delete(request.commandId)) client.cut();
    client.hold();
    client.send({
      messageId: request.commandId,
      requestId: request.requestId,
      ...this.outcomeOf(client, request),
    });
    client.release();
  }

  private outcomeOf(client: Client, { commandId, payload }: Request): { errorCode: number; data: Backing } {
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
      if (error instanceof Refusal) return { errorCode: error.code, data: error.payload.backingObject ?? {} };
      console.error(`Command ${commandId} ${JSON.stringify(payload).slice(0, 200)}:`, error);
      return { errorCode: ResultCode.ERR_ERROR, data: {} };
    }
  }
}
