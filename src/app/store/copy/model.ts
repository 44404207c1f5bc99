import type { Decimal } from '@core/codec/decimals';
import type { ArrangementType } from '@sdk/arrangement/arrangement-type';
import type { RatingField } from '@sdk/arrangement/copy-trade-sections';
import type { ProviderCardSection } from '@sdk/arrangement/provider-card';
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

export interface CopyTraderDetails {
  traderInfo: TraderInfo;
  investorInfo: TraderInvestorInfo;
  /** One at most. */
  alerts: readonly TandixBlockReason[];
  actions: readonly TandixSubscriptionAction[];
  sections: readonly ProviderCardSection[];
}

/** The segments of a trader's card. */
export enum TraderTab {
  OVERVIEW = 'overview',
  COPYPOSITIONS = 'copy-positions',
  COPYHISTORY = 'copy-history',
  TRADEHISTORY = 'trade-history',
}

export const ALL_TIME = 'tandix.filter.time.all';

export interface CopyTraderState {
  traderId: number | undefined;
  selectedSegment: TraderTab;
  /** The key of each segment's time filter. */
  filters: Partial<Record<TraderTab, string>>;
}

export enum FilterValueType {
  DATE = 'a',
  NUMERIC = 'b',
  TEXT = 'c',
}

/** A chip of the rating's filter. */
export interface RatingFilterEntry {
  id: string;
  type: FilterValueType;
  /** Goes to the server; the others are looked for in its answer. */
  enabled: boolean;
  value: string;
  precision?: number;
  /** Plain text, which may hold what the client typed. */
  text: string;
}

/** Both by their names, in the server's order. */
export interface FilterConfig {
  periods: ReadonlyMap<string, { name: string; filterName: string }>;
  fields: ReadonlyMap<string, RatingField>;
}

export const ALL_RATING_PERIOD = 'TraderRatingPeriod::All';

export const periodEntry = (period: string, config?: FilterConfig): RatingFilterEntry => ({
  id: 'period',
  type: FilterValueType.DATE,
  enabled: true,
  value: period,
  text: config?.periods.get(period)?.filterName ?? period,
});
