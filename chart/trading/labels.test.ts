/*
 * Checks the texts for volumes and profits, and the two ways of keeping things apart: labels move
 * sideways along their lines, boxes move up and down the axis. Fixed examples pin the exact
 * places, and random rows test the rule behind the boxes.
 */
import * as fc from 'fast-check';
import { placeLabels, spreadBoxes } from './label-places';
import { profitText, volumeText } from './label-texts';

// 0.1 + 0.2 is slightly more than 0.3; rounding to eight digits and dropping the zeros hides that.
it.each([
  [1234567.5, '1 234 567.5'],
  [0.1 + 0.2, '0.3'],
  [1500, '1 500'],
  [0.00000001, '0.00000001'],
])('a volume of %s is written %s', (volume, text) => expect(volumeText(volume)).toBe(text));

// Unlike volumes, profits are not grouped, and only zeros of the fraction are dropped: 1000 stays
// whole.
it.each([
  [-12.5, '- 12.5'],
  [1000, '1000'],
  [0, '0'],
  [NaN, '--'],
])('a profit of %s is written %s', (profit, text) => expect(profitText(profit)).toBe(text));

describe('labels', () => {
  const room = { height: 14, step: 10, from: 50, to: 320 };
  const label = (top: number, width = 80) => ({ top, width, left: 50 });

  it('make way for one another along their lines', () => {
    const labels = [label(100), label(110), label(112), label(130)];
    placeLabels(labels, room);
    // At 14 high, 110 meets 100 and moves on by 80 to 130; 112 meets both and goes to 210. 130 is
    // clear of 112, which ends at 126, so it starts at the left again.
    expect(labels.map(({ left }) => left)).toEqual([50, 130, 210, 50]);
  });

  it('cover as little as they can when the lines are full', () => {
    const labels = [label(100, 130), label(104, 130), label(112, 130)];
    placeLabels(labels, room);
    // Two labels of 130 fill the 270 there are. The third shares 2 rows with the label at 100 but
    // 6 with the one at 104, so it covers the first.
    expect(labels.map(({ left }) => left)).toEqual([50, 180, 50]);
  });
});

describe('boxes on the axis', () => {
  it('share the way that they have to go', () => {
    // The first two are 4 apart and need 10, so each gives way by 3. Results keep the order of the
    // input.
    expect(spreadBoxes([{ row: 104 }, { row: 100 }, { row: 200 }], 10, 0, 300)).toEqual([107, 97, 200]);
  });

  it('leave the current price where it is', () => {
    // The fixed box does not move, so the other one goes the whole 6 alone.
    const rows = spreadBoxes([{ row: 104 }, { row: 100, fixed: true }], 10, 0, 300);
    expect(rows.map(Math.round)).toEqual([110, 100]);
  });

  it('never cover one another while the axis has room for all', () => {
    // Thirty boxes 10 apart need 29 gaps, which is exactly the 290 between 5 and 295; one more
    // could not fit. Rows beyond both ends are included.
    const boxes = fc.array(fc.record({ row: fc.integer({ min: -50, max: 350 }) }), { maxLength: 30 });
    fc.assert(
      fc.property(boxes, (boxes) => {
        const rows = spreadBoxes(boxes, 10, 5, 295).sort((a, b) => a - b);
        rows.forEach((row, i) => {
          expect(row).toBeGreaterThanOrEqual(5 - 1e-6);
          expect(row).toBeLessThanOrEqual(295 + 1e-6);
          if (i > 0) expect(row - rows[i - 1]).toBeGreaterThanOrEqual(10 - 1e-6);
        });
      }),
    );
  });
});
