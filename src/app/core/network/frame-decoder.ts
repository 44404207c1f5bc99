import type { Backing } from '../codec/backing';
import { type DecodedMessage, MessageType } from './decoded-message';

/** The values around a message's payload, by field number. */
enum EnvelopeKey {
  DATA = 1,
  MESSAGE_ID = 2,
  REQUEST_ID = 3,
  ERROR_CODE = 4,
  STATUS = 5,
  /** Like every other number: only its tag is read. */
  QUOTES = 6,
}

enum FieldType {
  FT_INT = 0,
  FT_UINT = 1,
  FT_DOUBLE = 2,
  FT_BYTES = 3,
  FT_OBJECT = 4,
  FT_ARRAY = 5,
  FT_INT_ARRAY = 6,
  FT_UINT_ARRAY = 7,
}

/**
 * Hands out the messages of a binary frame in their order. A frame that ends too early, or names a length beyond
 * its end, gives the messages that were whole.
 */
export function decodeFrame(frame: Uint8Array, post: (message: DecodedMessage) => void): void {
  const reader = new FrameReader(frame);
  for (let message = reader.message(); message; message = reader.message()) post(message);
}

/**
 * Where a list of numbers is gathered before its length is known: a list that grows step by step takes twice the
 * time, and one made with its length counts as sparse, which makes posting it to the page several times slower.
 */
const collected: (number | string)[] = [];

/** Thrown where a value would go on beyond the end of the frame. */
const CUT_OFF = new RangeError('The frame ends within a message');

class FrameReader {
  private readonly view: DataView;
  private readonly end: number;
  private offset = 0;

  constructor(private readonly bytes: Uint8Array) {
    this.view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
    this.end = bytes.length;
  }

  /** The next message, or nothing at the end or when the rest isn't whole. */
  message(): DecodedMessage | null {
    if (this.offset >= this.end) return null;
    try {
      return this.wholeMessage();
    } catch (error) {
      // also what a payload nested without end runs into
      if (!(error instanceof RangeError)) throw error;
      this.offset = this.end;
      return null;
    }
  }

  private wholeMessage(): DecodedMessage {
    const message: DecodedMessage = {
      status: -1,
      errorCode: -1,
      requestId: -1,
      commandId: -1,
      responsePayload: {},
    };
    const length = Math.max(Number(this.varint()), 2);
    const until = this.within(length);
    while (this.offset < until) {
      switch (this.tag() >> 3) {
        case EnvelopeKey.DATA:
          this.object(message.responsePayload);
          break;
        case EnvelopeKey.MESSAGE_ID:
          message.commandId = Number(this.varint());
          break;
        case EnvelopeKey.REQUEST_ID:
          message.requestId = Number(this.varint());
          break;
        case EnvelopeKey.ERROR_CODE:
          message.errorCode = Number(this.varint());
          break;
        case EnvelopeKey.STATUS:
          message.status = Number(this.varint());
          break;
      }
    }
    classify(message);
    return message;
  }

  private object(target: Backing): Backing {
    const until = this.within(this.uint32());
    while (this.offset < until) {
      const tag = this.tag();
      const value = this.value(tag & 7);
      // field 0 is read past
      if (tag > 7) (target as Record<string, unknown>)[keyOf(tag)] = value;
    }
    return target;
  }

  private value(type: FieldType): Backing[keyof Backing] {
    switch (type) {
      case FieldType.FT_INT:
        return String(signed(this.varint()));
      case FieldType.FT_UINT:
        return String(this.varint());
      case FieldType.FT_DOUBLE:
        return String(this.double());
      case FieldType.FT_BYTES:
        return this.byteList();
      case FieldType.FT_OBJECT:
        return this.object({});
      case FieldType.FT_ARRAY:
        return this.objects();
      case FieldType.FT_INT_ARRAY:
        return this.integers(true) as number[];
      case FieldType.FT_UINT_ARRAY:
        return this.integers(false);
    }
  }

