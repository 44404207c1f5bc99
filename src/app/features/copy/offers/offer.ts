import { fill } from '@core/codec/record';
import { type Account, AccountType } from '@sdk/accounts/account';
import { CopyTradeAccount, CopyTradeOffer } from '@sdk/trading/copy-trade';
import { CopyTradeCommissionType, CopyTradeOfferScheme, CopyTradeOfferStatus } from '@sdk/trading/enums';

type Loose<Fields> = { [Name in keyof Fields]?: Fields[Name] | null | undefined };

/** The fields of the conditions form. Each is shown and checked while the offer has its `…Required` flag. */
export type ConditionName =
  'scheme' | 'commissionType' | 'commissionRate' | 'period' | 'commissionAccountId' | 'minDeposit';

/** An offer and its strategy on their way through the forms. */
export type OfferFormData = Loose<
  Record<`${ConditionName}${'Required' | 'Disabled'}`, boolean> & {
    /** Of the offer that is changed; a new one has none. */
    id: number;
    alreadyExists: 0 | 1;
    traderId: number;
    status: CopyTradeOfferStatus;
    /** The active offer, while a planned one is edited. */
    previousOffer: OfferFormData;
    userId: string;
    copyTradeAgreed: boolean;
    copyTradeAgreedRequired: boolean;
    subscriptionConfirmationRequired: boolean;
    canProvideSignals: boolean;
    userpicVisible: boolean;
    userpicUrl: string;
    userHash: number;
    strategyName: string;
    strategyDesc: string;
    scheme: CopyTradeOfferScheme;
    commissionType: CopyTradeCommissionType;
    /** In whole percent. */
    commissionRate: number;
    /** In seconds. */
    period: number;
    commissionAccountId: number;
    commissionAccountName: string;
    /** In whole US dollars. */
    minDeposit: number;
  }
>;

export type OfferPart = 'details' | 'primary' | 'secondary';

/** `result` is the trader's account, once something was saved. */
export interface OfferResult {
  result?: number | null | undefined;
}

export const WEEK = 604_800;

export const noCommission = {
  scheme: CopyTradeOfferScheme.NoCommission,
  commissionType: CopyTradeCommissionType.Fixed,
  commissionRate: 0,
  period: WEEK,
};

export const usualFee = {
  scheme: CopyTradeOfferScheme.PerformanceFee,
  commissionType: CopyTradeCommissionType.Percent,
  commissionRate: 20,
  period: WEEK,
};

export const canProvideSignals = ({ type, nettingMode, canProvideCopyTradeSignal }: Account) =>
  type === AccountType.AT_REAL_CFD && !nettingMode && !!canProvideCopyTradeSignal;

export const conditionsOf = ({
  scheme,
  commissionType,
  commissionRate,
  period,
}: OfferFormData | CopyTradeOffer) => ({
  scheme,
  commissionType,
  commissionRate,
  period,
});

/** A change of the active offer becomes a planned one; a planned one is changed in place. */
export function offerToEdit(traderId: number, offers: readonly CopyTradeOffer[] = []): OfferFormData {
  const active = offers.find(({ status }) => status === CopyTradeOfferStatus.Active);
  const planned = offers.find(({ status }) => status === CopyTradeOfferStatus.Planned);
  if (!active) throw new Error(`Account ${traderId} has no active offer`);
  return {
    traderId,
    ...conditionsOf(planned ?? active),
    schemeRequired: true,
    commissionTypeRequired: true,
    commissionRateRequired: true,
    periodRequired: true,
    ...(planned
      ? { id: planned.id, alreadyExists: 1, previousOffer: conditionsOf(active) }
      : { alreadyExists: 0, status: CopyTradeOfferStatus.Planned }),
  };
}

/** Whether the planned offer would change nothing. */
export function isOffersEqual({ scheme, commissionRate, period, previousOffer }: OfferFormData): boolean {
  if (!previousOffer || scheme !== previousOffer.scheme) return false;
  if (scheme === CopyTradeOfferScheme.NoCommission) return true;
  const isSameFee = commissionRate === previousOffer.commissionRate && period === previousOffer.period;
  return scheme === CopyTradeOfferScheme.PerformanceFee && isSameFee;
}

/** A record would send 0 for some of what it is given empty. */
const present = <Values extends object>(values: Values) =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => value != null)) as Partial<Values>;

export function createTradeOfferReq(data: OfferFormData): CopyTradeOffer {
  const { id, alreadyExists, traderId, status } = data;
  return fill(
    CopyTradeOffer,
    present({
      ...(id != null && { id, alreadyExists }),
      accountId: traderId,
      ...conditionsOf(data),
      status,
      // on every offer, also one that had it on
      affiliateProgram: false,
    }),
  );
}

export const createTradeAccountSetReq = (data: OfferFormData): CopyTradeAccount =>
  fill(
    CopyTradeAccount,
    present({
      accountId: data.traderId,
      minEquityUsd: data.minDeposit,
      strategy: data.strategyName,
      strategyDesc: data.strategyDesc,
      commissionAccountId: data.commissionAccountId,
      ratingEnabled: true,
    }),
  );
