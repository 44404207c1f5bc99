import { NTF_ACCOUNT_UPDATED } from '@core/network/message-ids';
import { command, commandService, firstIds, notification } from '../command-service';
import { CopyTradeAccountStats } from '../trading/copy-trade';
import { Account, AccountFilter, AccountGroup, AccountTemplate } from './account';
import {
  VexoAdvisingAnswers,
  VexoAdvisingPortfolio,
  VexoAdvisingQuestion,
  VexoAdvisingSelection,
} from './advice';
import {
  AccountTemplateRules,
  InstrumentGroup,
  InstrumentGroupFilter,
  InstrumentRule,
  InstrumentsRuleRequest,
  TickerChangeRequest,
} from './instrument-rule';

// prettier-ignore
export class AccountsService extends commandService({
  // Accounts
  accountCreate: command(3007, Account, ['ownerId!', 'groupId!', 'walletId', 'currency!', 'name!', 'status',
    'hidden', 'protected', 'nettingMode'], Account),
  accountGet: command(3008, Account, ['id!'], Account),
  accountGetFromDb: command(3013, Account, ['id!'], Account),
  accountGetWithoutStats: command(3036, Account, ['id!'], Account),
  accountGetAll: command(3011, AccountFilter, ['accountType', 'accountGroups', 'namespaceId', 'tags', 'skip',
    'take'], [Account]),
  accountGetAllLocal: command(3012, [Account]),
  accountGetAllUser: command(3024, Account, ['ownerId'], [Account]),
  accountGetAllSystem: command(3027, firstIds),
  accountUpdate: command(3009, Account, ['id!', 'groupId', 'name', 'status', 'hidden', 'protected',
    'marginTemplate', 'commissionTemplate', 'marginTemplateLock', 'commissionTemplateLock',
    'marginCallTemplate', 'marginCallTemplateLock', 'sendStatement', 'vexoadvisingPortfolioId', 'tags']),
  accountDelete: command(3010, Account, ['id!']),
  onAccountUpdated: notification(NTF_ACCOUNT_UPDATED, Account),
  onCopyTradeStatsAccount: notification(2754, CopyTradeAccountStats),

  // Groups of accounts
  accgroupCreate: command(3000, AccountGroup, ['maxMinTemplate!', 'marginTemplate!', 'commissionTemplate!',
    'pricesTemplate!', 'routeTemplate!', 'marginCallTemplate', 'name!', 'namespaceId', 'description',
    'comment', 'enabled', 'serverName', 'type', 'accountIdRangeStart', 'accountIdRangeEnd',
    'canProvideCopyTradeSignal', 'canReceiveCopyTradeSignal', 'swapTemplate'], AccountGroup),
  accgroupUpdate: command(3001, AccountGroup, ['id!', 'name', 'namespaceId', 'description', 'comment',
    'enabled', 'serverName', 'accountIdRangeStart', 'accountIdRangeEnd', 'canProvideCopyTradeSignal',
    'canReceiveCopyTradeSignal']),
  accgroupDrop: command(3002, AccountGroup, ['id!']),
  accgroupGet: command(3026, AccountGroup, ['id', 'name'], AccountGroup),
  accgroupGetAll: command(3003, AccountGroup, ['namespaceId', 'enabled'], [AccountGroup]),
  accgroupGetAllShared: command(3005, AccountGroup, ['namespaceId'], [AccountGroup]),
  accgroupShare: command(3004, AccountGroup, ['id!', 'namespaceId!']),
  accgroupDeny: command(3006, AccountGroup, ['id!', 'namespaceId!']),
  onAccgroupUpdated: notification(2751, AccountGroup),

  // Templates
  accountTemplateCreate: command(3014, AccountTemplate, ['name!', 'type!', 'marginCall', 'stopOut'],
    AccountTemplate),
  accountTemplateClone: command(3023, AccountTemplate, ['id!', 'name'], AccountTemplate),
  accountTemplateEdit: command(3016, AccountTemplate, ['id!', 'name', 'marginCall', 'stopOut']),
  accountTemplateRemove: command(3015, AccountTemplate, ['id!']),
  accountTemplateGet: command(3025, AccountTemplate, ['id!'], AccountTemplate),
  accountTemplateSelect: command(3020, AccountTemplate, ['namespaceId', 'type'], [AccountTemplate]),
  accountTemplateApply: command(3017, AccountTemplate, ['id!', 'type', 'accountGroupConsumers',
    'accountConsumers', 'forceRewriting'], [Account]),
  accountTemplateGetRules: command(3021, InstrumentRule, ['templateId'], [InstrumentRule]),
  accountTemplateSetRules: command(3032, AccountTemplateRules, ['templateId!', 'rules'], [InstrumentRule]),
  onAccountTemplateChanged: notification(2750, AccountTemplate),

  // Rules of instruments
  accountGetInstrumentRule: command(3022, Account, ['id!', 'instrument!'], InstrumentRule),
  accountGetInstrumentsRule: command(3035, InstrumentsRuleRequest, ['accountId!', 'instruments!'],
    [InstrumentRule]),
  accountGetDefaultRule: command(3038, Account, ['instrument!'], InstrumentRule),
  accountGetInstrumentRebateRule: command(3034, Account, ['id!', 'instrument!'], InstrumentRule),
  accountTickerChange: command(3033, TickerChangeRequest, ['symbolOld!', 'symbolNew!',
    'shouldCommonBeApplied!']),
  accountInstrumentGroupCreate: command(3028, InstrumentGroup, ['name!'], InstrumentGroup),
  accountInstrumentGroupUpdate: command(3029, InstrumentGroup, ['id!', 'name', 'instruments'],
    InstrumentGroup),
  accountInstrumentGroupDrop: command(3030, InstrumentGroup, ['id!']),
  accountInstrumentGroupErase: command(3037, InstrumentGroup, ['id!']),
  accountGetInstrumentGroups: command(3031, InstrumentGroupFilter, ['id', 'name', 'namespaceId'],
    [InstrumentGroup]),
  onAccountInstrumentGroupUsed: notification(2753, InstrumentGroup),

  // Automated advice
  accountVexoadvisingQuestions: command(3041, [VexoAdvisingQuestion]),
  accountVexoadvisingPortfolios: command(3042, VexoAdvisingAnswers, ['answers', 'accountId'],
    [VexoAdvisingPortfolio]),
  accountVexoadvisingSelect: command(3043, VexoAdvisingSelection, ['portfolioId!', 'accountId!',
    'watchlistName!'], VexoAdvisingSelection),
  accountVexoadvisingGetPortfolio: command(3044, VexoAdvisingPortfolio, ['id!'], VexoAdvisingPortfolio),
  accountVexoadvisingGetAnswers: command(3045, VexoAdvisingAnswers, ['accountId'], VexoAdvisingAnswers),
}) {}
