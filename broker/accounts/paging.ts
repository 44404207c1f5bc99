/*
 * Sorts a list by one field of its records and cuts out the requested page, leaving the given list
 * untouched.
 */
import { Decimal } from '@core/codec/decimals';
import type { Fields, RecordClass, TaggedRecord } from '@core/codec/record';

interface Page {
  readonly sortBy?: number | null;
  readonly skip?: number | null;
  readonly take?: number | null;
}

/** The part of a list that a request asks for. `sortBy` is a field's number, negative for descending order. */
export function paged<F extends Fields, R extends TaggedRecord>(
  type: RecordClass<F>,
  records: readonly R[],
  { sortBy, skip, take }: Page,
): R[] {
  // Without `sortBy` the number sought is 0; if no field has it, the records keep their order.
  const field = Object.values(type.fields).find(({ number }) => number === Math.abs(sortBy ?? 0));
  const key = (record: R) => sortKey(field!.read(record.backingObject ?? {}, field!.number));
  const sign = (sortBy ?? 0) < 0 ? -1 : 1;
  // Keys are read once per record, and records with equal keys keep their order.
  const sorted = field
    ? records
        .map((record) => ({ record, key: key(record) }))
        .sort((a, b) => sign * (a.key < b.key ? -1 : a.key > b.key ? 1 : 0))
        .map(({ record }) => record)
    : [...records];
  // Skip 20 and take 10 give records 20 to 29; a take of 0 gives none, a missing one the rest.
  return sorted.slice(skip ?? 0, take === null || take === undefined ? undefined : (skip ?? 0) + take);
}

/**
 * Values that cannot be ordered count as 0.
 */
function sortKey(value: unknown): number | string {
  if (value instanceof Decimal) return value.value;
  return typeof value === 'number' || typeof value === 'string' ? value : 0;
}
