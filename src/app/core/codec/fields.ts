import { BackingFields as fields, type Backing, type None } from './backing';
import * as Decimals from './decimals';
import { createIfNotNull, type InstanceId } from './instance-ids';
import type { RecordOf, TaggedRecord } from './record';

/** How one field of a record is read and written. `memo`: parsed once, then kept until it is set. */
export interface Field<Value = unknown> {
  readonly number: number;
  readonly memo: boolean;
  /** A read gives back the very value that was set, and not what writing has made of it. */
  readonly asSet?: boolean;
  read(backing: Backing, n: number): Value;
  write(backing: Backing, n: number, value: Value | None): void;
}

function kind<Value>(
  read: (backing: Backing, n: number) => Value,
  write: (backing: Backing, n: number, value: NoInfer<Value> | None) => void,
  memo = true,
) {
  return (number: number): Field<Value> => ({ number, memo, read, write });
}

const anyUint = kind(fields.getUInt, fields.appendUInt);
const anyText = kind(fields.getString, fields.appendString);
const anyCode = kind(fields.getUInt, fields.appendUInt, false);

/** A whole number from 0 up; where its values have names: uint<UpdateType>(63). */
export const uint = <Value extends number = number>(number: number) => anyUint(number) as Field<Value | null>;
export const int = kind(fields.getInt, fields.appendInt);
export const double = kind(fields.getDouble, fields.appendDouble);
export const bool = kind(fields.getBoolean, fields.appendBoolean, false);
/** A text; name its values where the server knows only some: text<Direction>(6). */
export const text = <Value extends string = string>(number: number) => anyText(number) as Field<Value | null>;
export const bytes = kind(fields.getBytes, fields.appendBytes, false);
/** A number with named values, read afresh each time. */
export const code = <Value extends number = number>(number: number) => anyCode(number) as Field<Value | null>;
/** An unsigned number of up to 64 bits, as text. */
export const uint64 = kind(fields.getBigUIntAsString, fields.appendUInt);
export const decimal = kind<Decimals.Decimal | null>(
  (b, n) => Decimals.create(fields.getString(b, n)),
  fields.appendDecimal,
);
/** The same field for figures that the app works out: a Decimal keeps what lies beyond its digits. */
export const unrounded = (field: Field<Decimals.Decimal | null>) => ({ ...field, asSet: true });
export const id = kind<InstanceId | null>((b, n) => createIfNotNull(fields.getBytes(b, n)), fields.appendId);
export const ints = kind(fields.getIntArray, fields.appendExistIntArray);
/** Numbers that fit one of ours; longer ones, such as ids of 64 bits, are `uint64s`. */
export const uints = kind<readonly number[] | null>(
  (b, n) => fields.getUIntArray(b, n)?.map(Number) ?? null,
  fields.appendExistUintArray,
);
export const uint64s = kind(fields.getBigIntArrayOfStrings, fields.appendExistUintArray);
export const texts = kind(fields.getStringArray, fields.appendExistStringArray);
export const ids = kind(fields.getIdArray, fields.appendIdArray);

/** A nested record. One that is absent still reads as a record, whose every field is null. */
export const child = <R extends TaggedRecord>(number: number, type: () => RecordOf<R>): Field<R> => ({
  number,
  memo: true,
  read: (b, n) => new (type())(fields.getChild(b, n)),
  write: (b, n, value) => fields.appendExistChild(b, n, value?.backingObject),
});

export const list = <R extends TaggedRecord>(
  number: number,
  type: () => RecordOf<R>,
): Field<readonly R[] | null> => ({
  number,
  memo: true,
  read: (b, n) => fields.getArray(b, n)?.map((element) => new (type())(element)) ?? null,
  write: fields.appendExistArray,
});
