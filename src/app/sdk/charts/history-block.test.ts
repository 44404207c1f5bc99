/*
 * Checks that decoding and encoding a packed history block undo each other, using one block of two
 * bars. The same numbers are read with whole and with fractional volumes, and then cut short to
 * show where reading stops.
 */
import { decodeOhlcBlock, encodeOhlcBlock } from './history-block';
import { ChartTimeframe } from './timeframes';

/**
 * Tick size 0.01 makes a price unit one hundredth. The one volume decimal counts only when the
 * last argument is true: 7 then reads as 0.7.
 */
const share = { tickSize: 0.01, volumeDecimals: 1 };
/**
 * The base is 100000, or 1000.00. The first bar has its low at 100000 + 10, open at 100010 + 5,
 * high at 100015 + 20 and close at 100010 + 12. The second has a low step of 0, so its low is the
 * base itself, and its time is 900 + 60 = 960.
 */
const packed = [100_000, 5, 20, 10, 12, 7, 900, 3, 9, 0, 4, 2, 60];
const history = {
  oHLC: packed,
  id: 57,
  backward: 56,
  dataSourceId: 3,
  instrument: 'TSLA.nq',
  timeframe: ChartTimeframe.Hour,
  count: 1,
};

describe('history block', () => {
  it('holds its bars as steps from a base price and from the bar before', () => {
    const block = {
      blockId: 57,
      datasourceId: 3,
      instrument: 'TSLA.nq',
      previousBlockId: 56,
      timeframeMinutes: 60,
      time: [900, 960],
      open: [1000.15, 1000.03],
      high: [1000.35, 1000.12],
      low: [1000.1, 1000],
      close: [1000.22, 1000.04],
      volume: [7, 2],
    };
    expect(decodeOhlcBlock(history, share, false)).toEqual(block);
    // Prices such as 1000.15 have no exact binary form, so getting the same whole numbers back
    // relies on the encoder's rounding.
    expect(encodeOhlcBlock(block, share, false)).toEqual(packed);
  });

  it('counts volumes in fractions where the source reports trades', () => {
    const block = decodeOhlcBlock(history, share, true);
    expect(block.volume).toEqual([0.7, 0.2]);
    expect(encodeOhlcBlock(block, share, true)).toEqual(packed);
  });

  // Without its last number the block has 12 entries. The second bar starts at index 7 and needs
  // index 12, so it is dropped whole, while the first bar and the link to the older block are
  // kept.
  it.each([
    ['nothing', [], 0],
    ['a base price alone', [950], 0],
    ['a bar that was cut', packed.slice(0, -1), 1],
    ['one bar', packed.slice(0, 7), 1],
  ])('reads whole bars only: %s', (_, oHLC, count) => {
    const block = decodeOhlcBlock({ ...history, oHLC }, share, false);
    expect([block.time.length, block.previousBlockId]).toEqual([count, 56]);
  });

  it('is a failure without its bars', () => {
    // An empty list is a valid block with no bars, as the cases above show; null is the case that
    // throws.
    expect(() => decodeOhlcBlock({ ...history, oHLC: null }, share, false)).toThrow('no bars');
  });
});
