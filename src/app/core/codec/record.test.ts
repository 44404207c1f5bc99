/*
 * Checks records from both sides: what a set field leaves in the backing object, and what a record
 * reads from such an object. Two small record types cover plain fields, a nested record and a
 * list. The later tests turn to decimals alone, their digits, comparison and written form, the
 * last of them through a record's price field.
 */
import { BackingFields } from './backing';
import * as Decimals from './decimals';
import { bool, child, decimal, id, list, text, uint, uint64 } from './fields';
import { fromHexString } from './instance-ids';
import { fill, record } from './record';

class Reason extends record({ code: uint(1), message: text(2) }) {}
class Order extends record({
  orderId: uint64(2),
  instrument: text(3),
  price: decimal(8),
  owner: id(9),
  hidden: bool(10),
  reason: child(17, () => Reason),
  history: list(18, () => Reason),
}) {}

describe('record', () => {
  it('writes each field under its letter and number and reads it back', () => {
    // The order id is 2 ** 63 - 1, which a number can't hold exactly, so it has to stay text all
    // the way.
    const order = fill(Order, {
      orderId: '9223372036854775807',
      instrument: 'é',
      price: Decimals.createFromNumber(1.5, 2),
      owner: fromHexString('00ff00000000000000000001'),
      hidden: false,
      history: [fill(Reason, { code: 7 })],
    });
    // The price shows as the characters of "1.50", each followed by a zero high byte, and the id's
    // byte ff as -1. The reason was not set and has no key.
    expect(order.backingObject).toEqual({
      u2: '9223372036854775807',
      s3: [0xe9, 0],
      s8: [49, 0, 46, 0, 53, 0, 48, 0],
      s9: [0, -1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1],
      u10: '0',
      a18: [{ u1: '7' }],
    });
    // The trip through JSON yields a fresh object, so the second order has to parse everything and
    // can't lean on values kept by the first.
    const read = new Order(JSON.parse(JSON.stringify(order.backingObject)));
    expect(read.price).toEqual({ value: 1.5, digits: 2 });
    expect(read.owner?.toHexString()).toBe('00ff00000000000000000001');
    expect([read.orderId, read.instrument, read.hidden, read.history?.[0]?.code]).toEqual([
      '9223372036854775807',
      'é',
      false,
      7,
    ]);
  });

  it('reads an absent child as a record of nulls that leaves no key when it is copied', () => {
    const order = new Order();
    expect(order.reason.message).toBeNull();
    // The absent child has no backing object to hand on, so `put` removes the key instead of
    // storing an empty record.
    const copy = fill(Order, { reason: order.reason });
    expect(copy.backingObject).toEqual({});
  });

  it('keeps a parsed value until the field is set', () => {
    const order = new Order({ s3: [65, 0], u10: '1' });
    expect([order.instrument, order.hidden]).toEqual(['A', true]);
    // Changes the data behind the record's back. The text was parsed and kept, so it stays "A"; a
    // bool is read afresh each time and follows.
    Object.assign(order.backingObject!, { s3: [66, 0], u10: '0' });
    expect([order.instrument, order.hidden]).toEqual(['A', false]);
    order.instrument = 'C';
    expect(order.instrument).toBe('C');
  });

  it('reads what is no number as nothing', () => {
    // Order has no field 1, hence the direct call to the reader. The price holds the text "a".
    const order = new Order({ u1: 'abc', s8: [97, 0] });
    expect([BackingFields.getUInt(order.backingObject!, 1), order.price]).toEqual([null, null]);
  });
});

describe('Decimal', () => {
  it.each([
    ['1.50', 1.5, 2],
    ['100', 100, 0],
    ['-0.001', -0.001, 3],
  ])('%s knows its digits', (text, value, digits) => {
    expect(Decimals.create(text)).toEqual({ value, digits });
  });

  it('compares in units of its own last digit', () => {
    const price = Decimals.createFromNumber(1.25, 2);
    expect(price.compareWith(Decimals.createFromNumber(1.2, 1))).toBe(5);
    // The difference of -0.0001 is -0.01 units of the second digit and rounds to a negative zero,
    // which toBe would tell from 0.
    expect(price.compareWith(Decimals.createFromNumber(1.2501, 4))).toBe(0);
    expect(price.plus(Decimals.createFromNumber(1, 0))).toEqual({ value: 2.25, digits: 2 });
  });
});

// With -1 the digits come from the value: 1.5e-7 has one in its mantissa and seven from the
// exponent, so eight are written. The 150 are cut to 100, which with "0." makes 102 characters.
it.each([
  [1.0873, -1, '1.0873'],
  [-0.45, -1, '-0.45'],
  [1.5e-7, -1, '0.00000015'],
  [0, -1, '0'],
  [1e21, -1, '1000000000000000000000'],
  [0.5, 150, '0.5'.padEnd(102, '0')],
])('writes the decimal %d with %i digits as %s', (value, digits, written) => {
  const { backingObject } = fill(Order, { price: Decimals.createFromNumber(value, digits) });
  expect(BackingFields.getString(backingObject!, 8)).toBe(written);
});
