import { fill } from '@core/codec/record';
import {
  CommissionRule,
  InstrumentRule,
  MarginRule,
  RuleSource,
  TradingRestriction,
} from '@sdk/accounts/instrument-rule';
import { InstrumentCategory } from '@sdk/instruments/instrument';
import { instanceId } from '../ids';
import type { Listing } from '../market/listing';
import { TRIPLE_DAY, swapRates } from '../market/swap';
import type { AccountBook } from './account-book';

const owned = [InstrumentCategory.CATEGORY_STOCK, InstrumentCategory.CATEGORY_ETF];

/** What a netting account may do of these is its own matter, not the instrument's. */
const onNetting: Readonly<Record<string, TradingRestriction>> = {
  'INTC.nq': TradingRestriction.SellOnly,
  'PYPL.nq': TradingRestriction.CloseOnly,
};

/** A cash account buys shares and units and sells what it has; nothing else is open to it. */
export function restrictionOf(
  book: AccountBook | null,
  listing: Listing,
): { restriction: TradingRestriction; source: RuleSource } {
  const own = book?.isNetting && !book.isCash ? onNetting[listing.symbol] : undefined;
  if (own) return { restriction: own, source: RuleSource.Account };
  if (listing.restriction !== TradingRestriction.Full || !book?.isCash) {
    return { restriction: listing.restriction, source: RuleSource.Instrument };
  }
  const restriction = owned.includes(listing.category)
    ? TradingRestriction.BuyOnly
    : TradingRestriction.Disable;
  return { restriction, source: RuleSource.Account };
}

/** What is disabled can't even be closed. */
export const isDisabled = (book: AccountBook, listing: Listing) =>
  restrictionOf(book, listing).restriction === TradingRestriction.Disable;

/** What an account may trade of an instrument; without an account what holds for most of them. */
export function ruleOf(book: AccountBook | null, listing: Listing): InstrumentRule {
  const [minContracts, maxContracts, minStep] = listing.contracts;
  const { restriction, source } = restrictionOf(book, listing);
  const margin = [fill(MarginRule, { leverage: book?.isCash ? 1 : listing.leverage, minVolume: 0 })];
  const swap = swapRates(listing);
  return fill(InstrumentRule, {
    id: instanceId('rule', listing.symbol),
    path: listing.path,
    instrument: listing.symbol,
    minContracts,
    maxContracts,
    minStep,
    commissionRules: [fill(CommissionRule, { amount: listing.commission * 100, minVolume: 0 })],
    longMarginRules: margin,
    shortMarginRules: margin,
    pendingOrders: true,
    currency: listing.profitCurrency,
    swap: !book?.isCash,
    tripleSwapDay: TRIPLE_DAY,
    shortSwap: swap.sell,
    londSwap: swap.buy,
    swapFree: book?.account.fullSwapFree ?? false,
    activeForSession: true,
    tradingRestrictions: restriction,
    buyRestrictionsSource: source,
    sellRestrictionsSource: source,
  });
}
