import {
  amountAtPrice,
  levelAtPips,
  levelAtPrice,
  type LevelName,
  priceForAmount,
  type Stake,
} from '../../common/levels';
import { formatPips, formatToDigits, parseLocaleNumber } from '../../common/typed-numbers';

/** The field of a level that the client touched last, by its control's name. The other fields follow it. */
export enum LastVisitedField {
  VALUE = 'price',
  PIPS = 'pips',
  CURRENCY = 'accCur',
}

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

/** All fields of a level as they follow from the locked one; at the default distance when that holds nothing usable. */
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
  const place = {
    [LastVisitedField.VALUE]: () => levelAtPrice(typed || null, scale),
    [LastVisitedField.PIPS]: () => levelAtPips(typed, scale),
    // an amount of 0 is a level too: the opening price
    [LastVisitedField.CURRENCY]: () => levelAtPrice(priceForAmount(typed, terms), scale),
  }[lock]();
  const isAmountKept = lock === LastVisitedField.CURRENCY && !Number.isNaN(typed);
  return { ...place, amount: isAmountKept ? typed : amountAtPrice(place.price, terms) };
}

function trailingStopAt(lock: LastVisitedField, typed: number, { volume, rate, tickSize }: LevelTerms) {
  const worth = volume * rate;
  if (lock === LastVisitedField.CURRENCY && typed) return { price: typed / worth, pips: null, amount: typed };
  const distance = typed || tickSize;
  return { price: distance, pips: null, amount: distance * worth };
}