  private objects(): Backing[] {
    const until = this.within(this.uint32());
    const list: Backing[] = [];
    while (this.offset < until) list.push(this.object({}));
    return list;
  }

  private integers(areSigned: boolean): (number | string)[] {
    const until = this.within(this.uint32());
    let count = 0;
    while (this.offset < until) {
      const value = areSigned ? signed(this.varint()) : this.varint();
      if (typeof value === 'number') collected[count++] = value;
      else collected[count++] = areSigned ? Number(value) : String(value);
    }
    return collected.slice(0, count);
  }

  private byteList(): number[] {
    const count = Number(this.varint());
    const start = this.offset;
    this.offset = this.within(count);
    for (let i = 0; i < count; i++) collected[i] = (this.bytes[start + i]! << 24) >> 24;
    return collected.slice(0, count) as number[];
  }

  /** Field number times 8, plus the type. */
  private tag(): number {
    const first = this.byte();
    return first < 0x80 ? first : (first & 0x7f) | ((this.byte() & 0x7f) << 7);
  }

  /** Exact as a number up to seven bytes. */
  private varint(): number | bigint {
    const { bytes, offset } = this;
    const last = Math.min(offset + 7, this.end);
    let value = 0;
    let scale = 1;
    for (let i = offset; i < last; i++) {
      const byte = bytes[i]!;
      if (byte < 0x80) {
        this.offset = i + 1;
        return value + byte * scale;
      }
      value += (byte & 0x7f) * scale;
      scale *= 0x80;
    }
    this.offset = last;
    while (this.byte() >= 0x80);
    return this.bigUint(offset, this.offset);
  }

  /** In halves, so that a long one doesn't cost the square of its length. */
  private bigUint(start: number, end: number): bigint {
    if (end - start > 7) {
      const middle = start + Math.max(7, (end - start) >> 1);
      return (this.bigUint(middle, end) << BigInt(7 * (middle - start))) | this.bigUint(start, middle);
    }
    let value = 0;
    for (let i = end - 1; i >= start; i--) value = value * 0x80 + (this.bytes[i]! & 0x7f);
    return BigInt(value);
  }

  private double(): number {
    const start = this.offset;
    this.offset = this.within(8);
    return this.view.getFloat64(start, true);
  }

  private uint32(): number {
    const start = this.offset;
    this.offset = this.within(4);
    return this.view.getUint32(start, true);
  }

  private byte(): number {
    if (this.offset >= this.end) throw CUT_OFF;
    return this.bytes[this.offset++]!;
  }

  /** Where the next `length` bytes end. */
  private within(length: number): number {
    if (length > this.end - this.offset) throw CUT_OFF;
    return this.offset + length;
  }
}

/** 0, 1, 2, 3 stand for 0, -1, 1, -2. */
function signed(value: number | bigint): number | bigint {
  if (typeof value === 'bigint') return value & 1n ? -(value + 1n) / 2n : value / 2n;
  return value % 2 ? -(value + 1) / 2 : value / 2;
}

const letters = 'iudsoanm';
const keys: string[] = [];

/** "u4": built once for each tag. */
function keyOf(tag: number): string {
  return (keys[tag] ??= `${letters[tag & 7]}${tag >> 3}`);
}

/** Which values a message carries decides what it is. */
function classify(message: DecodedMessage): void {
  const { status, errorCode, requestId, commandId, responsePayload } = message;
  if (status !== -1) {
    message.messageType = MessageType.Status;
  } else if (errorCode === -1) {
    if (commandId === -1 || requestId !== -1) return;
    message.messageType = MessageType.Notification;
    responsePayload.mId = String(commandId);
  } else if (requestId === -1) {
    message.messageType = MessageType.OnLogin;
  } else if (commandId === -1) {
    message.messageType = MessageType.Subscription;
  } else {
    message.messageType = MessageType.Response;
    responsePayload.rId = String(requestId);
    responsePayload.mId = String(commandId);
    responsePayload.res = String(errorCode);
  }
}
