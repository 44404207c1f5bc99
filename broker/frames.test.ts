/*
 * Pins the exact bytes that encodeFrame writes, as hex strings: whole frames for the message
 * fields, then single fields with the surrounding message cut off, and at last a frame larger than
 * the first buffer.
 */
import type { Backing } from '@core/codec/backing';
import { encodeFrame, type Message } from './frames';

const hex = (...messages: Message[]) => Buffer.from(encodeFrame(...messages)).toString('hex');
/** The bytes of a field alone, without the message around it. */
const field = (data: Backing) => hex({ data }).slice(12);

describe('encodeFrame', () => {
  it('writes statuses, replies, subscription replies and notifications', () => {
    // Length 2, then the tag 29 (type 1, field 5) and the value.
    expect(hex({ status: 6 })).toBe('022906');
    expect(hex({ messageId: 96, requestId: 7, errorCode: 0, data: { u1: '300' } })).toBe(
      '0e1160190721000c0300000009ac02',
    );
    expect(hex({ requestId: 8, errorCode: 0 }, { messageId: 2050, data: {} })).toBe(
      '041908210008118210' + '0c00000000',
    );
  });

  it.each<[string, Backing, string]>([
    ['a signed number', { i1: '-1' }, '0801'],
    ['a number of 63 bits', { u2: '9223372036854775807' }, '11ffffffffffffffff7f'],
    ['a number above 32 bits', { u2: '1767225600000' }, '1180d0eab6b733'],
    ['a double', { d3: '1.5' }, '1a000000000000f83f'],
    ['bytes of either sign', { s3: [233, -1, 0] }, '1b03e9ff00'],
    ['a child under a number above 15', { o17: { u1: '7' } }, '8c01020000000907'],
    ['a list of records', { a1: [{ u1: '1' }, {}] }, '0d0a000000020000000901' + '00000000'],
    ['signed numbers', { n2: [-2, 2] }, '16020000000304'],
    ['unsigned numbers', { m2: [300, '9223372036854775808'] }, '170c000000ac02' + '80808080808080808001'],
    ['what belongs to the envelope', { mId: '5', rId: '6', res: '0' }, ''],
  ])('writes %s', (_, data, bytes) => {
    expect(field(data)).toBe(bytes);
  });

  it('keeps what was written when the buffer grows', () => {
    const frame = Buffer.from(encodeFrame({ data: { s1: new Array(1000).fill(7), u2: '5' } }));
    // Two bytes of message length, one of tag and four of object length come first, so the field
    // starts at 7. Its tag, the count 1000 as e8 07 and the 1000 bytes follow, then two bytes for
    // u2: 1012 in all.
    expect([frame.length, frame.indexOf('0be807', 0, 'hex')]).toEqual([1012, 7]);
    expect(frame.subarray(10)).toEqual(Buffer.from('07'.repeat(1000) + '1105', 'hex'));
  });
});
