import type { StaticUrls } from '@core/static-urls';
import { AccountKind, PositionAccountingModel } from '../account-types';
import type { AccountsConfig } from './accounts-config';

/** What the form of a real account begins with. */
export const emptyForm = {
  positionAccountingModel: PositionAccountingModel.Netting,
  positionAccountingModelDisabled: false,
  accountType: AccountKind.Margin,
  accountTypeDisabled: false,
  currency: '',
  /** The key, "20", and what is shown for it, "1:20". */
  leverage: '',
  leverageText: '',
  leverageRequired: true,
  agent_id: '',
  agentReferralFlag: false,
  jurisdiction: '',
  accountTypeCategory: null as string | null,
  /** The member area's own type of the account, which goes back to it unread. */
  accountOrigin: null as string | null,
  /** Whether these kinds are offered. */
  cashRequired: false,
  iskRequired: false,
  /** A translation key. */
  risks: '',
  fullSwapFree: false,
};
export type OpeningFormValue = typeof emptyForm;

/** What the form is opened with. Here a leverage may also be written as it is shown. */
export type AccountPreset = Partial<OpeningFormValue>;

/** What the member area offers for the choices so far. */
export interface FormDetails {
  accountJurisdiction: string;
  accountCurrency: string;
  accountLeverage: string | null;
  accountReferralFlag: boolean;
  accountRisks: string;
  /** Texts by key. Keys are whole numbers, which an object lists in ascending order. */
  leverages: Readonly<Record<string, string>>;
  currencies: readonly string[];
  accountOrigin: string | null;
  accountTypeCategory: string | null;
  cashRequired: boolean;
  iskRequired: boolean;
  isAgreeSwapFreeAccount: boolean;
  isLK2?: true;
}

export const leverageTextOf = (key: string) => `1:${key}`;
export const leverageKeyOf = (text: string) => text.replace(/^1:/, '');

export const presetValues = (preset: AccountPreset): AccountPreset =>
  preset.leverage ? { ...preset, leverage: leverageKeyOf(preset.leverage) } : preset;

/** What follows from choosing a kind of account. */
export function valuesForKind(kind: AccountKind, config: AccountsConfig) {
  const isMargin = kind === AccountKind.Margin;
  const isIsk = kind === AccountKind.ISK;
  const leverage = {
    [AccountKind.Margin]: config.defaultMarginLeverage,
    [AccountKind.Cash]: config.defaultFreeCommissionLeverage,
    [AccountKind.ISK]: config.defaultISKLeverage,
  }[kind];
  return {
    leverage,
    leverageRequired: isMargin,
    leverageText: isMargin ? leverageTextOf(leverage) : '',
    accountTypeCategory: isIsk ? config.iskAccountCategory : config.defaultAccountCategory,
    positionAccountingModelDisabled: isIsk,
    ...(isIsk && { positionAccountingModel: PositionAccountingModel.Netting }),
  };
}

/** What the form takes from the first details of a connection. */
export function valuesForFirstDetails(
  { accountType, accountTypeDisabled }: OpeningFormValue,
  details: FormDetails,
  config: AccountsConfig,
): AccountPreset {
  const offersCash = details.accountLeverage === config.defaultFreeCommissionLeverage;
  const kind = offersCash && !accountTypeDisabled ? AccountKind.Cash : accountType;
  const { leverage, leverageText, leverageRequired } = valuesForKind(kind, config);
  return {
    ...(offersCash
      ? { accountType: kind, leverage, leverageText, leverageRequired }
      : offeredLeverage(details, config)),
    currency: details.accountCurrency,
    agentReferralFlag: details.accountReferralFlag,
    jurisdiction: details.accountJurisdiction,
    risks: details.accountRisks,
    cashRequired: details.cashRequired,
    iskRequired: details.iskRequired,
    accountTypeCategory: details.accountTypeCategory,
    accountOrigin: details.accountOrigin,
  };
}

/** What it takes from the details that answer a choice. */
export function valuesForNewDetails(
  { currency, leverage, accountType }: OpeningFormValue,
  details: FormDetails,
  config: AccountsConfig,
): AccountPreset {
  return {
    ...(!details.currencies.includes(currency) && { currency: details.accountCurrency }),
    ...(leverage in details.leverages &&
      accountType !== AccountKind.Cash &&
      details.accountLeverage !== config.defaultFreeCommissionLeverage &&
      offeredLeverage(details, config)),
    ...(!details.accountReferralFlag && { agentReferralFlag: false, agent_id: '' }),
    accountTypeCategory: details.accountTypeCategory,
    accountOrigin: details.accountOrigin,
  };
}

function offeredLeverage({ accountLeverage, leverages }: FormDetails, config: AccountsConfig): AccountPreset {
  const leverage = accountLeverage || config.defaultMarginLeverage;
  return { leverage, leverageText: leverages[leverage] ?? leverageTextOf(leverageKeyOf(leverage)) };
}

/** The addresses of the two documents that the owner of an investment savings account agrees to. */
export function iskDocuments(urls: StaticUrls, jurisdiction: string, locale: string): string[] {
  const language = locale.toUpperCase().replace(/^SV$/, 'SE');
  const documents =
    jurisdiction === 'ba'
      ? [urls.createRealAccountIskTermBa1, urls.createRealAccountIskTermBa2]
      : [urls.createRealAccountIskTerm1, urls.createRealAccountIskTerm2];
  return documents.map((addresses) => addresses[language] ?? addresses.DEFAULT);
}
