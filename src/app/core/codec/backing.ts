/*
 * Translates between typed values and the plain object that travels, one field at a time. Readers
 * look up a key such as u1 and parse what it holds; writers turn a value into text, bytes or
 * nested objects. Writers that take the value of a numbered field end in `put`, which deletes the
 * key when it is handed nothing. Both groups are merged into BackingFields, which keeps no state
 * of its own: all data stay in the object passed in.
 */
import { InstanceId, createIfNotNull } from './instance-ids';
import { type Decimal, plainText } from './decimals';

/**
 * What a record holds and what travels: a letter for the kind of the value, then the field's number.
 * Numbers are kept as decimal text, so that 64 bits stay exact.
 */
export interface Backing {
  [unsigned: `u${number}`]: string;
  [signed: `i${number}`]: string;
  [double: `d${number}`]: string;
  [bytes: `s${number}`]: readonly number[];
  [child: `o${number}`]: Backing;
  [list: `a${number}`]: Backing[];
  [signedList: `n${number}`]: number[];
  [unsignedList: `m${number}`]: (number | string)[];
  /** Message id, request id and result code of a reply; the decoder adds them. */
  mId?: string;
  rId?: string;
  res?: string;
}

export type None = null | undefined;

/** The bytes of a text's UTF-16 code units, low byte first. */
export function encodeUtf16(text: string | None): number[] {
  const bytes: number[] = [];
  for (let i = 0; i < (text?.length ?? 0); i++) {
    const unit = text!.charCodeAt(i);
    // A code unit has 16 bits, so both halves lie within 0 to 255: the euro sign, 0x20ac, gives
    // 172 and 32.
    bytes.push(unit & 0xff, unit >> 8);
  }
  return bytes;
}

export function decodeUtf16(bytes: readonly number[] | None): string {
  let text = '';
  if (!bytes) return text;
  // Takes the bytes in pairs and drops a lone last one. The masks are needed because bytes may be
  // signed: -23 and 0 become 0xe9, which is "é".
  for (let i = 0; i + 1 < bytes.length; i += 2) {
    text += String.fromCharCode((bytes[i]! & 0xff) | ((bytes[i + 1]! & 0xff) << 8));
  }
  return text;
}

const parsed = (text: string | undefined): number | null => {
  // Number('') is 0, so an empty text is sorted out first; otherwise it would read as a zero that
  // nobody sent.
  const value = text === undefined || text === '' ? NaN : Number(text);
  return Number.isNaN(value) ? null : value;
};
const whole = (text: string | undefined): number | null => {
  const value = parsed(text);
  // Cuts towards zero: "-1.9" gives -1.
  return value === null ? null : Math.trunc(value);
};

/** Every reader answers null when the key is absent or its value can't be parsed, and never throws. */
const readers = {
  getUInt: (b: Backing, n: number) => whole(b[`u${n}`]),
  getInt: (b: Backing, n: number) => whole(b[`i${n}`]),
  // Hands over the text itself, as a number would lose exactness above 2 ** 53.
  getBigUIntAsString: (b: Backing, n: number) => b[`u${n}`] ?? null,
  getBoolean: (b: Backing, n: number) => {
    const value = whole(b[`u${n}`]);
    return value === null ? null : value !== 0;
  },
  getDouble: (b: Backing, n: number) => parsed(b[`d${n}`]),
  // An empty text and an absent one both read as null.
  getString: (b: Backing, n: number) => decodeUtf16(b[`s${n}`]) || null,
  getBytes: (b: Backing, n: number) => b[`s${n}`] ?? null,
  getChild: (b: Backing, n: number) => b[`o${n}`] ?? null,
  getArray: (b: Backing, n: number) => b[`a${n}`] ?? null,
  getIntArray: (b: Backing, n: number) => b[`n${n}`] ?? null,
  getUIntArray: (b: Backing, n: number) => b[`m${n}`] ?? null,
  // Here an absent list reads as an empty one, while getUIntArray gives null for the same key.
  getBigIntArrayOfStrings: (b: Backing, n: number) => b[`m${n}`] ?? [],
  // Each text sits in an object of its own under field 1, the shape that appendExistStringArray
  // writes.
  getStringArray: (b: Backing, n: number) =>
    b[`a${n}`]?.map((element) => readers.getString(element, 1)) ?? null,
  // An element without bytes gives null in its place, so positions are kept. Bytes of any length
  // but twelve make createIfNotNull throw.
  getIdArray: (b: Backing, n: number) => b[`a${n}`]?.map((element) => createIfNotNull(element['s1'])) ?? null,
  getCommandId: (b: Backing) => whole(b.mId),
  getRequestId: (b: Backing) => whole(b.rId),
  getResultCode: (b: Backing) => whole(b.res),
  getUIntOrZero: (b: Backing, n: number) => readers.getUInt(b, n) ?? 0,
  getIntOrZero: (b: Backing, n: number) => readers.getInt(b, n) ?? 0,
  getStringOrEmpty: (b: Backing, n: number) => readers.getString(b, n) ?? '',
  getDoubleOrNan: (b: Backing, n: number) => readers.getDouble(b, n) || NaN,
};

