/**
 * Holds an id as bytes and converts it to and from hexadecimal text. The constructor accepts
 * anything, even null, whereas fromBytes and fromHexString check their input and throw, so an id
 * made by them is complete. Methods of an incomplete id answer null or false, except toHexString,
 * which throws.
 */
const LENGTH = 12;

/** The server's object id: twelve bytes, written as 24 hexadecimal characters. */
export class InstanceId {
  private hex: string | undefined;

  constructor(readonly bytes: readonly number[] | null) {}

  toHexString(): string {
    const hex = this.toHexStringOrNull();
    if (hex === null) {
      throw new Error(
        'Can not get HEX string. InstanceId has not been initialized properly(e.x. it was create from empty string or null)',
      );
    }
    return hex;
  }

  toHexStringOrNull(): string | null {
    if (!checkBytes(this.bytes)) return null;
    // Worked out once and kept, which relies on the bytes not changing. The mask turns a signed
    // byte back: -1 becomes "ff".
    return (this.hex ??= this.bytes.map((byte) => (byte & 0xff).toString(16).padStart(2, '0')).join(''));
  }

  isZero(): boolean {
    return checkBytes(this.bytes) && this.bytes.every((byte) => byte === 0);
  }

  isEquals(other: InstanceId): boolean {
    // Two incomplete ids count as equal, since both give null.
    return this.toHexStringOrNull() === other.toHexStringOrNull();
  }
}

export function checkBytes(bytes: readonly number[] | null | undefined): bytes is readonly number[] {
  return bytes?.length === LENGTH;
}

export const isEmpty = (bytes: readonly number[] | null | undefined) => !checkBytes(bytes);

export function fromBytes(bytes: readonly number[] | null | undefined): InstanceId {
  if (!bytes) throw new Error('Id in null');
  if (!checkBytes(bytes)) throw new Error('Wrong bytes length');
  return new InstanceId(bytes);
}

/**
 * Only a missing array gives null; an empty one has the wrong length and throws.
 */
export const createIfNotNull = (bytes: readonly number[] | null | undefined) =>
  bytes ? fromBytes(bytes) : null;

export function fromHexString(hex: string | null | undefined): InstanceId {
  if (!hex) throw new Error('Hex string is null');
  if (hex.length !== LENGTH * 2) throw new Error('Hex string length is less then 24');
  if (!checkHexId(hex)) throw new Error('Wrong hex string');
  const bytes = Array.from({ length: LENGTH }, (_, i) => {
    const byte = parseInt(hex.slice(i * 2, i * 2 + 2), 16);
    // Bytes are kept signed, from -128 to 127: "ff" is 255 and becomes -1.
    return byte > 127 ? byte - 256 : byte;
  });
  return new InstanceId(bytes);
}

export const checkHexId = (hex: string) => /^[0-9a-f]{24}$/i.test(hex);
export const hs2b = (hex: string) => fromHexString(hex).bytes;
export const b2hs = (bytes: readonly number[] | null | undefined) =>
  checkBytes(bytes) ? new InstanceId(bytes).toHexString() : null;

export const ZERO = new InstanceId(new Array<number>(LENGTH).fill(0));
