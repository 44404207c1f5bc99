/*
 * Maps a provider card response to the trader details: who the trader is, how the investor's
 * account stands, which alert applies and which buttons are offered. `transformTraderCard` first
 * reduces the response to a few flags and then feeds them to two ordered rule tables.
 * `firstThatHolds` takes the first matching row of a table, so the order of the rows decides
 * whenever several flags are true.
 */
import type { ArrangementType } from '@sdk/arrangement/arrangement-type';
import type { ProviderCard, ProviderCardResponse } from '@sdk/arrangement/provider-card';
import { CopyTradeStatus } from '@sdk/trading/enums';
import {
  type CopyTraderDetails,
  TandixBlockReason as Reason,
  TandixSubscriptionAction as Button,
  type TraderInfo,
} from './model';

export function traderInfoOf(card: ProviderCard | null, source: ArrangementType | undefined): TraderInfo {
  const item = card?.ratingItem;
  return {
    traderId: item?.accountId ?? 0,
    name: item?.strategy ?? null,
    strategy: item?.strategy ?? null,
    subscriberCount: item?.primaryValue?.value ?? 0,
    isFavorite: !!card?.isFavorite,
    userpicUrl: item?.userpicUrl ?? null,
    userHash: item?.userpicSeed ?? null,
    source,
  };
}

export function transformTraderCard(
  traderId: number,
  accountId: number,
  origin: ArrangementType | undefined,
  { providerCard: card, investorInfo: investor }: ProviderCardResponse,
): CopyTraderDetails {
  const { canReceiveSignal, isDemo, isNetting, equityUsd = null } = investor ?? {};
  const { subscriptionStatus = null, minEquityUsd = null } = card ?? {};
  const isActive = subscriptionStatus === CopyTradeStatus.Active;
  const isPaused = subscriptionStatus === CopyTradeStatus.Paused;
  const isUnset = subscriptionStatus === CopyTradeStatus.Unset;
  // Demo and netting accounts are left out so that their own alerts can match further down.
  // Without investor info all three fields are undefined, and the account counts as group blocked.
  const isGroupBlocked = !canReceiveSignal && !isDemo && !isNetting;
  // A missing amount counts as 0: no equity against a minimum of 200 is short, but two missing
  // amounts are not, since 0 < 0 is false.
  const isShort = isUnset && (equityUsd?.value ?? 0) < (minEquityUsd?.value ?? 0);
  // The `traderId` that was passed in replaces the one from the card, which is 0 when there is no
  // card.
  return {
    traderInfo: { ...traderInfoOf(card, origin), traderId },
    investorInfo: {
      accountId,
      subscriptionProhibited: !canReceiveSignal,
      equityUsd,
      minEquityUsd,
      subscriptionStatus,
    },
    alerts: firstThatHolds([
      [isGroupBlocked, [Reason.ACCOUNTGROUPBLOCKED]],
      [isDemo, [Reason.DEMOACCOUNTBLOCKED]],
      [isNetting, [Reason.NETTINGACCOUNTBLOCKED]],
      [isShort, [Reason.NOTENOUGHFUNDS]],
    ]),
    actions: firstThatHolds([
      [isGroupBlocked && isUnset, [Button.BLOCKED]],
      [!canReceiveSignal && isActive, [Button.BLOCKEDUNSUBSCRIBE, Button.BLOCKEDPAUSE]],
      [!canReceiveSignal && isPaused, [Button.BLOCKEDUNSUBSCRIBE, Button.BLOCKEDUNPAUSE]],
      [isDemo || isNetting, [Button.CHANGE_ACCOUNT]],
      [isActive, [Button.UNSUBSCRIBE, Button.PAUSE]],
      [isPaused, [Button.UNSUBSCRIBE, Button.UNPAUSE]],
      [isShort, [Button.BLOCKED]],
      [true, [Button.SUBSCRIBE]],
    ]),
    sections: card?.sections ?? [],
  };
}

/**
 * Gives an empty list when no row holds. That can happen for `alerts`, but not for `actions`,
 * whose last row is always true.
 */
const firstThatHolds = <Item>(rules: [holds: unknown, items: Item[]][]) =>
  rules.find(([holds]) => holds)?.[1] ?? [];
