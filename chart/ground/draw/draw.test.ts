/*
 * Checks the drawing helpers that need no real canvas: reading colours, scaling sizes, dash
 * patterns and plane geometry. Most cases compare worked numbers, and the dashes are traced into a
 * path that merely records its calls. The sizes live in one shared object, so the tests that
 * rescale it have to put it back.
 */
import { Color } from './color';
import { DrawUtils, px, scaleConstants } from './constants';
import { dashForIndex, traceDashes } from './dash';
import { isOnSegment, lineIntersection, Rect, signedDistanceToLine, yOnLine } from './geometry';

describe('colours', () => {
  it.each([
    ['rgba(10, 20, 30, .5)', 'rgba(10,20,30,0.5)'],
    ['rgb( 255,0 ,0)', '#ff0000'],
    ['#ABCDEF', '#abcdef'],
    ['#abc', undefined],
    ['red', undefined],
  ])('%s reads as %s', (text, expected) => {
    // The optional chaining turns the null of an unreadable text into undefined, which the table
    // expects.
    expect(Color.parse(text)?.text).toBe(expected);
  });

  it('are the same whatever form they were written in', () => {
    expect(Color.parse('rgba(255,0,0,1)')!.equals(new Color(255, 0, 0))).toBe(true);
    expect(Color.parse('rgba(255,0,0,0.9)')!.equals(new Color(255, 0, 0))).toBe(false);
  });
});

describe('sizes', () => {
  // DrawUtils is changed in place, so a ratio left at 2 would leak into the tests that follow.
  afterEach(() => scaleConstants(1));

  it('follow the pixel ratio, each by its own rule', () => {
    scaleConstants(2);
    const { PRICE_AXIS_WIDTH, FONT_SIZE, FONT_SIZE_COMPACT, GAP_X5, TIME_LABEL_GAP } = DrawUtils;
    // At ratio 2 the halves give 33 + 66 = 99 and 5 + 10 = 15, the whole sizes 18 and 5 * 4 = 20,
    // and the fixed one stays 7.
    expect([PRICE_AXIS_WIDTH, FONT_SIZE, FONT_SIZE_COMPACT, GAP_X5, TIME_LABEL_GAP]).toEqual([
      99, 15, 18, 20, 7,
    ]);
    scaleConstants(2.6);
    // Truncation comes before the multiple: 2 * 2.6 = 5.2 becomes 5, times 3 is 15. For px, 18.2
    // becomes 18.
    expect([DrawUtils.GAP_X3, px(7)]).toEqual([15, 18]);
    scaleConstants(1);
    expect(DrawUtils.PRICE_AXIS_WIDTH).toBe(66);
  });
});

describe('dashes', () => {
  it('are solid when the number is unknown', () => {
    // Numbers 0 to 5 have a pattern, so 6 and -1 lie just outside on either side.
    expect([dashForIndex(3), dashForIndex(0), dashForIndex(6), dashForIndex(-1)]).toEqual([
      [3, 2],
      [],
      [],
      [],
    ]);
  });

  it('end exactly where the line ends, in any direction', () => {
    const calls: (string | number)[][] = [];
    const path = {
      moveTo: (x: number, y: number) => void calls.push(['move', x, y]),
      lineTo: (x: number, y: number) => void calls.push(['line', x, y]),
    };
    // Runs leftwards over a length of 7. The second dash starts at 5 and would end at 8, so it is
    // cut at 7, which is x = 3.
    traceDashes(path, 10, 0, 3, 0, [3, 2]);
    expect(calls).toEqual([
      ['move', 10, 0],
      ['line', 7, 0],
      ['move', 5, 0],
      ['line', 3, 0],
    ]);
  });
});

describe('geometry', () => {
  it('keeps the right and bottom edges outside a rectangle', () => {
    const rect = new Rect().setSize(10, 20, 5, 5);
    expect([rect.contains(10, 20), rect.contains(15, 20), rect.contains(10, 25)]).toEqual([
      true,
      false,
      false,
    ]);
    expect([5, 39.9, 40].map((y) => rect.containsWithMargin(12, y, true))).toEqual([true, true, false]);
    expect(rect.setSize(10, 20, 0, 5).containsWithMargin(10, 20, true)).toBe(false);
  });

  it('finds where lines meet', () => {
    expect(lineIntersection(0, 0, 2, 2, 0, 2, 2, 0)).toEqual({ x: 1, y: 1 });
    // Both lines have slope 1 and never meet, which shows as NaN coordinates and not as null.
    expect(lineIntersection(0, 0, 2, 2, 0, 1, 2, 3)).toEqual({ x: NaN, y: NaN });
    expect(yOnLine(4, 0, 1, 2, 2)).toBe(3);
  });

  it('measures how far a point is from a line', () => {
    expect([isOnSegment(50, 0.4, 0, 0, 100, 0), isOnSegment(50, 8, 0, 0, 100, 0)]).toEqual([true, false]);
    // The sign tells the side: a point with a greater y than a line heading right is negative.
    expect(signedDistanceToLine(5, 3, 0, 0, 10, 0)).toBe(-3);
  });
});
