/*
 * Walks `orderBlockReason` through a table of orders and circumstances, most of them a small
 * change to a case that nothing blocks. The expected reason is the end of a translation key, or
 * undefined when the order may go through.
 */
import { fill } from '@core/codec/record';
import { InstrumentRule, RuleSource, TradingRestriction } from '@sdk/accounts/instrument-rule';
import { Instrument } from '@sdk/instruments/instrument';
import { orderBlockReason } from './model';

const { Full, BuyOnly, SellOnly, CloseOnly, Disable } = TradingRestriction;
const { Account, Instrument: OfInstrument } = RuleSource;

/**
 * The two sources differ by default, so the ending `.account` or `.instrument` of the result shows
 * whether the source for buying or for selling was read.
 */
const rule = (
  tradingRestrictions: TradingRestriction,
  buyRestrictionsSource = Account,
  sellRestrictionsSource = OfInstrument,
) => fill(InstrumentRule, { tradingRestrictions, buyRestrictionsSource, sellRestrictionsSource });
const instrument = fill(Instrument, { isTradingHours: true, tradable: true });
/**
 * The rows spread this and override what they test. Nothing in it blocks an order: the market is
 * open, the rule is full and there are funds.
 */
const free = { instrument, rule: rule(Full), balance: 100, isClosing: false };

const buy = { direction: 'buy', orderType: 'market' } as const;
const sell = { direction: 'sell', orderType: 'market' } as const;
/**
 * Hours and funds are checked for market orders only, so this one gets past both.
 */
const buyLimit = { direction: 'buy', orderType: 'limit' } as const;

/**
 * Still tradable, so that only the hours can be the reason.
 */
const closed = fill(Instrument, { isTradingHours: false, tradable: true });

// A row holds a name, an order, its circumstances and the expected reason. The row with a bare
// `new Instrument()` uses a limit order, so that the check of the hours can't answer before the
// one under test. The closing-only row expects `.instrument` for a buy, because that restriction
// reads the source for selling on both sides.
it.each([
  ['nothing', buy, free, undefined],
  ['an instrument not loaded yet', buy, { ...free, instrument: undefined }, undefined],
  ['a missing rule', buyLimit, { ...free, rule: undefined }, 'unavailable-instrument'],
  ['closed hours', buy, { ...free, instrument: closed }, 'outside-trading-hours'],
  ['closed hours, for a limit order', buyLimit, { ...free, instrument: closed }, undefined],
  ['no trade at all', buyLimit, { ...free, instrument: new Instrument() }, 'unavailable-instrument'],
  ['an empty account', buy, { ...free, balance: 0 }, 'no-funds'],
  ['an empty account, for the end of a position', sell, { ...free, balance: 0, isClosing: true }, undefined],
  ['an empty account, for a limit order', buyLimit, { ...free, balance: 0 }, undefined],
  ['a disabled buy', buy, { ...free, rule: rule(Disable) }, 'trading-disabled.account'],
  ['a disabled sell', sell, { ...free, rule: rule(Disable) }, 'trading-disabled.instrument'],
  ['buying only', sell, { ...free, rule: rule(BuyOnly) }, 'trading-only-buy.instrument'],
  ['buying only, for a buy', buy, { ...free, rule: rule(BuyOnly) }, undefined],
  [
    'buying only, for the end of a position',
    sell,
    { ...free, rule: rule(BuyOnly), isClosing: true },
    undefined,
  ],
  ['selling only', buy, { ...free, rule: rule(SellOnly) }, 'trading-only-sell.account'],
  ['closing only', buy, { ...free, rule: rule(CloseOnly) }, 'trading-only-close.instrument'],
  [
    'closing only, for the end of a position',
    buy,
    { ...free, rule: rule(CloseOnly), isClosing: true },
    undefined,
  ],
])('says how %s blocks an order', (_, order, circumstances, reason) => {
  // `reason &&` leaves undefined as it is; without it a row with no reason would expect a key that
  // ends in "undefined".
  expect(orderBlockReason(order, circumstances)?.text).toBe(
    reason && `orders.validations.block-reasons.${reason}`,
  );
});
