import { NTF_COPY_TRADE_SECTION_CHANGE } from '@core/network/message-ids';
import { command, commandService, notification } from '../command-service';
import {
  CopyTradeFavoriteRequest,
  CopyTradeSectionChange,
  CopyTradeSections,
  CopyTradeSectionsRequest,
  RatingField,
  RatingPeriod,
} from './copy-trade-sections';
import {
  ArrangementWatchlistRequest,
  HomeSection,
  HomeSections,
  HomeSectionsRequest,
  InstrumentListBlock,
  WatchlistFavouriteRequest,
} from './home-sections';
import { ProviderCardRequest, ProviderCardResponse } from './provider-card';

// prettier-ignore
export class ArrangementService extends commandService({
  arrangementHomeSections: command(1434, HomeSectionsRequest, ['accountId'], HomeSections),
  arrangementUserWatchlistSetFavourite: command(1436, WatchlistFavouriteRequest, ['id!'], HomeSection),
  arrangementCopyTradeSections: command(1440, CopyTradeSectionsRequest, ['arrangmentType!', 'accountId',
    'header', 'favoritesOnly'], CopyTradeSections),
  arrangementCopyTradeRatingFields: command(1441, [RatingField]),
  arrangementCopyTradePeriods: command(1442, [RatingPeriod]),
  arrangementCopyTradeProviderCard: command(1443, ProviderCardRequest, ['accountId!', 'traderId!', 'periods',
    'origin'], ProviderCardResponse),
  arrangementCopyTradeSetFavorite: command(1444, CopyTradeFavoriteRequest, ['accountId!', 'traderId!',
    'isFavorite!']),
  arrangementGetWatchlist: command(3997, ArrangementWatchlistRequest, ['id!', 'userId!'],
    InstrumentListBlock),
  onCopyTradeSectionChange: notification(NTF_COPY_TRADE_SECTION_CHANGE, CopyTradeSectionChange),
}) {}
