import type { Backing } from '@core/codec/backing';
import { fill } from '@core/codec/record';
import { ResultCode } from '@core/errors/result-code';
import { CMD_USER_AUTHORIZE } from '@core/network/message-ids';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { Feed, FeedRuleMarkup } from '@sdk/aggregator/feeds';
import { UpdateType, type Direction } from '@sdk/trading/enums';
import { CaptchaMode, LkTokenNotValid } from '@sdk/users/login';
import { UsersService } from '@sdk/users/users-service';
import type { Backend } from './backend';
import { WrongCall } from './control-arguments';
import { endOfBlocks } from './market/history';
import { STEP } from './market/walk';
import type { Versions } from './static/files';
import { type Person, tokenOf } from './users/people';
import { ProtocolVersion, protocolVersion } from './users/session';

export type Controls = ReturnType<typeof controls>;

/**
 * A test's hand on the world. Each control is also a request: POST /control/movePrice with its arguments as a JSON
 * list, ["TSLA.nq", 300]. What it takes stands in `control-arguments.ts`.
 */
export const controls = (backend: Backend) => ({
  /** Breaks off every open connection, those to the personal area too. */
  cut(): void {
    backend.clients.forEach((client) => client.cut());
    backend.members.cut();
  },

  /** The next request of this command is carried out, but its connection breaks off before the answer. */
  cutAt: (commandId: number) => void backend.trading.cuts.add(commandId),

  /** The trading connections open now never say another word; later ones do. */
  fallSilent: () => backend.clients.forEach((client) => client.fallSilent()),

  /** The next request of this command fails. Call it again to fail one more. */
  failNext(commandId: number, errorCode: number, data?: Backing): void {
    backend.trading.failures.push({ commandId, errorCode, ...(data && { data }) });
  },

  /** The next login fails, with ERR_SECURITY unless told otherwise. */
  refuseLogin(errorCode: number = ResultCode.ERR_SECURITY): void {
    backend.trading.failures.push({ commandId: CMD_USER_AUTHORIZE, errorCode });
  },

  /**
   * Every answer from now on comes so many milliseconds late, or only those to one command; 0 ends it. What was asked
   * for is done at once, and notifications come in time.
   */
  answerLate(milliseconds: number, commandId?: number): void {
    backend.trading.late = { milliseconds, commandId };
  },

  /** So many milliseconds long, a new account is missing from the accounts' figures. */
  delayFigures(milliseconds: number): void {
    backend.world.accounts.figuresAfter = milliseconds;
  },

  /** Requests are carried out, but none is answered until `releaseAnswers`. */
  holdAnswers: () => backend.trading.gate.hold(),
  releaseAnswers: () => backend.trading.gate.release(),

  /** No review of the identity service ends until `releaseReviews`. */
  holdReviews: () => backend.members.profile.reviews.hold(),
  releaseReviews: () => backend.members.profile.reviews.release(),

  /** Moves a price; it runs back into its walk within ten minutes. */
  movePrice(symbol: string, price: number): void {
    const { market } = backend.world;
    const listing = market.find(symbol);
    if (!listing) throw new WrongCall(`There is no instrument ${symbol}`);
    backend.step();
    market.move(listing, price, endOfBlocks(market, listing));
    backend.advance(STEP);
  },

  /** Lets so many milliseconds pass at once, with all that happens in them. */
  advance: (milliseconds: number) => backend.advance(milliseconds),

  /** Changes what a feed adds to the bid and the ask of the instruments under a path. */
  setMarkup(feedId: number, path: string, bid: number, ask: number): void {
    const feed = backend.world.feeds.get(feedId);
    const rule = feed?.rules?.find((one) => one.path === path);
    if (!feed || !rule) throw new WrongCall(`Feed ${feedId} has no rule for ${path}`);
    rule.markup = fill(FeedRuleMarkup, { bid, ask });
    const changed = fill(Feed, { ...feed, rules: feed.rules, updateType: UpdateType.UPD_UPDATE });
    backend.clients.forEach((client) => client.notify(AggregatorService.commands.onFeedUpdate, changed));
  },

  /** Asks for a captcha with every login and registration, or no longer does. */
  setCaptcha(enabled: boolean): void {
    backend.trading.sessions.captcha = enabled;
    const mode = fill(CaptchaMode, { enabled });
    backend.clients.forEach((client) => client.notify(UsersService.commands.onUserCaptchaModeChanged, mode));
  },

  /** Guests who connect from now on are led to the personal area: a phone has no address to ask for it. */
  setPersonalArea(enabled: boolean): void {
    backend.trading.sessions.isPersonalArea = enabled;
  },

  /** Announces a version of the protocol; the web build of the app then loads itself anew. */
  setProtocolVersion(version: number): void {
    backend.trading.sessions.protocolVersion = version;
    backend.clients.forEach((client) => client.notify(protocolVersion, fill(ProtocolVersion, { version })));
  },

  /** Sets the oldest version that a phone may run ("min-version"), and what its store says ("test-info"). */
  setVersions(versions: Partial<Versions>): void {
    backend.members.versions = { ...backend.members.versions, ...versions };
  },

  /** What logs a client in at the trading server, whatever the password and the second factor. */
  tokenOf: (login: string) => tokenOf('trading', personOf(backend, login)),

  /** Makes a client's token worthless, as when the password was changed elsewhere. */
  endSession(login: string): void {
    const person = personOf(backend, login);
    backend.trading.sessions.forget(person);
    const notice = fill(LkTokenNotValid, { login: person.login, userId: person.user.id });
    backend.world.tell(person.login, UsersService.commands.onUserLkTokenNotValid, notice);
  },

  /** A trader opens a deal at the market, and his followers with him. */
  openDeal(traderId: number, symbol: string, direction: Direction, contracts: number): void {
    backend.step();
    backend.world.copyTrading.dealing.open(traderId, symbol, direction, contracts);
  },

  /** A trader closes his oldest deal in an instrument, or so many contracts of it. */
  closeDeal(traderId: number, symbol: string, contracts?: number): void {
    backend.step();
    backend.world.copyTrading.dealing.close(traderId, symbol, contracts);
  },

  /** Who has signed up for the seminar. */
  enrolments: () => backend.world.enrolments.all,

  /** Begins anew from the seed. Every connection is broken off. */
  reset: () => backend.reset(),
});

function personOf({ world }: Backend, login: string): Person {
  const person = world.people.find(login);
  if (!person) throw new WrongCall(`There is no client ${login}`);
  return person;
}
