import { bool, child, code, decimal, double, int, list, text, texts, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';
import type { ArrangementType } from './arrangement-type';
import { RichBlock } from './home-sections';
import { ProviderCard } from './provider-card';

export enum CopyTradeSectionType {
  Rating = 0,
  RichRegisterNow = 1,
  RichVerifyAccount = 2,
  RichDepositNow = 3,
  CreateOffer = 4,
  ProviderCard = 5,
  RichDepositNowThai = 6,
}

export enum RatingWidgetType {
  BigHorizontal = 0,
  MediumHorizontal = 1,
  MediumVertical = 2,
}

export enum ValueUnit {
  Count = 0,
  Percent = 1,
  Usd = 2,
  BoundedPercent = 3,
  Label = 4,
}

export class CopyTradeSectionsRequest extends record({
  arrangmentType: code<ArrangementType>(1),
  accountId: uint(2),
  header: child(3, () => RatingHeader),
  favoritesOnly: bool(4),
}) {}

export class CopyTradeSections extends record({ sections: list(1, () => CopyTradeSection) }) {}

export class CopyTradeSection extends record({
  type: code<CopyTradeSectionType>(1),
  rich: child(2, () => RichBlock),
  rating: child(3, () => RatingSection),
  providerCard: child(4, () => ProviderCard),
  keywords: texts(5),
  /** Tells the sections of a screen apart. */
  order: uint(6),
}) {}

/** The new state of a section that is on the screen. */
export class CopyTradeSectionChange extends record({
  arrangmentType: code<ArrangementType>(1),
  section: child(2, () => CopyTradeSection),
  accountId: uint(3),
}) {}

export class RatingSection extends record({
  nameLocalized: text(1),
  widgetType: code<RatingWidgetType>(2),
  primaryHeader: child(3, () => RatingHeader),
  secondaryHeader: child(4, () => RatingHeader),
  page: child(5, () => RatingPage),
  minItems: uint(6),
  primaryChartSize: uint(7),
  items: list(8, () => RatingItem),
}) {}

/** Describes a column of a rating; in a request it carries the period, the filters and the order. */
export class RatingHeader extends record({
  /** The name of a `RatingPeriod`. */
  period: text(1),
  /** The name of a `RatingField`. */
  field: text(2),
  /** Values are coloured by their sign. */
  highlighted: bool(3),
  sort: list(4, () => KeyValue),
  filter: list(5, () => KeyValue),
  localizedLabel: text(6),
  periodIsHidden: bool(7),
}) {}

export class RatingItem extends record({
  /** The trader's account. */
  accountId: uint(1),
  name: text(2),
  strategy: text(3),
  userpicUrl: text(4),
  userpicSeed: uint(5),
  primaryValue: decimal(6),
  secondaryValue: decimal(7),
  profitPercentChart: list(8, () => RatingChartPoint),
}) {}

export class RatingChartPoint extends record({
  /** In milliseconds. */
  time: uint(1),
  value: double(2),
}) {}

export class RatingPage extends record({ take: uint(1), skip: uint(2) }) {}
export class KeyValue extends record({ key: text(1), value: decimal(2) }) {}

export class RatingField extends record({
  name: text(1),
  localized: text(2),
  /** Otherwise only the items that are loaded can be searched by it. */
  filterEnabled: bool(3),
  unit: code<ValueUnit>(4),
  precision: int(5),
  inverse: bool(6),
  minValue: double(7),
  maxValue: double(8),
}) {}

export class RatingPeriod extends record({ name: text(1), localized: text(2) }) {}

export class CopyTradeFavoriteRequest extends record({
  accountId: uint(1),
  traderId: uint(2),
  isFavorite: bool(3),
}) {}
