import { fill } from '@core/codec/record';
import { type Rules, mustBeOn, requiredNumber } from '@core/forms/form-check';
import { CopyTradeSubscription } from '@sdk/trading/copy-trade';
import { CopyTradeStatus } from '@sdk/trading/enums';
import type { CopyTraderDetails } from '@store/copy/model';

export enum CopyingMode {
  Proportional = 'proportional',
  Classic = 'classic',
}

export interface SubscribeFormData {
  state: 'new' | 'edit';
  traderId: number;
  investorId: number;
  userId?: string | undefined;
  copyTradeAgreed?: boolean;
  subscribeModeType?: CopyingMode;
  /** Absent or 0 keeps the default. */
  rate?: number | null;
  factor?: number | null;
  scope?: boolean;
  /** The subscription could not be fetched, so the form shows defaults that are not the client's settings. */
  areSettingsUnknown?: boolean;
}

export interface CopyingChoice {
  subscribeModeType: CopyingMode;
  rate: string;
  factor: string;
}

/** What the form for a change begins with. */
export function settingsOf(subscription: CopyTradeSubscription | undefined): Partial<SubscribeFormData> {
  if (!subscription) return { scope: false, areSettingsUnknown: true };
  const { rate, factor, scope } = subscription;
  return {
    subscribeModeType: rate ? CopyingMode.Proportional : CopyingMode.Classic,
    rate,
    factor,
    scope: !!scope,
  };
}

const aboveZero = requiredNumber([(value) => value > 0, 'tandix.validations.fieldGreaterZero']);

export const subscriptionRules = (mode: CopyingMode, asksForTerms: boolean): Rules => ({
  rate: mode === CopyingMode.Proportional && aboveZero,
  factor: mode === CopyingMode.Classic && aboveZero,
  flagConfirmingTerms: asksForTerms && mustBeOn,
});

/** The server tells the mode by which of the two numbers is above 0. */
export const subscriptionRequest = (
  data: SubscribeFormData,
  { subscribeModeType, rate, factor }: CopyingChoice,
) =>
  fill(CopyTradeSubscription, {
    trader: data.traderId,
    investor: data.investorId,
    // also when a paused one is edited: the change starts it again
    status: CopyTradeStatus.Active,
    scope: !!data.scope,
    rate: subscribeModeType === CopyingMode.Proportional ? Number(rate) : 0,
    factor: subscribeModeType === CopyingMode.Classic ? Number(factor) : 0,
    volume: 0,
  });

/**
 * Why a dialog must not be sent any more: the trader's page shows the subscription in none of the statuses that the
 * dialog is for.
 */
export function outdatedText(
  shown: CopyTraderDetails | undefined,
  { traderId, investorId }: Pick<SubscribeFormData, 'traderId' | 'investorId'>,
  statuses: readonly CopyTradeStatus[],
): string | undefined {
  const { accountId, subscriptionStatus } = shown?.investorInfo ?? {};
  const isShown = shown?.traderInfo.traderId === traderId && accountId === investorId;
  const hasChanged = isShown && subscriptionStatus != null && !statuses.includes(subscriptionStatus);
  return hasChanged ? 'tandix.subscribe.changed' : undefined;
}