/** Stores the value; no value takes the key away. Field number 0 is never stored. */
function put<K extends keyof Backing>(b: Backing, letter: string, n: number, value: Backing[K] | None): void {
  if (n === 0) return;
  // Callers name a sample key such as `u1` to fix the type of the value, and the cast lets the
  // real key pass for it.
  const key = `${letter}${n}` as K;
  // Only null and undefined delete the key; an empty list or the text "0" is stored.
  if (value === null || value === undefined) delete b[key];
  else b[key] = value;
}

const decimalText = (value: number | string | None) =>
  value === null || value === undefined ? null : String(value);

const writers = {
  appendUInt: (b: Backing, n: number, value: number | string | None) =>
    put<`u1`>(b, 'u', n, decimalText(value)),
  appendInt: (b: Backing, n: number, value: number | string | None) =>
    put<`i1`>(b, 'i', n, decimalText(value)),
  appendDouble: (b: Backing, n: number, value: number | None) => put<`d1`>(b, 'd', n, decimalText(value)),
  appendBoolean: (b: Backing, n: number, value: boolean | None) => writers.appendUInt(b, n, value ? 1 : 0),
  // No text becomes an empty byte list and not a missing key; getString reads either as null.
  appendString: (b: Backing, n: number, value: string | None) => put<`s1`>(b, 's', n, encodeUtf16(value)),
  appendASCIIString: (b: Backing, n: number, value: readonly number[] | None) => put<`s1`>(b, 's', n, value),
  appendBytes: (b: Backing, n: number, value: readonly number[] | None) => put<`s1`>(b, 's', n, value),
  appendId: (b: Backing, n: number, value: InstanceId | None) => put<`s1`>(b, 's', n, value?.bytes),
  // A decimal travels as text under "s" and not under "d", so its digits survive: 1.5 with two
  // digits is written as "1.50".
  appendDecimal: (b: Backing, n: number, value: Decimal | None) =>
    writers.appendString(b, n, value && plainText(value)),
  appendExistChild: (b: Backing, n: number, value: Backing | None) => put<`o1`>(b, 'o', n, value),
  // The records' own backing objects go into the list, not copies, so a later change to a record
  // shows here too. A record without one becomes an empty object, which keeps the positions.
  appendExistArray: (b: Backing, n: number, records: readonly { backingObject: Backing | null }[] | None) =>
    put<`a1`>(
      b,
      'a',
      n,
      records?.map((record) => record.backingObject ?? {}),
    ),
  appendExistStringArray: (b: Backing, n: number, texts: readonly (string | null)[] | None) =>
    put<`a1`>(
      b,
      'a',
      n,
      texts?.map((text) => ({ s1: encodeUtf16(text) })),
    ),
  appendIdArray: (b: Backing, n: number, ids: readonly (InstanceId | null)[] | None) =>
    put<`a1`>(
      b,
      'a',
      n,
      ids?.map((id) => (id?.bytes ? { s1: id.bytes } : {})),
    ),
  // Copies the list, so that the caller may go on changing its own.
  appendExistIntArray: (b: Backing, n: number, values: readonly number[] | None) =>
    put<`n1`>(b, 'n', n, values && [...values]),
  appendExistUintArray: (b: Backing, n: number, values: readonly (number | string)[] | None) =>
    put<`m1`>(b, 'm', n, values && [...values]),
  // This and the next three put an empty container in place of what the field held and return it
  // for the caller to fill.
  appendChild: (b: Backing, n: number): Backing => (b[`o${n}`] = {}),
  appendArray: (b: Backing, n: number): Backing[] => (b[`a${n}`] = []),
  appendIntArray: (b: Backing, n: number): number[] => (b[`n${n}`] = []),
  appendUIntArray: (b: Backing, n: number): (number | string)[] => (b[`m${n}`] = []),
  appendCommandId: (b: Backing, id: number) => void (b.mId = String(id)),
  appendRequestId: (b: Backing, id: number) => void (b.rId = String(id)),
  appendResult: (b: Backing, code: number) => void (b.res = String(code)),
};

export const BackingFields = Object.freeze({ ...readers, ...writers });
