/*
 * Encodes messages into the bytes of one binary frame. Each message is first built in a buffer of
 * its own, since its length has to stand before it, and is then copied into the frame. A backing
 * object is written by its keys: the letter chooses the type and the digits give the field number,
 * so { u1: '300' } becomes 09 ac 02. Nested objects and lists of records come back to the same
 * writer.
 */
import type { Backing } from '@core/codec/backing';

/** One message of a binary frame: which values it carries decides whether it is a status, reply or notification. */
export interface Message {
  messageId?: number;
  requestId?: number;
  errorCode?: number;
  status?: number;
  data?: Backing;
}

const DATA = 1;
const MESSAGE_ID = 2;
const REQUEST_ID = 3;
const ERROR_CODE = 4;
const STATUS = 5;

const types = { i: 0, u: 1, d: 2, s: 3, o: 4, a: 5, n: 6, m: 7 } as const;
const isType = (letter: string): letter is keyof typeof types => letter in types;

/** The bytes of one or more messages, as the app's frame decoder reads them. */
export function encodeFrame(...messages: readonly Message[]): Uint8Array<ArrayBuffer> {
  const frame = new Bytes();
  for (const message of messages) {
    const fields = new Bytes();
    const numbers = [
      [MESSAGE_ID, message.messageId],
      [REQUEST_ID, message.requestId],
      [ERROR_CODE, message.errorCode],
      [STATUS, message.status],
    ] as const;
    for (const [number, value] of numbers) {
      // An errorCode of 0 is a value and has to be written; only undefined leaves a field out.
      if (value === undefined) continue;
      fields.tag(types.u, number);
      fields.varint(value);
    }
    if (message.data) {
      fields.tag(types.o, DATA);
      writeObject(fields, message.data);
    }
    frame.varint(fields.length);
    frame.append(fields.taken());
  }
  return frame.taken();
}

function writeObject(bytes: Bytes, backing: Backing): void {
  bytes.measured(() => {
    for (const key in backing) {
      const letter = key[0]!;
      const number = Number(key.slice(1));
      // "mId", "rId" and "res" belong to the message around the object
      if (!isType(letter) || Number.isNaN(number)) continue;
      bytes.tag(types[letter], number);
      writeValue[letter](bytes, backing[key as 'u1'] as never);
    }
  });
}

/**
 * Lists are measured in bytes, not in elements: [-2, 2] under `n` gives 02000000 03 04. `s` has a
 * varint for its length instead.
 */
const writeValue = {
  i: (bytes: Bytes, value: string) => bytes.zigzag(value),
  u: (bytes: Bytes, value: string) => bytes.varint(value),
  d: (bytes: Bytes, value: string) => bytes.double(Number(value)),
  s: (bytes: Bytes, value: readonly number[]) => {
    bytes.varint(value.length);
    bytes.append(value);
  },
  o: writeObject,
  a: (bytes: Bytes, elements: readonly Backing[]) =>
    bytes.measured(() => elements.forEach((element) => writeObject(bytes, element))),
  n: (bytes: Bytes, values: readonly number[]) =>
    bytes.measured(() => values.forEach((value) => bytes.zigzag(value))),
  m: (bytes: Bytes, values: readonly (number | string)[]) =>
    bytes.measured(() => values.forEach((value) => bytes.varint(value))),
};

class Bytes {
  length = 0;
  private buffer = new Uint8Array(256);
  private view = new DataView(this.buffer.buffer);

  taken(): Uint8Array<ArrayBuffer> {
    return this.buffer.subarray(0, this.length);
  }

  tag(type: number, number: number): void {
    // The type takes bits 0 to 2, the low four bits of the number 3 to 6, and bit 7 announces a
    // second byte: field 17 of type 4 gives 8c 01.
    const low = type | ((number & 0xf) << 3);
    if (number < 16) this.byte(low);
    else {
      this.byte(low | 0x80);
      this.byte(number >> 4);
    }
  }

  varint(value: number | string): void {
    let rest = Math.trunc(Number(value));
    // Beyond 2 ** 53 - 1 a double can't hold every integer, so the original value is read anew as
    // a BigInt. A negative one becomes its 64-bit two's complement, which takes ten bytes.
    if (rest < 0 || rest > Number.MAX_SAFE_INTEGER) {
      this.bigVarint(BigInt.asUintN(64, BigInt(value)));
      return;
    }
    // Divides instead of shifting, because a shift would cut 1767225600000 to 32 bits.
    for (; rest > 0x7f; rest = Math.floor(rest / 128)) this.byte((rest % 128) | 0x80);
    this.byte(rest);
  }

  zigzag(value: number | string): void {
    const signed = Math.trunc(Number(value));
    this.varint(signed < 0 ? -2 * signed - 1 : 2 * signed);
  }

  double(value: number): void {
    this.reserve(8);
    this.view.setFloat64(this.length, value, true);
    this.length += 8;
  }

  append(values: ArrayLike<number>): void {
    this.reserve(values.length);
    this.buffer.set(values, this.length);
    this.length += values.length;
  }

  /** Writes what `write` adds behind its length in four bytes. */
  measured(write: () => void): void {
    this.reserve(4);
    const start = (this.length += 4);
    // The buffer may be replaced while `write` runs, so the length is set afterwards, through the
    // current view.
    write();
    this.view.setUint32(start - 4, this.length - start, true);
  }

  private bigVarint(value: bigint): void {
    let rest = value;
    for (; rest > 0x7fn; rest >>= 7n) this.byte(Number(rest & 0x7fn) | 0x80);
    this.byte(Number(rest));
  }

  private byte(value: number): void {
    this.reserve(1);
    this.buffer[this.length++] = value;
  }

  private reserve(count: number): void {
    if (this.length + count <= this.buffer.length) return;
    const larger = new Uint8Array(Math.max(this.buffer.length * 2, this.length + count));
    larger.set(this.buffer);
    this.buffer = larger;
    // The old view would go on writing into the abandoned buffer.
    this.view = new DataView(larger.buffer);
  }
}
