/*
 * Describes the home screen as a list of sections, each holding a banner or a list of instruments.
 * `ArrangementService` requests them with a `HomeSectionsRequest`, and some of its other commands
 * answer with a single section or a bare instrument list. `RichBlock` and `SectionTransition` are
 * also used by the copy trading records, so a change to them reaches beyond the home screen.
 */
import { bool, child, code, decimal, double, id, list, text, texts, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';

/**
 * Numbered apart from `CopyTradeSectionType` although names recur: `RichRegisterNow` is 3 here and
 * 1 there, so a value must be read with the enum of its own screen.
 */
export enum HomeSectionType {
  PlainList = 0,
  DividendsList = 1,
  UserList = 2,
  RichRegisterNow = 3,
  RichVerifyAccount = 4,
  RichDepositNow = 5,
  RecentList = 6,
  RichOpenMarginAccount = 7,
  RichTradeNow = 8,
  Tutorial = 9,
  Seminar = 10,
  LineMessenger = 11,
  WhatsAppMessenger = 12,
  ThaiTutorial = 13,
  ThaiSeminar1 = 14,
  ThaiSeminar2 = 15,
  RichRegisterNowThai = 16,
  RichDepositNowThai = 17,
  RichTradeNowThai = 18,
}

export enum HomeWidgetType {
  Big = 0,
  Periods = 1,
  Dividends = 2,
  Text = 3,
  Stacked = 4,
  Small = 5,
  Minimal = 6,
  StackedMinimal = 7,
}

/**
 * Banners, `PoorBlock` and `SectionIcon` share these numbers, so a new transition needs handling
 * wherever one of them is acted on.
 */
export enum SectionTransition {
  Register = 0,
  Verify = 1,
  Deposit = 2,
  ViewAll = 3,
  OpenRealAccount = 4,
  CreateCopyTraderOffer = 5,
  EditCopyTradeSubscription = 6,
  EditCopyTraderOfferDetails = 7,
  CreateCopyTradeSubscription = 8,
  ViewTraderDetails = 9,
  EditCopyTraderOfferPrimaryConditions = 10,
  EditCopyTraderOfferSecondaryConditions = 11,
  CommissionSchemeDescription = 12,
  OpenLastInstrument = 13,
}

export class HomeSectionsRequest extends record({ accountId: uint(1) }) {}

/** Drawn in the order of the list. */
export class HomeSections extends record({ sections: list(1, () => HomeSection) }) {}

export class HomeSection extends record({
  /** Also tells which of the blocks is filled. */
  type: code<HomeSectionType>(1),
  rich: child(2, () => RichBlock),
  list: child(3, () => InstrumentListBlock),
  keywords: texts(4),
  order: uint(5),
  abRangeStart: double(6),
  abRangeEnd: double(7),
}) {}

/** A banner. */
export class RichBlock extends record({
  titleLocalized: text(1),
  descriptionLocalized: text(3),
  buttonTextLocalized: text(4),
  /** What the button does, where the type of the section leaves it open. */
  transition: code<SectionTransition>(5),
  bottomTextLocalized: text(6),
}) {}

export class InstrumentListBlock extends record({
  nameLocalized: text(1),
  widgetType: code<HomeWidgetType>(2),
  instruments: list(3, () => SectionInstrument),
  /** The watchlist that the section shows a part of. */
  watchlistId: id(4),
}) {}

/**
 * The past prices are separate fields beside `price`, so a change over a period can be worked out
 * without the chart: 110 now and 100 a day ago is a rise of 10 percent.
 */
export class SectionInstrument extends record({
  symbol: text(1),
  description: text(2),
  priceDecimals: uint(3),
  price: double(4),
  priceDayAgo: double(5),
  priceSixMonthsAgo: double(6),
  priceYearAgo: double(7),
  textLocalized: text(8),
  dividendInfo: child(9, () => DividendInfo),
  /** Oldest first. */
  chart: list(10, () => SectionChartPoint),
  currencyMargin: text(11),
  currencyProfit: text(12),
  feedId: uint(13),
}) {}

export class DividendInfo extends record({
  /** In milliseconds. */
  nextPaymentDate: uint(1),
  amountPerShare: decimal(2),
  currency: text(3),
}) {}

/**
 * The value comes first and the time second, the reverse of `RatingChartPoint`, so the two can't
 * stand in for each other.
 */
export class SectionChartPoint extends record({ value: double(1), timestamp: uint(2) }) {}
/**
 * The command that sends this is answered with a `HomeSection`, not with the watchlist alone.
 */
export class WatchlistFavouriteRequest extends record({ id: id(1) }) {}

/**
 * `arrangementGetWatchlist` lists only `id` and `userId` among the fields it takes.
 */
export class ArrangementWatchlistRequest extends record({
  id: id(1),
  userId: id(2),
  language: text(3),
  withoutLimit: bool(4),
}) {}
