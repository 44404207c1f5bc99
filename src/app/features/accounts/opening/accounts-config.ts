import { InjectionToken } from '@angular/core';

/** How the member area names the kinds of account. Leverages are keys: "20" stands for 1:20. */
export const accountsConfig = {
  defaultAccountCategory: 'default',
  iskAccountCategory: 'investment_saving_account',
  defaultMarginLeverage: '20',
  defaultISKLeverage: '1',
  /** No leverage at all: it marks a cash account. */
  defaultFreeCommissionLeverage: '11111',
};
export type AccountsConfig = Readonly<typeof accountsConfig>;

export const ACCOUNTS_CONFIG = new InjectionToken<AccountsConfig>('accounts-config_token', {
  factory: () => accountsConfig,
});
