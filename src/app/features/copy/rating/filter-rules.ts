/*
 * Turns filter entries into chips, and typed bounds into a failure key or a new entry, while the
 * state stays with the dialog and the store. limitsOf serves both the limits that the dialog shows
 * and the check in boundFailure, so the two agree. Chips are ordered by the text of their
 * FilterValueType, so changing one of those values can move its chips.
 */
import { FIELD_INVALID, lastFailure } from '@core/forms/form-check';
import { escapeMarkup } from '@core/text/markup';
import { type RatingField, ValueUnit } from '@sdk/arrangement/copy-trade-sections';
import { ALL_RATING_PERIOD, FilterValueType, type RatingFilterEntry } from '@store/copy/model';
import { chipText } from '@store/copy/rating';

export const isAllPeriods = ({ type, value }: RatingFilterEntry) =>
  type === FilterValueType.DATE && value === ALL_RATING_PERIOD;

/** The period first, then bounds, then words. A chip shows markup, and an entry may hold what was typed. */
export const chipsOf = (entries: readonly RatingFilterEntry[]) =>
  entries
    .toSorted((a, b) => a.type.localeCompare(b.type))
    .map((entry) => ({ ...entry, text: escapeMarkup(entry.text), static: isAllPeriods(entry) }));

export function limitsOf({ unit, minValue, maxValue, precision }: RatingField) {
  // Only a missing limit is filled in: a BoundedPercent field with just a minValue of 10 gets 10
  // to 100, while another unit stays open at the missing end. An explicit 0 is kept.
  const isBounded = unit === ValueUnit.BoundedPercent;
  return {
    minValue: minValue ?? (isBounded ? 0 : -Infinity),
    maxValue: maxValue ?? (isBounded ? 100 : Infinity),
    precision: precision ?? 0,
  };
}

const OUT_OF_RANGE = 'tandix.validations.fieldNumeric';

/** The key of what is wrong with a bound, or null. */
export function boundFailure(field: RatingField, bound: number): string | null {
  if (Number.isNaN(bound)) return FIELD_INVALID;
  // Zero passes whatever the limits are: with a minValue of 5, 0 is accepted and 3 is not.
  if (bound === 0) return null;
  const { minValue, maxValue, precision } = limitsOf(field);
  // The first test stops a typed Infinity, which would fit an open range. The last one compares
  // with the rounded value: at precision 1, 2.5 stays the same and passes, while 2.55 changes and
  // fails.
  return lastFailure(bound, [
    [(value) => Math.abs(value) <= Number.MAX_SAFE_INTEGER, OUT_OF_RANGE],
    [(value) => value >= minValue && value <= maxValue, OUT_OF_RANGE],
    [
      (value) => Number(value.toFixed(precision)) === value,
      precision ? OUT_OF_RANGE : 'tandix.validations.fieldInteger',
    ],
  ]);
}

/**
 * The dialog passes "1.50" as value and 1.5 as shown, so the entry keeps the typed text while its
 * chip is made from the number.
 */
export const entryOf = (
  field: RatingField,
  value: string,
  shown: string | number = value,
): RatingFilterEntry => ({
  id: field.name ?? '',
  type: field.unit === ValueUnit.Label ? FilterValueType.TEXT : FilterValueType.NUMERIC,
  text: chipText(field, shown),
  value,
  enabled: !!field.filterEnabled,
  precision: field.precision ?? 0,
});
