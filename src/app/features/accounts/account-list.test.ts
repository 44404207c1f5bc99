/*
 * Checks the account list selector and the choice of the account for money. The selector's
 * projector is called directly, so no store is needed.
 */
import { Decimal } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { Account, AccountType } from '@sdk/accounts/account';
import { AccountStats } from '@sdk/trading/account-stats';
import { accountForMoney, type AccountListItem, selectAccountList } from './account-list';

/**
 * Deliberately out of order: sorted as text, 12 would come before 3.
 */
const accounts = new Map([7, 3, 12].map((id) => [id, fill(Account, { id })]));
/**
 * 100 without decimals plus -0.25 with two must give 99.75, so the sum has to take the finer
 * precision.
 */
const figures = fill(AccountStats, { balance: new Decimal(100, 0), profit: new Decimal(-0.25, 2) });
const figuresWithoutDeals = fill(AccountStats, {
  balance: new Decimal(100.55, 2),
  profit: new Decimal(0, 0),
});
const list = (withFigures: number[], current: number) =>
  selectAccountList.projector(
    accounts,
    new Map(withFigures.map((id) => [id, id === 12 ? figuresWithoutDeals : figures])),
    accounts.get(current),
  );

it('lists the accounts by number, with an equity to the cent', () => {
  expect(list([12, 3, 7], 7)).toMatchObject([
    { id: 3, selected: false, equity: new Decimal(99.75, 2) },
    { id: 7, selected: true },
    { id: 12, selected: false, equity: new Decimal(100.55, 2) },
  ]);
});

// The first case lacks the figures of account 12. The second has them all, but no account has the
// number 0.
it('gives no list while figures or the current account are missing', () => {
  expect(list([3, 7], 7)).toBeUndefined();
  expect(list([3, 7, 12], 0)).toBeUndefined();
});

// Account 3 is disabled but real and shown, so it stays. Account 1 is a demo, so the choice skips
// 3 and falls on 4. Account 5 isn't listed.
it.each([
  [3, 3],
  [1, 4],
  [5, undefined],
])('with account %s shown, money moves by account %s', (shownId, expected) => {
  const { AT_DEMO_CFD: demo, AT_REAL_CFD: real } = AccountType;
  const listed = [
    { id: 1, type: demo, status: 1 },
    { id: 3, type: real, status: 0 },
    { id: 4, type: real, status: 1 },
  ] as AccountListItem[];
  expect(accountForMoney(listed, shownId)?.id).toBe(expected);
});
