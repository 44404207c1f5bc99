import { Capacitor } from '@capacitor/core';
import * as AccountsEffects from './accounts/effects';
import * as VexoAdvisingEffects from './advice/effects';
import * as ChartsEffects from './charts/effects';
import * as ConversionEffects from './conversion/effects';
import * as CopyTradingEffects from './copy/effects';
import * as ErrorEffects from './errors/effects';
import * as EventsEffects from './events/effects';
import * as FeedsEffects from './feeds/effects';
import * as TradeHistoryEffects from './history/effects';
import * as InstrumentRulesEffects from './instrument-rules/effects';
import * as InstrumentsEffects from './instruments/effects';
import * as OrdersEffects from './orders/effects';
import * as NewsEffects from './news/effects';
import * as PositionsEffects from './positions/effects';
import * as PushEffects from './push/effects';
import * as QuotesEffects from './quotes/effects';
import * as SearchEffects from './search/effects';
import * as SessionEffects from './session/effects';
import * as PhoneEffects from './session/phone.effects';
import * as TrackingEffects from './session/tracking.effects';
import * as SettingsEffects from './settings/effects';
import * as LoginEffects from './settings/login-effects';
import * as StartEffects from './settings/start-effects';
import * as TransactionsEffects from './transactions/effects';
import * as UserEffects from './user/effects';
import * as VerificationEffects from './verification/effects';
import * as WatchlistsEffects from './watchlists/effects';
import * as HomeEffects from './watchlists/home-effects';

/** What the slices do, in the order in which they start to listen. */
export const effects = [
  ErrorEffects,
  SessionEffects,
  FeedsEffects,
  AccountsEffects,
  InstrumentsEffects,
  InstrumentRulesEffects,
  PositionsEffects,
  QuotesEffects,
  ConversionEffects,
  OrdersEffects,
  TradeHistoryEffects,
  TransactionsEffects,
  ChartsEffects,
  SearchEffects,
  NewsEffects,
  EventsEffects,
  WatchlistsEffects,
  HomeEffects,
  CopyTradingEffects,
  VexoAdvisingEffects,
  UserEffects,
  VerificationEffects,
  SettingsEffects,
  StartEffects,
  LoginEffects,
  ...(Capacitor.isNativePlatform() ? [PhoneEffects, TrackingEffects, PushEffects] : []),
];
