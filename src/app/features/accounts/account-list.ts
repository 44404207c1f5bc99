import { createSelector } from '@ngrx/store';
import { type Decimal, sumOf, ZERO_DECIMAL } from '@core/codec/decimals';
import { type Account, AccountType } from '@sdk/accounts/account';
import type { AccountStats } from '@sdk/trading/account-stats';
import type { MarginMethod } from '@sdk/trading/enums';
import {
  selectAccountStats,
  selectAccounts,
  selectCurrentAccount,
  selectCurrentAccountStats,
} from '@store/accounts/selectors';

/** A trading account as every list shows it. */
export interface AccountListItem {
  id: number;
  name: string;
  ccy: string;
  /** 0 for a disabled account. */
  status: number;
  type: AccountType;
  /** 1 for netting, 0 for hedging. */
  netting: 0 | 1;
  hidden: boolean;
  balance?: Decimal;
  equity: Decimal;
  /** Whether the equity is coloured by its sign. */
  highlightEquity: boolean;
  /** Whether it can be renamed and hidden here. */
  editable: boolean;
  selected?: boolean;
  marginMethod?: MarginMethod | null;
  fullSwapFree?: boolean;
}

/** By number. There is no list until one account is the current one and every account has its figures. */
export const selectAccountList = createSelector(
  selectAccounts,
  selectAccountStats,
  selectCurrentAccount,
  (accounts, stats, current): readonly AccountListItem[] | undefined => {
    if (!current) return undefined;
    const items = [];
    for (const [id, account] of accounts) {
      const figures = stats.get(id);
      if (!figures) return undefined;
      items.push({ ...listItem(id, account, figures), selected: id === current.id });
    }
    return items.sort((a, b) => a.id - b.id);
  },
);

/** The current account alone, once its figures have come. */
export const selectCurrentAccountItem = createSelector(
  selectCurrentAccount,
  selectCurrentAccountStats,
  (account, figures) => account && figures && listItem(account.id ?? 0, account, figures),
);

function listItem(id: number, account: Account, figures: AccountStats): AccountListItem {
  const balance = figures.balance ?? ZERO_DECIMAL;
  return {
    id,
    name: account.name ?? '',
    ccy: account.currency ?? '',
    status: account.status ?? 0,
    type: account.type ?? AccountType.AT_DEMO_CFD,
    netting: account.nettingMode ? 1 : 0,
    hidden: !!account.hidden,
    balance,
    equity: sumOf(figures.profit ?? ZERO_DECIMAL, balance),
    highlightEquity: true,
    editable: true,
    marginMethod: account.marginMethod,
    fullSwapFree: !!account.fullSwapFree,
  };
}

/**
 * The account from or to which money moves: the shown one if it is real, or else the first real one that isn't disabled.
 * None while the shown one isn't listed yet.
 */
export function accountForMoney(
  accounts: readonly AccountListItem[],
  shownId: number | null | undefined,
): AccountListItem | undefined {
  const real = accounts.filter(({ type }) => type === AccountType.AT_REAL_CFD);
  return accounts.some(({ id }) => id === shownId)
    ? (real.find(({ id }) => id === shownId) ?? real.find(({ status }) => status !== 0) ?? real[0])
    : undefined;
}

/** As a dialog shows an account that can only be picked. */
export const toPick = (item: AccountListItem): AccountListItem => ({
  ...item,
  editable: false,
  highlightEquity: false,
});
