/*
 * Frames written as hex text are run through decodeFrame and the posted messages compared with
 * what their bytes must mean. One group of cases gives whole frames and checks the kind that each
 * message gets; another wraps bare fields in a payload and checks the record they turn into. The
 * last groups cut, nest and damage frames, where the decoder has to stop early instead of
 * throwing.
 */
import type { Backing } from '../codec/backing';
import { type DecodedMessage, MessageType } from './decoded-message';
import { decodeFrame } from './frame-decoder';

/**
 * Spaces are there for the reader alone. An empty text matches nothing, hence the fallback to an
 * empty list.
 */
const bytes = (hex: string) =>
  Uint8Array.from(hex.replaceAll(' ', '').match(/../g) ?? [], (pair) => parseInt(pair, 16));

/**
 * The list is complete on return, because decodeFrame posts each message before it returns.
 */
function decode(frame: Uint8Array): DecodedMessage[] {
  const messages: DecodedMessage[] = [];
  decodeFrame(frame, (message) => messages.push(message));
  return messages;
}

/** The payload of a message that carries nothing but these fields. */
function payload(fields: string): Backing | undefined {
  // Two lengths are wrapped around the fields: four bytes, low one first, after the payload's tag
  // 0C, and one byte for the message, which is 5 larger for that tag and those four bytes. Fields
  // 09 05 become 07 0C 02 00 00 00 09 05. The message's length must stay below 0x80 to fit its
  // single byte, so 122 bytes of fields are the limit.
  const length = bytes(fields).length;
  const object = `0C ${hex(length)} 00 00 00 ${fields}`;
  return decode(bytes(`${hex(length + 5)} ${object}`))[0]?.responsePayload;
}
/**
 * Padded, since bytes() takes digits in pairs: 7 must give 07.
 */
const hex = (byte: number) => byte.toString(16).padStart(2, '0');

