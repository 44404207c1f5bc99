import type { Decimal } from '@core/codec/decimals';
import type { ArrangementType } from '@sdk/arrangement/arrangement-type';
import type { CopyTradeStatus } from '@sdk/trading/enums';

/** Why an account may not follow a trader, or not offer a strategy. */
export enum TandixBlockReason {
  ACCOUNTGROUPBLOCKED = 'AccountGroupBlocked',
  DEMOACCOUNTBLOCKED = 'DemoAccountBlocked',
  NETTINGACCOUNTBLOCKED = 'NettingAccountBlocked',
  OFFERACCOUNTBLOCKED = 'OfferAccountBlocked',
  NOTENOUGHFUNDS = 'NotEnoughFunds',
}

/** The buttons under a trader's card. */
export enum TandixSubscriptionAction {
  BLOCKED = 'Blocked',
  CHANGE_ACCOUNT = 'Change_Account',
  DEPOSIT = 'Deposit',
  SUBSCRIBE = 'Subscribe',
  BLOCKEDPAUSE = 'Blocked_Pause',
  PAUSE = 'Pause',
  BLOCKEDUNPAUSE = 'Blocked_Unpause',
  UNPAUSE = 'Unpause',
  BLOCKEDUNSUBSCRIBE = 'Blocked_Unsubscribe',
  UNSUBSCRIBE = 'Unsubscribe',
}

export interface TraderInfo {
  traderId: number;
  /** Both are the strategy's name. */
  name: string | null;
  strategy: string | null;
  /** A level from 1 to 3. */
  subscriberCount: number;
  isFavorite: boolean;
  userpicUrl: string | null;
  userHash: number | null;
  /** The list that the trader was opened from. */
  source: ArrangementType | undefined;
}

/** The client's account as it stands to a trader. */
export interface TraderInvestorInfo {
  accountId: number;
  subscriptionProhibited: boolean;
  equityUsd: Decimal | null;
  minEquityUsd: Decimal | null;
  subscriptionStatus: CopyTradeStatus | null;
}
