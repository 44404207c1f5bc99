import {
  amountAtPrice,
  levelAtPips,
  levelAtPrice,
  type LevelName,
  priceForAmount,
  type Stake,
} from '../../common/levels';
import { roundToTick } from '../../common/pips';
import { formatPips, formatToDigits, parseLocaleNumber } from '../../common/typed-numbers';

/** The field of a level that the client touched last, by its control's name. The other fields follow it. */
export enum LastVisitedField {
  VALUE = 'price',
  PIPS = 'pips',
  CURRENCY = 'accCur',
}

/** How far a new trailing stop keeps from the price: a share of it, and at least so many pips. */
const DEFAULT_TRAIL = 0.01;
const LEAST_TRAIL_PIPS = 10;

export type DealLevel = LevelName | 'trailingStop';

/** As they were typed. The price of a trailing stop is its distance, and it has no pips. */
export type LevelFields = Readonly<Record<LastVisitedField, string | null>>;

/** The position and its market at one moment. */
export interface LevelTerms extends Stake {
  /** What each level has to lie beyond. */
  readonly bases: Readonly<Record<LevelName, number>>;
  readonly tickSize: number;
  readonly priceDigits: number;
  readonly accCurDigits: number;
}

/**
 * All fields of a level as they follow from the locked one, with a price on the tick; at the default distance when
 * the locked one holds nothing usable.
 */
export function lockedFields(
  level: DealLevel,
  lock: LastVisitedField,
  fields: LevelFields,
  terms: LevelTerms,
): LevelFields {
  const typed = parseLocaleNumber(fields[lock]) ?? 0;
  const { price, pips, amount } =
    level === 'trailingStop' ? trailingStopAt(lock, typed, terms) : levelAt(level, lock, typed, terms);
  return {
    price: formatToDigits(price, terms.priceDigits),
    pips: pips === null ? null : formatPips(pips),
    accCur: formatToDigits(amount, terms.accCurDigits),
  };
}

function levelAt(level: LevelName, lock: LastVisitedField, typed: number, terms: LevelTerms) {
  const scale = { ...terms, level, base: terms.bases[level] };
  const onTick = (price: number) => roundToTick(price, terms.tickSize);
  const place = {
    [LastVisitedField.VALUE]: () => levelAtPrice(onTick(typed) || null, scale),
    [LastVisitedField.PIPS]: () => levelAtPips(typed, scale),
    // an amount of 0 is a level too: the opening price
    [LastVisitedField.CURRENCY]: () => levelAtPrice(onTick(priceForAmount(typed, terms)), scale),
  }[lock]();
  const isAmountKept = lock === LastVisitedField.CURRENCY && !Number.isNaN(typed);
  return { ...place, amount: isAmountKept ? typed : amountAtPrice(place.price, terms) };
}

function trailingStopAt(lock: LastVisitedField, typed: number, terms: LevelTerms) {
  const { volume, rate, tickSize, bases } = terms;
  const worth = volume * rate;
  const onTick = (distance: number) => roundToTick(distance, tickSize);
  if (lock === LastVisitedField.CURRENCY && typed)
    return { price: onTick(typed / worth), pips: null, amount: typed };
  // a distance that the price covers in a moment would close the position at once
  const distance =
    onTick(typed) || onTick(Math.max(bases.takeProfit * DEFAULT_TRAIL, LEAST_TRAIL_PIPS * tickSize));
  return { price: distance, pips: null, amount: distance * worth };
}
