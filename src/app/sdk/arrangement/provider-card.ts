/*
 * Describes the card of a copy trading provider: the trader, the state of the subscription and a
 * list of sections that each hold one kind of block. A `ProviderCardRequest` asks for it, and the
 * response adds an `InvestorInfo` beside the card. This module and the copy trade sections import
 * each other, so imported classes may be named only inside the arrow functions of fields; reading
 * one while the modules load could find it not yet initialised.
 */
import { bool, child, code, decimal, int, list, text, texts, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';
import type { ArrangementType } from './arrangement-type';
import { KeyValue, RatingChartPoint, RatingItem, ValueUnit } from './copy-trade-sections';
import { SectionTransition } from './home-sections';
import { CopyTradeStatus } from '../trading/enums';

export enum SectionFieldKind {
  InfoTable = 0,
  Chart = 1,
  KeyValueList = 2,
  Legend = 3,
  TraderProfile = 4,
}

export enum CopyTradeProviderOption {
  None = 0,
  Period = 1,
  NailedPeriod = 2,
  Poor = 3,
  Icon = 4,
}
/**
 * A second name for the same enum object, so values under either name are interchangeable.
 */
export { CopyTradeProviderOption as SectionOption };

export enum SectionIconKind {
  None = 0,
  Info = 1,
}

export class ProviderCardRequest extends record({
  accountId: uint(1),
  traderId: uint(2),
  periods: list(3, () => ProviderCardPeriod),
  /** The list that the card was opened from. */
  origin: code<ArrangementType>(4),
}) {}

/**
 * Pairs a section with a period, so sections of one card can be asked for with different periods.
 */
export class ProviderCardPeriod extends record({
  /** The name of the section. */
  section: text(1),
  period: text(2),
}) {}

export class ProviderCardResponse extends record({
  providerCard: child(1, () => ProviderCard),
  investorInfo: child(2, () => InvestorInfo),
}) {}

/**
 * Also sent inside a `CopyTradeSection`, where no `InvestorInfo` comes with it.
 */
export class ProviderCard extends record({
  /** The trader; its primary value counts the subscribers. */
  ratingItem: child(1, () => RatingItem),
  subscriptionStatus: code<CopyTradeStatus>(2),
  isFavorite: bool(3),
  minEquityUsd: decimal(4),
  sections: list(5, () => ProviderCardSection),
}) {}

/**
 * `equityUsd` has the type and unit of the card's `minEquityUsd`, so the two can be compared
 * without conversion.
 */
export class InvestorInfo extends record({
  canReceiveSignal: bool(1),
  equityUsd: decimal(2),
  isDemo: bool(3),
  isNetting: bool(4),
}) {}

export class ProviderCardSection extends record({
  /** Also tells which of the blocks is filled. */
  type: code<SectionFieldKind>(1),
  /** Tells the sections of a card apart. */
  name: text(2),
  localized: text(3),
  option: code<CopyTradeProviderOption>(4),
  period: text(5),
  poor: child(6, () => PoorBlock),
  infoTable: child(7, () => InfoTable),
  chart: child(8, () => SectionChart),
  keyValueList: child(9, () => KeyValueList),
  legend: child(10, () => SectionLegend),
  keywords: texts(11),
  order: uint(12),
  currency: text(13),
  traderProfile: child(14, () => TraderProfile),
  icon: child(15, () => SectionIcon),
}) {}

export class PoorBlock extends record({
  titleLocalized: text(1),
  transition: code<SectionTransition>(2),
  isDisplaceable: bool(3),
}) {}

export class SectionIcon extends record({
  icon: code<SectionIconKind>(1),
  transition: code<SectionTransition>(2),
  dependencies: list(3, () => SectionDependency),
}) {}

export class SectionDependency extends record({ value: text(1), label: text(3) }) {}

export class InfoTable extends record({
  items: list(1, () => InfoTableItem),
  legend: child(2, () => InfoTableLegend),
}) {}

/**
 * `value` is text, and `unit` tells how to read it, unlike the decimal `value` of a `KeyValue`.
 */
export class InfoTableItem extends record({
  value: text(1),
  unit: code<ValueUnit>(2),
  label: text(3),
  highlighted: bool(4),
  src: child(5, () => ValueSource),
  localizationPrefix: text(6),
  dependencies: list(7, () => SectionDependency),
}) {}

/**
 * Numbers 1, 4 and 5 match `InfoTableItem`, but 3 is a localization key here and a label there,
 * and 2 is unused.
 */
export class InfoTableLegend extends record({
  value: text(1),
  localizationKey: text(3),
  backgroundHighlighted: bool(4),
  src: child(5, () => ValueSource),
}) {}

export class ValueSource extends record({ objectType: text(1), field: text(2), precision: int(3) }) {}
/**
 * The points are those of the ratings, with times in milliseconds, not the `SectionChartPoint` of
 * the home screen.
 */
export class SectionChart extends record({ data: list(1, () => RatingChartPoint), requestField: text(2) }) {}
export class KeyValueList extends record({ data: list(1, () => KeyValue) }) {}
export class SectionLegend extends record({ value: text(1), src: child(2, () => ValueSource) }) {}
/**
 * Spelled `userPicUrl` and `userPicSeed`, while `RatingItem` has `userpicUrl` and `userpicSeed`,
 * so one can't be passed for the other.
 */
export class TraderProfile extends record({ strategy: text(1), userPicUrl: text(2), userPicSeed: uint(3) }) {}
