/*
 * Checks that packed bid-ask records are read back as they were written and that malformed input
 * ends the reading, then that a change counts as a step or as new values depending on its time.
 */
import { changedBidAsk, packBidAskChanges, readBidAskChanges, type BidAskChange } from './bid-ask';

const step: BidAskChange = {
  instrumentId: 1234,
  time: 2,
  bid: 3,
  ask: -1,
  bidVolume: 50,
  askVolume: 60,
  dataSourceId: 7,
  tickCount: 4,
};
const other = { ...step, instrumentId: 5, time: 1_700_000_000, bid: 150, ask: 152 };
/**
 * Each record takes nine numbers, the count 8 and eight fields, so the second count is at index 9
 * and the slices below step around it.
 */
const packed = packBidAskChanges([step, other]);

describe('packed bid-ask changes', () => {
  // In the cut case 17 numbers remain: the second record starts at 9, and 9 + 8 < 17 fails, so
  // only the first is read.
  it.each([
    ['are read in their order', packed, [step, other]],
    [
      'may be longer than we know them',
      [10, ...packed.slice(1, 9), 98, 99, 10, ...packed.slice(10), 98, 99],
      [step, other],
    ],
    ['end before a record that was cut', packed.slice(0, -1), [step]],
    ['end at once when their length is too short', [7, ...packed.slice(1)], []],
    ['end at once when their length leads backwards', [-1, ...packed.slice(1)], []],
    ['may be none', [], []],
    ['may be absent', null, []],
  ])('%s', (_, values, changes) => {
    expect(readBidAskChanges(values)).toEqual(changes);
  });
});

describe('changedBidAsk', () => {
  const held = { bidAskTime: 1_699_999_998, bid: 100, ask: 101 };

  it('adds a step up to a year and takes over what lies above', () => {
    expect(changedBidAsk(held, step)).toEqual({
      bidAskTime: 1_700_000_000,
      bid: 103,
      ask: 100,
      bidVolume: 50,
      askVolume: 60,
      tickCount: 4,
    });
    // 365 days are 31,536,000 seconds, the last time that is still a step: 100 + 3 = 103. One
    // second more makes the bid 3 itself.
    expect(changedBidAsk(held, { ...step, time: 31_536_000 }).bid).toBe(103);
    expect(changedBidAsk(held, { ...step, time: 31_536_001 })).toMatchObject({
      bidAskTime: 31_536_001,
      bid: 3,
    });
  });

  it('starts from nothing where the quote has no time yet', () => {
    expect(changedBidAsk({ ...held, bidAskTime: null }, step).bidAskTime).toBe(2);
  });
});