describe('decodeFrame', () => {
  it('reads a reply and a status from one frame, in order', () => {
    // 0E announces 14 bytes. Tags 11, 19 and 21 carry 96, 7 and 0, and 0C opens a payload of three
    // bytes, in which AC 02 is 44 + 2 * 128 = 300.
    const reply = '0E 11 60 19 07 21 00 0C 03 00 00 00 09 AC 02';
    expect(decode(bytes(`${reply} 02 29 06`))).toEqual([
      {
        status: -1,
        errorCode: 0,
        requestId: 7,
        commandId: 96,
        responsePayload: { u1: '300', rId: '7', mId: '96', res: '0' },
        messageType: MessageType.Response,
      },
      {
        status: 6,
        errorCode: -1,
        requestId: -1,
        commandId: -1,
        responsePayload: {},
        messageType: MessageType.Status,
      },
    ]);
  });

  // The kind follows from which values are present: tag 11 is the message id, 19 the request id,
  // 21 the error code and 29 the status, which outranks the others.
  it.each<[string, string, MessageType | undefined, Backing]>([
    ['a notification', '02 11 0D', MessageType.Notification, { mId: '13' }],
    ['a subscription reply', '04 19 07 21 00', MessageType.Subscription, {}],
    ['a status beside everything else', '08 11 60 19 07 21 00 29 01', MessageType.Status, {}],
    ['a result code alone', '02 21 05', MessageType.OnLogin, {}],
    ['a request id alone', '02 19 07', undefined, {}],
    ['a length of 0, which counts as 2', '00 29 01', MessageType.Status, {}],
    ['an unknown number, of which only the tag is read', '03 31 29 01', MessageType.Status, {}],
    [
      'two payloads as one',
      '10 0C 02 00 00 00 09 01 0C 02 00 00 00 11 02 11 0D',
      2,
      { u1: '1', u2: '2', mId: '13' },
    ],
  ])('knows %s', (_, frame, kind, data) => {
    // The whole list is compared, so a frame that gave a second message would fail too.
    expect(decode(bytes(frame)).map((m) => [m.messageType, m.responsePayload])).toEqual([[kind, data]]);
  });

  // A tag is the field number times 8 plus the type, and the type picks the letter of the key: 81
  // 7F is 1 + 127 * 128 = 16257, so type 1 of field 2032, or u2032.
  it.each<[string, string, Backing]>([
    ['signed numbers', '08 00 10 01 18 02 20 03', { i1: '0', i2: '-1', i3: '1', i4: '-2' }],
    ['a number of seven bytes', '09 FF FF FF FF FF FF 7F', { u1: '562949953421311' }],
    ['a number of 63 bits', '09 FF FF FF FF FF FF FF FF 7F', { u1: '9223372036854775807' }],
    ['a signed number of 64 bits', '08 FF FF FF FF FF FF FF FF FF 01', { i1: '-9223372036854775808' }],
    ['more than 64 bits', `09 ${'80 '.repeat(20)} 01`, { u1: String(2n ** 140n) }],
    ['doubles', '0A 00 00 00 00 00 00 F8 3F 12 00 00 00 00 00 00 00 80', { d1: '1.5', d2: '0' }],
    ['bytes with a sign', '0B 03 41 00 FF', { s1: [65, 0, -1] }],
    ['a nested record', '0C 02 00 00 00 09 05', { o1: { u1: '5' } }],
    ['a list of records', '0D 0A 00 00 00 02 00 00 00 09 05 00 00 00 00', { a1: [{ u1: '5' }, {}] }],
    ['signed lists', '0E 03 00 00 00 03 AC 02', { n1: [-2, 150] }],
    [
      'unsigned lists, long numbers as text',
      '0F 0B 00 00 00 AC 02 FF FF FF FF FF FF FF FF 7F',
      { m1: [300, '9223372036854775807'] },
    ],
    ['a tag of two bytes', '81 7F 05', { u2032: '5' }],
    ['field 0 past, and the later of two values', '01 07 0B 01 41 03 01 42 0B 01 43', { s1: [67] }],
  ])('reads %s', (_, fields, expected) => {
    expect(payload(fields)).toEqual(expected);
  });

  // Each frame starts with 02 29 01, a whole message of status 1, and breaks off in the second
  // one. That the first still comes out shows that messages are posted as they are read.
  it.each([
    ['a field cut off', '02 29 01 02 29'],
    ['a message that is longer than the frame', '02 29 01 7F 29 02'],
    ['a payload that is longer than the frame', '02 29 01 08 0C FF FF FF 7F 09 01 00'],
    ['a list of bytes that is longer than the frame', '02 29 01 0A 0C 05 00 00 00 0B FF FF FF 7F'],
    ['a number without end', '02 29 01 05 11 FF FF FF FF'],
  ])('gives the messages before %s', (_, frame) => {
    expect(decode(bytes(frame)).map((m) => m.status)).toEqual([1]);
  });

  it('survives a payload nested deeper than any record', () => {
    const depth = 100_000;
    const frame = new Uint8Array(depth * 5 + 4);
    const view = new DataView(frame.buffer);
    // These three bytes are the message's length, 127 + 127 * 128 + 29 * 16384 = 491519. It is
    // less than what follows, so the message is accepted and its payload entered.
    frame.set([0xff, 0xff, 0x1d]);
    for (let i = 0, offset = 3; i < depth; i++, offset += 5) {
      frame[offset] = 0x0c;
      // Each record claims everything up to the frame's end, so no length check stops the descent
      // before the stack or the bytes run out.
      view.setUint32(offset + 1, frame.length - offset - 5, true);
    }
    expect(decode(frame)).toEqual([]);
  });

  it('takes random bytes and damaged frames without failing or hanging', () => {
    const lists =
      '0D 0A 00 00 00 02 00 00 00 09 05 00 00 00 00 0E 03 00 00 00 03 AC 02 13 02 41 00 1A 00 00 00 00';
    // 2B is 43: two bytes of message id, five that open the payload and its 36 bytes (24 in hex).
    // The last number of the lists is a double whose second half, 00 00 F8 3F, stands here.
    const whole = bytes(`2B 11 60 0C 24 00 00 00 ${lists} 00 00 F8 3F 02 29 06`);
    expect(decode(whole)).toHaveLength(2);
    let seed = 1;
    // A fixed seed makes a failure repeatable. The product stays below 2 ** 53, so the remainder
    // is exact.
    const random = (below: number) => (seed = (seed * 48271) % 2147483647) % below;
    for (let i = 0; i < 5000; i++) {
      const noise = new Uint8Array(random(100)).map(() => random(256));
      // The length runs from 1 to 94 but slice stops at the frame's 47 bytes, so about half of the
      // copies keep their length and differ by one byte at most. At least one byte remains for the
      // next line to change.
      const damaged = whole.slice(0, 1 + random(2 * whole.length));
      damaged[random(damaged.length)] = random(256);
      // Nothing is compared: a throw or an endless loop is what would fail the test.
      decode(noise);
      decode(damaged);
    }
  });
});
