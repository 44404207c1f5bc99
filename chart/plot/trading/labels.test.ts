/*
 * Checks how volumes and profits are written and how labels and axis boxes make room for one
 * another. Most placements are fixed cases whose numbers can be followed by hand; the last test
 * tries random rows against the rules that hold for any input.
 */
import * as fc from 'fast-check';
import { placeLabels, spreadBoxes, type Box } from './label-places';
import { profitText, volumeText } from './label-texts';

it.each([
  [1234567.5, '1 234 567.5'],
  [0.1 + 0.2, '0.3'],
  [1500, '1 500'],
  [0.00000001, '0.00000001'],
])('a volume of %s is written %s', (volume, text) => expect(volumeText(volume)).toBe(text));

it.each([
  [-12.5, '- 12.5'],
  [1000, '1000'],
  [0, '0'],
  [NaN, '--'],
])('a profit of %s is written %s', (profit, text) => expect(profitText(profit)).toBe(text));

describe('labels', () => {
  const room = { height: 14, step: 10, from: 50, to: 320 };
  const label = (top: number, width = 80) => ({ top, width, left: 50 });

  // The second label is 10 below the first, within the height of 14, and goes on in steps of 10
  // until it touches at 50 + 80 = 130. The last is 18 below its nearest neighbour and stays.
  it('make way for one another along their lines', () => {
    const labels = [label(100), label(110), label(112), label(130)];
    placeLabels(labels, room);
    expect(labels.map(({ left }) => left)).toEqual([50, 130, 210, 50]);
  });

  // The third label covers 15 - 12 = 3 of the first at 50. Further right it would cover 15 - 8 = 7
  // of the second, so it stays.
  it('cover as little as they can when the lines are full', () => {
    const labels = [label(100, 130), label(104, 130), label(112, 130)];
    placeLabels(labels, room);
    expect(labels.map(({ left }) => left)).toEqual([50, 180, 50]);
  });
});

describe('boxes on the axis', () => {
  // Gives the rows in the order of the arguments, with NaN for a box that got none.
  const spread = (...boxes: Box[]) => {
    const rows = spreadBoxes(boxes, 10, 5, 295);
    return boxes.map((box) => Math.round(rows.get(box) ?? NaN));
  };

  // The boxes at 100 and 104 want to begin at 100 and 104 - 10 = 94. They meet at the average, 97,
  // and the second follows at 107.
  it('share the way that they have to go', () => {
    expect(spread({ row: 104 }, { row: 100 }, { row: 200 })).toEqual([107, 97, 200]);
  });

  it('leave the current price where it is', () => {
    expect(spread({ row: 104 }, { row: 100, fixed: true })).toEqual([110, 100]);
  });

  it('are left out where they would stand far from their prices', () => {
    const rows = spread(...Array.from({ length: 40 }, () => ({ row: 150 }))).filter(
      (row) => !Number.isNaN(row),
    );
    // Without this an empty result would pass, as Math.max of nothing is -Infinity.
    expect(rows.length).toBeGreaterThan(5);
    expect(Math.max(...rows.map((row) => Math.abs(row - 150)))).toBeLessThanOrEqual(60);
  });

  it('never cover one another or leave the axis', () => {
    const boxes = fc.array(fc.record({ row: fc.integer({ min: 0, max: 300 }) }), { maxLength: 60 });
    fc.assert(
      fc.property(boxes, (boxes) => {
        // The map is filled from top to bottom, so neighbouring entries can be compared. There is
        // room for 30 boxes between 5 and 295, and longer lists force some out.
        const rows = [...spreadBoxes(boxes, 10, 5, 295).values()];
        rows.forEach((row, i) => {
          expect(row).toBeGreaterThanOrEqual(4.5);
          expect(row).toBeLessThanOrEqual(295.5);
          if (i > 0) expect(row - rows[i - 1]).toBeGreaterThan(9.99);
        });
      }),
    );
  });
});
