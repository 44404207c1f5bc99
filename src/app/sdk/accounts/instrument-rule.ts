/*
 * Describes what an account may trade of an instrument and on what terms, with an `InstrumentRule`
 * at the centre and its commission, margin, routing and rebate tiers in nested lists. Those lists
 * name their classes inside arrow functions because the classes are declared further down and
 * can't be read yet while `InstrumentRule` is being built. The other records are what the
 * template, group and ticker commands of `AccountsService` send or receive.
 */
import { bool, code, double, id, list, text, texts, uint, uints } from '@core/codec/fields';
import { record } from '@core/codec/record';
import type { UpdateType } from '../trading/enums';

/**
 * These numbers are the values of `tradingRestrictions`, so a member may be renamed but not
 * renumbered.
 */
export enum TradingRestriction {
  Full = 0,
  BuyOnly = 1,
  SellOnly = 2,
  CloseOnly = 3,
  Disable = 4,
}

/** Where a restriction comes from. */
export enum RuleSource {
  Account = 0,
  Instrument = 1,
}

/** What an account may trade of an instrument, and at what terms. Volumes are contracts. */
export class InstrumentRule extends record({
  id: id(1),
  templateId: id(2),
  path: text(3),
  minContracts: double(4),
  maxContracts: double(5),
  /** An order has a whole multiple of it. */
  minStep: double(6),
  commissionRules: list(7, () => CommissionRule),
  longMarginRules: list(9, () => MarginRule),
  shortMarginRules: list(10, () => MarginRule),
  priceStatus: code(11),
  swap: bool(12),
  commissionType: code(13),
  baseType: code(14),
  pendingOrders: bool(15),
  currency: text(16),
  baseVolume: double(17),
  routingRules: list(18, () => RoutingRule),
  instrumentGroupId: id(19),
  rebateRules: list(20, () => RebateRule),
  liquidityProviderName: text(21),
  instrument: text(22),
  activeForSession: bool(23),
  tradingRestrictions: code<TradingRestriction>(24),
  buyRestrictionsSource: code<RuleSource>(25),
  sellRestrictionsSource: code<RuleSource>(26),
  swapMode: code(27),
  tripleSwapDay: uint(28),
  shortSwap: double(29),
  /** The long positions' swap; the name is the protocol's. */
  londSwap: double(30),
  swapFree: bool(31),
}) {}

export class CommissionRule extends record({
  amount: double(2),
  minVolume: double(3),
  minCommission: double(5),
  maxCommission: double(6),
}) {}

/**
 * Longs and shorts have separate lists of these, so one volume may get a different leverage on
 * each side.
 */
export class MarginRule extends record({ leverage: uint(1), minVolume: double(2), maxVolume: double(3) }) {}

export class RoutingRule extends record({ minVolume: double(1), hedgedPortion: double(2) }) {}

export class RebateRule extends record({ volumeFrom: double(1), rebatePercentage: double(2) }) {}

export class InstrumentsRuleRequest extends record({ accountId: uint(1), instruments: texts(2) }) {}

/**
 * `accountTemplateSetRules` sends this wrapper but is answered with a bare list of
 * `InstrumentRule`.
 */
export class AccountTemplateRules extends record({
  templateId: id(1),
  rules: list(2, () => InstrumentRule),
}) {}

/**
 * `instruments` holds numbers here, while `InstrumentsRuleRequest` lists its instruments as text,
 * so the two can't be exchanged.
 */
export class InstrumentGroup extends record({
  id: id(1),
  namespaceId: id(2),
  name: text(3),
  instruments: uints(4),
  updateType: uint<UpdateType>(63),
}) {}

export class InstrumentGroupFilter extends record({ id: id(1), namespaceId: id(2), name: text(3) }) {}

export class TickerChangeRequest extends record({
  symbolOld: text(1),
  symbolNew: text(2),
  shouldCommonBeApplied: bool(3),
}) {}
