/*
 * Gathers the command service classes in one list and passes on the message ids and some second
 * names of back-office records. The list holds classes, not instances: a service gets its methods
 * when it is first constructed, which `injectCommands` does with the app's network. Its element
 * type promises no more than an object, so code that wants typed methods has to name the service
 * class itself. Importing this module loads the tables of all the services, while importing one
 * service does not need the list. The renamed exports are the same classes, so `instanceof` holds
 * under either name.
 */
import { text } from '@core/codec/fields';
import { record } from '@core/codec/record';
import type { CommandNetwork } from '@core/network/command-network';
import { AccountsService } from '../accounts/accounts-service';
import { AggregatorService } from '../aggregator/aggregator-service';
import { AppsflyerBackendService, FirebaseBackendService } from '../analytics/analytics-services';
import { ArrangementService } from '../arrangement/arrangement-service';
import { ActivityLogService } from '../backoffice/activity-log';
import {
  BarchartService,
  BinanceProviderService,
  BitfinexProviderService,
  CoinbaseProviderService,
  IbIntegrationService,
  QuotesLoggerService,
} from '../backoffice/bar-sources';
import { CopyTradeDumpService } from '../backoffice/copy-trade-dumps';
import { HistoricalDataService } from '../backoffice/historical-data';
import { LocalizationService } from '../backoffice/localization';
import { AlertsService, HtmlToPdfService, MessagesService } from '../backoffice/messages';
import { StrategiesService } from '../backoffice/strategies';
import { ChartService } from '../charts/chart-service';
import { CorporateEventsService } from '../events/corporate-events-service';
import { InstrumentService } from '../instruments/instrument-service';
import { PushBackendService } from '../push/push-service';
import { TradingService } from '../trading/trading-service';
import { UsersService } from '../users/users-service';
import { WalletService } from '../wallet/wallet-service';
import { CoreService } from './core-service';
import { DatabaseReportService } from './database-report-service';
import { WebsocketService } from './websocket-service';

export * from '@core/network/message-ids';

// Other names of back-office records.
export { ActivityLogKeyValue as ActivityLogKeyValues } from '../backoffice/activity-log';
export { ActivityLogList as ActivityLogBatch } from '../backoffice/activity-log';
export { BarchartSymbol as BarchartClosePriceRequest } from '../backoffice/bar-sources';
export { HistoricalDataBarRows as HistoricalDataRows } from '../backoffice/historical-data';
export { ObsoleteInstancesResult as StrategyClosedDeals } from '../backoffice/strategies';
/**
 * A record of a single text. The number ties the property to its place in the payload, so the
 * property can be renamed freely, but another number would read another field.
 */
export class TextValue extends record({ text: text(1) }) {}

/** Every command service of the trading server; `injectCommands` gives each. */
export const CommandApiModule: readonly (new (network: CommandNetwork) => object)[] = [
  TradingService,
  AccountsService,
  WalletService,
  CoreService,
  WebsocketService,
  DatabaseReportService,
  AggregatorService,
  InstrumentService,
  ChartService,
  ArrangementService,
  CorporateEventsService,
  UsersService,
  PushBackendService,
  AppsflyerBackendService,
  FirebaseBackendService,
  HtmlToPdfService,
  AlertsService,
  LocalizationService,
  ActivityLogService,
  BarchartService,
  MessagesService,
  IbIntegrationService,
  QuotesLoggerService,
  CoinbaseProviderService,
  BitfinexProviderService,
  BinanceProviderService,
  HistoricalDataService,
  CopyTradeDumpService,
  StrategiesService,
];
