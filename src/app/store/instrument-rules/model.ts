/*
 * Decides whether an intended order is blocked, and by what. `orderBlockReason` runs its checks in
 * a fixed order and returns the first that applies: missing rule, hours, tradability, funds, and
 * last the restriction in the rule. For that last step `restriction` picks the source by
 * direction, and `restrictedBy` words it, offering a change of account when the account is the
 * source.
 */
import { type InstrumentRule, RuleSource, TradingRestriction } from '@sdk/accounts/instrument-rule';
import type { Instrument } from '@sdk/instruments/instrument';
import type { Direction, OrderType } from '@sdk/trading/enums';

/** Why an order can't be placed. The texts are translation keys. */
export interface OrderBlockReason {
  text: string;
  /** On the button that can lift the block. */
  actionText?: string;
  actionType?: 'deposit' | 'change_account';
  /** Nothing can lift it. */
  forever?: boolean;
}

export interface IntendedOrder {
  readonly symbol: string;
  readonly direction: Direction;
  readonly orderType: OrderType;
}

interface Circumstances {
  instrument: Instrument | undefined;
  rule: InstrumentRule | undefined;
  /**
   * Undefined while it isn't known.
   */
  balance: number | undefined;
  /** The order only closes a part of what the account holds the other way round. */
  isClosing: boolean;
}

const REASONS = 'orders.validations.block-reasons.';

export function orderBlockReason(
  { direction, orderType }: Omit<IntendedOrder, 'symbol'>,
  { instrument, rule, balance, isClosing }: Circumstances,
): OrderBlockReason | undefined {
  // An instrument that isn't loaded yet is no reason to block.
  if (!instrument) return undefined;
  if (!rule) return { text: `${REASONS}unavailable-instrument`, forever: true };
  const isMarket = orderType === 'market';
  // Compared with false itself, so unknown hours don't block. This stands before the check of
  // `tradable`, so a market order on an instrument that fails both is told about the hours.
  if (isMarket && instrument.isTradingHours === false) return { text: `${REASONS}outside-trading-hours` };
  if (!instrument.tradable) return { text: `${REASONS}unavailable-instrument` };
  // Only an exact 0 blocks: an unknown balance passes, and so does an order that closes a
  // position.
  if (isMarket && balance === 0 && !isClosing) {
    return { text: `${REASONS}no-funds`, actionText: 'orders.dialog.deposit', actionType: 'deposit' };
  }
  return restriction(rule, direction, isClosing);
}

function restriction(
  rule: InstrumentRule,
  direction: Direction,
  isClosing: boolean,
): OrderBlockReason | undefined {
  const { buyRestrictionsSource: ofBuying, sellRestrictionsSource: ofSelling } = rule;
  const isSell = direction === 'sell';
  switch (rule.tradingRestrictions) {
    case TradingRestriction.Disable:
      // Here `isClosing` plays no part: even an order that only closes is blocked.
      return restrictedBy(isSell ? ofSelling : ofBuying, 'trading-disabled');
    case TradingRestriction.BuyOnly:
      // A sell still passes when it closes what was bought.
      return isSell && !isClosing ? restrictedBy(ofSelling, 'trading-only-buy') : undefined;
    case TradingRestriction.SellOnly:
      return !isSell && !isClosing ? restrictedBy(ofBuying, 'trading-only-sell') : undefined;
    case TradingRestriction.CloseOnly:
      // one source tells of both sides
      return isClosing ? undefined : restrictedBy(ofSelling, 'trading-only-close');
    // A full rule restricts nothing, nor does a value that has no case here.
    default:
      return undefined;
  }
}

/**
 * A source of null gets the instrument's text, which offers no action. A sell under `Disable`
 * whose source is the account gives `orders.validations.block-reasons.trading-disabled.account`.
 */
const restrictedBy = (source: RuleSource | null, reason: string): OrderBlockReason =>
  source === RuleSource.Account
    ? {
        text: `${REASONS}${reason}.account`,
        actionText: 'accounts.modal.change-acc',
        actionType: 'change_account',
      }
    : { text: `${REASONS}${reason}.instrument` };
