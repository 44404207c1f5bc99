/*
 * Decides whether an order or its levels are allowed, and gives the result code of the first
 * objection. `refusalOf` goes from the account and the listing over restrictions, trading hours,
 * volume and prices to the funds; the price checks work on the quote shown for the intent's feed.
 * `levelsFit` and `isCovered` are exported as well, for callers that already hold a price or an
 * intent.
 */
import type { Decimal } from '@core/codec/decimals';
import { TradingRestriction } from '@sdk/accounts/instrument-rule';
import { type Direction, oppositeOf } from '@sdk/trading/enums';
import { TradingResultCode as Code } from '@sdk/trading/trading-error';
import type { AccountBook } from '../accounts/account-book';
import { isDisabled, restrictionOf } from '../accounts/rules';
import { shownQuote } from '../market/feeds';
import type { Listing } from '../market/listing';
import { sidePrice, type Market } from '../market/market';
import { costOf, inSteps, type Intent } from './terms';
import { standingOf } from './valuation';

/**
 * Null and a value of zero both mean that the level is not set.
 */
export interface Levels {
  takeProfit: Decimal | null;
  stopLoss: Decimal | null;
}

/** Why an order may not be placed or changed; nothing when it may. `reducing` are contracts that it would close. */
export function refusalOf(
  market: Market,
  book: AccountBook,
  intent: Intent,
  contracts: number,
  levels: Levels,
  reducing = 0,
): Code | null {
  const { listing, direction, type } = intent;
  if (!book.account.status) return Code.kAccountTradingDisabled;
  if (listing.oddity === 'not tradable') return Code.kWhitelabelTradingUnavailable;
  if (listing.oddity === 'no rule') return Code.kAccountTradingDisabled;
  // `??` stops at the first code, so the order of the checks decides which reason is heard. What
  // merely reduces a position skips the funds and, unless the listing is disabled, the
  // restrictions: of 35 contracts against 30 held, 5 must be covered. The volume is checked in
  // full.
  return (
    (contracts > reducing || isDisabled(book, listing) ? restricted(book, listing, direction) : null) ??
    (type === 'market' && !listing.schedule.isOpen(market.time)
      ? Code.kIntrumentOutsideTradingHours
      : null) ??
    wrongVolume(listing, contracts) ??
    (type === 'market' || isWaitingPrice(market, intent) ? null : Code.kWrongPrice) ??
    (wrongLevels(market, intent, levels) ? Code.kWrongPrice : null) ??
    (contracts > reducing && !isCovered(market, book, intent, contracts - reducing)
      ? Code.kNotEnoughFunds
      : null)
  );
}

function restricted(book: AccountBook, listing: Listing, direction: Direction): Code | null {
  switch (restrictionOf(book, listing).restriction) {
    case TradingRestriction.Disable:
      return Code.kInstrumentTradingModeDisabled;
    case TradingRestriction.CloseOnly:
      return Code.kInstrumentTradingModeOnlyForClose;
    case TradingRestriction.BuyOnly:
      return direction === 'buy' ? null : Code.kInstrumentTradingModeOnlyBuy;
    case TradingRestriction.SellOnly:
      return direction === 'sell' ? null : Code.kInstrumentTradingModeOnlySell;
    default:
      return null;
  }
}

function wrongVolume(listing: Listing, contracts: number): Code | null {
  const [least, greatest] = listing.contracts;
  // Written as a negation so that NaN is refused as well.
  if (!(contracts >= least)) return Code.kMinContractsViolation;
  if (contracts > greatest) return Code.kMaxContractsViolation;
  // The tolerance lets floating-point noise pass, such as 0.1 + 0.2 for 0.3.
  return Math.abs(inSteps(listing, contracts) - contracts) > 1e-8 ? Code.kStepContractsViolation : null;
}

/** A limit order waits for a better price than the current one, a stop order for a worse one. */
function isWaitingPrice(market: Market, { listing, feed, direction, type, price }: Intent): boolean {
  if (!price || price <= 0 || !isOnTick(listing, price)) return false;
  const quote = shownQuote(market, listing, feed);
  const current = sidePrice(quote, listing, direction);
  // Purchases by limit and sales by stop wait below the current price, the other two above; a
  // price equal to the current one passes. At 250, a limit purchase waits at 245 and is refused at
  // 255.
  return (type === 'limit') === (direction === 'buy') ? price <= current : price >= current;
}

function isOnTick({ tickSize }: Listing, price: number): boolean {
  // With a tick of 0.01, a price of 1.005 makes 100.5 ticks and fails; the tolerance covers the
  // inexact division.
  const ticks = price / tickSize;
  return Math.abs(ticks - Math.round(ticks)) < 1e-4;
}

const levelOf = (level: Decimal | null) => (level?.value ? level.value : null);

function wrongLevels(market: Market, intent: Intent, levels: Levels): boolean {
  const { listing, direction, type } = intent;
  const quote = shownQuote(market, listing, intent.feed);
  const closing = sidePrice(quote, listing, oppositeOf(direction));
  // A market order is measured by the side it would close at, a waiting one by its own price,
  // which `isWaitingPrice` has already found present.
  const price = type === 'market' ? closing : intent.price!;
  return !levelsFit(listing, direction, price, levels);
}

/** The take profit lies beyond the price on the side of the gain, the stop loss on the other, and both on a tick. */
export function levelsFit(
  listing: Listing,
  direction: Direction,
  price: number,
  { takeProfit, stopLoss }: Levels,
): boolean {
  // Turns both directions into one comparison: for a sale at 250, a take profit at 240 gives (240
  // - 250) * -1 = 10, which fits. A level equal to the price does not.
  const sign = direction === 'buy' ? 1 : -1;
  const [gain, loss] = [levelOf(takeProfit), levelOf(stopLoss)];
  // An absent level counts as 0, which lies on any tick.
  if (![gain, loss].every((level) => isOnTick(listing, level ?? 0))) return false;
  return (gain === null || (gain - price) * sign > 0) && (loss === null || (price - loss) * sign > 0);
}

export function isCovered(market: Market, book: AccountBook, intent: Intent, contracts: number): boolean {
  const { margin, commission } = costOf(market, book, intent, contracts);
  // Funds that match the cost exactly are enough.
  return standingOf(book).free >= margin + commission;
}
