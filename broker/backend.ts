import { MINUTE } from './market/schedule';
import type { Client } from './server/client';
import { MemberServer } from './server/member-server';
import { TradingServer } from './server/trading-server';
import { World } from './world';

export interface BackendOptions {
  /** The same seed gives the same prices and the same clients. */
  seed: string;
  /** Stops the world's clock at this moment: it then moves by `advance` alone. */
  time: number | undefined;
  /** How often the world moves on, in milliseconds. */
  pace: number;
}

/** One world with the two servers that show it, and its clock. */
export class Backend {
  readonly clients = new Set<Client>();
  trading: TradingServer;
  members: MemberServer;
  private ahead = 0;

  constructor(
    private readonly options: BackendOptions,
    private readonly port: number,
  ) {
    [this.trading, this.members] = this.begin();
  }

  get now(): number {
    return (this.options.time ?? Date.now()) + this.ahead;
  }

  get world(): World {
    return this.trading.world;
  }

  step(time = this.now): void {
    this.trading.step(time);
    this.members.step();
  }

  /** Lets so much time pass at once, with all that happens in it. */
  advance(milliseconds: number): void {
    const start = this.now;
    const stride = Math.max(this.options.pace, Math.min(MINUTE, milliseconds / 100));
    // a price at the start of a minute is known at once
    const offset = stride === MINUTE ? start % MINUTE : 0;
    for (let passed = stride - offset; passed < milliseconds; passed += stride) this.step(start + passed);
    this.ahead += milliseconds;
    this.step();
  }

  /** Begins anew from the seed. Every connection is broken off. */
  reset(): void {
    for (const client of this.clients) client.cut();
    this.members.cut();
    this.ahead = 0;
    [this.trading, this.members] = this.begin();
  }

  private begin(): [TradingServer, MemberServer] {
    const world = new World(this.options.seed, this.now, this.clients);
    const memberAddress = `http://127.0.0.1:${this.port}`;
    // another name than that of the guest server, so that a login moves the connection
    const trading = new TradingServer(world, this.clients, `localhost:${this.port}`, memberAddress);
    return [trading, new MemberServer(world, trading.sessions, memberAddress)];
  }
}
