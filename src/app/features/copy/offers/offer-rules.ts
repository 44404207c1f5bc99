/*
 * Holds the choices that the offer forms present and the rules that they are checked by. The rules
 * for the details are fixed, while those for the conditions are built from the offer, so its flags
 * decide which fields are checked.
 */
import { type Rules, mustBeOn, oneOf, requiredNumber, requiredText } from '@core/forms/form-check';
import { CopyTradeCommissionType, CopyTradeOfferScheme } from '@sdk/trading/enums';
import { type OfferFormData, WEEK } from './offer';

export const schemes = [CopyTradeOfferScheme.NoCommission, CopyTradeOfferScheme.PerformanceFee];
export const periods = [WEEK, 2 * WEEK, 4 * WEEK];
export const rates = [5, 10, 15, 20, 25, 30, 35, 40, 45, 50];

/**
 * In these patterns \w takes ASCII letters, digits and the underscore, so an accented name fails,
 * as does one of 21 characters.
 */
export const detailsRules: Rules = {
  strategyName: requiredText(/^[\w\s]{2,20}$/, 'tandix.validations.strategy-name'),
  strategyDesc: requiredText(/^[\w\s.,!:%$]{10,512}$/, 'tandix.validations.strategy-desc'),
};

/**
 * 0 passes, -1 fails the first test and 99.5 the second.
 */
const wholeDollars = requiredNumber(
  [(value) => value >= 0, 'tandix.validations.fieldGreaterZero'],
  [Number.isInteger, 'tandix.validations.fieldInteger'],
);

export const asksForTerms = (offer: OfferFormData) =>
  !!offer.copyTradeAgreedRequired && !offer.copyTradeAgreed;

/**
 * A rate of 0 is accepted although the list for picking does not offer it.
 */
export const conditionsRules = (offer: OfferFormData): Rules => ({
  scheme: !!offer.schemeRequired && oneOf(schemes),
  commissionType:
    !!offer.commissionTypeRequired && oneOf([CopyTradeCommissionType.Fixed, CopyTradeCommissionType.Percent]),
  commissionRate: !!offer.commissionRateRequired && oneOf([0, ...rates]),
  period: !!offer.periodRequired && oneOf(periods),
  commissionAccountId:
    !!offer.commissionAccountIdRequired &&
    offer.scheme === CopyTradeOfferScheme.PerformanceFee &&
    requiredNumber(),
  minDeposit: !!offer.minDepositRequired && wholeDollars,
  flagConfirmingTerms: asksForTerms(offer) && mustBeOn,
});
