import { NTF_CURRENCY_MARKET_CHANGED, NTF_CURRENCY_RATE_CHANGED } from '@core/network/message-ids';
import { command, commandService, notification, recordListCommand } from '../command-service';
import { Currency, CurrencyInfo, CurrencyRate } from './currency';
import {
  CopyTradeStatsTransaction,
  Wallet,
  WalletDepositedCumulative,
  WalletHistoryFilter,
  WalletLimits,
  WalletSums,
  WalletTransaction,
  WalletTransfer,
} from './wallet';

// prettier-ignore
const limits = ['block', 'conversion', 'externalTransferIn', 'externalTransferOut', 'id', 'internalTransfer',
  'walletId'] as const;

// prettier-ignore
export class WalletService extends commandService({
  // Wallets
  walletCreate: command(150, Wallet, ['currency!', 'type!', 'ownerId!', 'accountWallet', 'namespaceId',
    'cells'], Wallet),
  walletDelete: command(151, Wallet, ['id!']),
  walletUpdate: command(152, Wallet, ['id!', 'cells!', 'type']),
  walletGet: command(153, Wallet, ['id', 'ownerId'], Wallet),
  walletFind: command(154, Wallet, ['id', 'namespaceId', 'type', 'flags', 'referenceId', 'transactionId',
    'ownerId', 'currency', 'accountWallet'], [Wallet]),
  walletChangeAmount: command(155, Wallet, ['id!', 'cells!']),
  walletBlock: command(156, Wallet, ['id!', 'cells!']),
  walletSettle: command(157, Wallet, ['id!', 'cells!']),
  onWalletUpdated: notification(162, Wallet),

  // Transfers and their history
  walletTransfer: command(158, WalletTransfer, ['sourceCurrency!', 'sourceAssetType!', 'value!', 'sourceId',
    'id', 'comment', 'destId', 'destCurrency', 'destAssetType', 'kind', 'accountId',
    'copyTradeCommissionScheme'], WalletTransaction),
  walletGetTransaction: command(164, WalletTransaction, ['id'], WalletTransaction),
  walletHistory: command(159, WalletHistoryFilter, ['timeFrom', 'timeTo', 'walletId', 'accountId',
    'accountGroupId', 'accountType', 'namespaceId', 'kind', 'kinds', 'copyTradeCommissionScheme', 'tags',
    'isNetting', 'currency', 'sortBy', 'take', 'skip'], [WalletTransaction]),
  walletHistoryGetSum: command(165, WalletHistoryFilter, ['timeFrom', 'timeTo', 'walletId', 'kind',
    'copyTradeCommissionScheme', 'currency'], WalletSums),
  onWalletTransfered: notification(163, WalletTransaction),
  onWalletDepositedCumulative: notification(165, WalletDepositedCumulative),
  onCopyTradeStatsTransaction: notification(164, CopyTradeStatsTransaction),

  // Limits
  walletSetUserLimits: command(160, WalletLimits, limits),
  walletSetGroupLimits: command(161, WalletLimits, limits),
  walletGetUserLimits: command(162, WalletLimits, limits, WalletLimits),
  walletGetGroupLimits: command(163, WalletLimits, limits, WalletLimits),

  // Currencies
  currencyAdd: command(130, Currency, ['name!', 'description!', 'decimals!']),
  currencyAddMultiple: command(147),
  currencyUpdate: command(131, Currency, ['name!', 'description!', 'decimals!']),
  currencyDelete: command(132, Currency, ['name!']),
  currencyGet: command(148, Currency, ['name!'], Currency),
  currencyGetall: command(134, [CurrencyInfo]),
  currencyGetallFull: command(141, Currency),
  onCurrencyChanged: notification(141),

  // Conversion rates
  currencySubscribeRates: recordListCommand(142, CurrencyRate, [CurrencyRate]),
  currencyRates: recordListCommand(137, CurrencyRate, [CurrencyRate]),
  currencyGetrate: command(133, CurrencyRate, ['name1!', 'name2!', 'mode'], CurrencyRate),
  currencyGetallrates: command(135, CurrencyRate),
  currencyGethistory: command(136),
  currencyGetmode: command(139),
  currencySetmode: command(138, CurrencyRate, ['name1!', 'name2!', 'mode!']),
  currencyExecuteTest: command(149),
  onCurrencyRatechanged: notification(NTF_CURRENCY_RATE_CHANGED, CurrencyRate),
  onCurrencyRatemodechanged: notification(142),
  onCurrencyMarketChanged: notification(NTF_CURRENCY_MARKET_CHANGED, CurrencyRate),
}) {}
