/*
 * Checks how the offers of an account turn into form data and then into requests, when a planned
 * offer counts as unchanged, and which message key each typed value gets. The request cases run
 * offerToEdit and createTradeOfferReq in a row, as one path from stored offers to the record. They
 * use toMatchObject, so a field that a case does not name may hold anything.
 */
import { fill } from '@core/codec/record';
import { CopyTradeOffer } from '@sdk/trading/copy-trade';
import { CopyTradeOfferStatus as Status } from '@sdk/trading/enums';
import {
  type OfferFormData,
  WEEK,
  createTradeAccountSetReq,
  createTradeOfferReq,
  isOffersEqual,
  noCommission,
  offerToEdit,
  usualFee,
} from './offer';
import { conditionsRules, detailsRules } from './offer-rules';

const active = fill(CopyTradeOffer, { id: 4, status: Status.Active, ...noCommission });
const planned = fill(CopyTradeOffer, { id: 9, status: Status.Planned, ...usualFee });

describe('the request for changed conditions', () => {
  it('plans a new offer beside the active one, with the zeros that it holds', () => {
    expect(createTradeOfferReq(offerToEdit(7, [active]))).toMatchObject({
      id: null,
      alreadyExists: null,
      accountId: 7,
      status: Status.Planned,
      commissionRate: 0,
      affiliateProgram: false,
    });
  });

  it('changes a planned offer in place', () => {
    // The planned offer wins over the active one, so the rate is 20 and not 0. offerToEdit gives
    // it no status, present drops the undefined, and the record then reads null.
    const request = createTradeOfferReq(offerToEdit(7, [active, planned]));
    expect(request).toMatchObject({ id: 9, alreadyExists: 1, status: null, commissionRate: 20 });
  });

  it('is not made without an active offer', () => {
    expect(() => offerToEdit(7, [planned])).toThrow();
  });
});

it('sends of a strategy only what the form held', () => {
  expect(createTradeAccountSetReq({ traderId: 7, minDeposit: 0, commissionAccountId: null })).toMatchObject({
    minEquityUsd: 0,
    strategy: null,
    commissionAccountId: null,
    ratingEnabled: true,
  });
});

// Without a commission the period is ignored, so two weeks still equal one; with a fee both rate
// and period count. The last row shows that a scheme outside those two is unequal even to itself.
it.each<[OfferFormData, OfferFormData | undefined, boolean]>([
  [noCommission, undefined, false],
  [{ ...noCommission, period: 2 * WEEK }, noCommission, true],
  [usualFee, noCommission, false],
  [usualFee, usualFee, true],
  [{ ...usualFee, commissionRate: 25 }, usualFee, false],
  [{ ...usualFee, period: 2 * WEEK }, usualFee, false],
  [{ scheme: 4 }, { scheme: 4 }, false],
])('compares %j with %j', (offer, previousOffer, isEqual) => {
  expect(isOffersEqual({ ...offer, previousOffer })).toBe(isEqual);
});

it.each([
  ['strategyName', ' a', null],
  ['strategyName', 'a', 'strategy-name'],
  ['strategyName', 'a'.repeat(21), 'strategy-name'],
  ['strategyName', 'up-down', 'strategy-name'],
  ['strategyName', '', 'fieldRequired'],
  ['strategyDesc', 'Gold: 5%,\nand $10!', null],
  ['strategyDesc', 'Why not gold?', 'strategy-desc'],
  ['minDeposit', 0, null],
  ['minDeposit', -5, 'fieldGreaterZero'],
  ['minDeposit', -5.5, 'fieldInteger'],
  ['commissionRate', 12, 'fieldInvalid'],
  ['commissionAccountId', null, 'fieldRequired'],
])('checks %s %j: %s', (name, value, failure) => {
  const flags = { minDepositRequired: true, commissionRateRequired: true, commissionAccountIdRequired: true };
  // A name without a rule gives undefined here, not null, so a row that expects null also fails
  // when its rule is missing.
  const rule = { ...detailsRules, ...conditionsRules({ ...usualFee, ...flags }) }[name];
  expect(rule && rule(value)).toBe(failure && `tandix.validations.${failure}`);
});
