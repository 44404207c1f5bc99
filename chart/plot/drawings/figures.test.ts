/*
 * Checks the pixel geometry behind drawing and hitting, both the shared helpers and the shapes
 * that single tools build from them. Coordinates are small enough to follow by hand, with y
 * growing downwards as on a canvas. A miss is expected as Infinity, which loses against any real
 * distance when the nearest is sought.
 */
import { Rect, type Point } from '../../ground/draw/geometry';
import {
  between,
  continued,
  distanceToBox,
  distanceToLine,
  ENDLESS,
  isInPolygon,
  midpoint,
  RAY,
  SEGMENT,
  type Extension,
  type Segment,
} from './figures';
import { calloutAt, Direction } from './tools/callout';
import { arcAround } from './tools/fibonacci-spreads';
import { arrowHeadPath } from './tools/forecast';
import { edgeDistance } from './tools/shapes';

const at = (x: number, y: number): Point => ({ x, y });
const line = (x0: number, y0: number, x1: number, y1: number): Segment => [at(x0, y0), at(x1, y1)];
const BACKWARDS: Extension = [true, false];

// The plot is 100 by 50. A sloping line is cut by the left and right edges alone, so the first ray
// ends at y = 100, below the plot. Towards the left or the top it ends one pixel outside, at -1.
it.each([
  ['a segment', line(10, 10, 20, 20), SEGMENT, line(10, 10, 20, 20)],
  ['a ray rightwards', line(10, 10, 20, 20), RAY, line(10, 10, 100, 100)],
  ['a ray leftwards', line(20, 20, 10, 10), RAY, line(20, 20, -1, -1)],
  ['past the first point of a line drawn leftwards', line(20, 20, 10, 10), BACKWARDS, line(100, 100, 10, 10)],
  ['a ray that starts beyond the edge', line(110, 5, 120, 5), RAY, line(110, 5, 120, 5)],
  ['a ray downwards', line(5, 10, 5, 20), RAY, line(5, 10, 5, 50)],
  ['past the upper end', line(5, 10, 5, 20), BACKWARDS, line(5, -1, 5, 20)],
  ['a point, one way', line(5, 10, 5, 10), RAY, line(5, 10, 5, 10)],
  ['a point, both ways', line(5, 10, 5, 10), ENDLESS, line(5, 0, 5, 50)],
])('continues %s', (_, given, extension, ends) => {
  expect(continued(given, extension, new Rect().setEdges(0, 0, 100, 50))).toEqual(ends);
});

// The point (14, 3) lies 4 past the end of the segment, so its distance is 5, by the 3-4-5
// triangle. On a ray the line goes on below it, and 3 remains.
it.each([
  [at(5, 3), SEGMENT, 3],
  [at(14, 3), SEGMENT, 5],
  [at(14, 3), RAY, 3],
  [at(-4, 3), RAY, 5],
  [at(-4, 3), BACKWARDS, 3],
])('measures from %o to a line that goes on %o', (point, extension, distance) => {
  expect(distanceToLine(point, line(0, 0, 10, 0), extension)).toBe(distance);
});

// The corners are given from the lower right to the upper left, so the box has to sort them. On
// the top edge the middle line, 20 away, is nearer than the sides at 50.
it.each([
  ['on the top edge', at(50, 0), 20],
  ['by the middle line', at(50, 22), 2],
  ['inside a side', at(97, 5), 3],
  ['beside the box', at(-4, 20), 4],
  ['above it', at(0, -1), Infinity],
])('finds a point %s so far from a box', (_, point, distance) => {
  expect(distanceToBox(point, line(100, 40, 0, 0))).toBe(distance);
});

// With 1 as the last argument, a point 4 above the top side is 3 away. One that lies 4 past a
// corner is a miss.
it.each([
  [at(50, 0), 0],
  [at(50, -4), 3],
  [at(104, 0), Infinity],
  [at(50, 200), Infinity],
])('finds %o so far from the edge of a triangle', (point, distance) => {
  expect(edgeDistance(point, [at(0, 0), at(100, 0), at(50, 80)], 1)).toBe(distance);
});

// At (10, 5) the two sides of a peak on either hand cancel out, -1 and +1. At (5, 5) an odd number
// of sides on each hand leaves a turn over, so that point is inside.
it('tells the peaks of a zigzag from the dips between them', () => {
  const peaks = [at(0, 10), at(5, 0), at(10, 10), at(15, 0), at(20, 10)];
  const points = [at(5, 5), at(10, 5), at(15, 5), at(5, 12), at(-3, 5)];
  expect(points.map((point) => isInPolygon(point, peaks))).toEqual([true, false, true, false, false]);
});

// The box is the text's 40 by 10 with 3 pixels added on each side, and it keeps 6 pixels from the
// point: pointing down, it ends at 78 + 16 = 94.
it.each([
  ['ToUp', [77, 106]],
  ['ToDown', [77, 78]],
  ['ToLeft', [106, 92]],
  ['ToRight', [48, 92]],
] as const)('puts the box of a callout that points %s', (direction, corner) => {
  const { box } = calloutAt(at(100, 100), Direction[direction], 40, 10);
  expect([box.left, box.top, box.width, box.height]).toEqual([...corner, 46, 16]);
});

// Center and radius may give way, but the top of the arc stays at the asked reach: 99 - 4 = 95 is
// 5 above the origin.
it('makes the radius of an arc of whole numbers', () => {
  expect([5, 50, 0].map((reach) => arcAround(at(100, 100), reach))).toEqual([
    { x: 100, y: 99, radius: 4 },
    { x: 100, y: 100, radius: 50 },
    { x: 100, y: 100, radius: 0 },
  ]);
});

it.each([at(100, -60), at(-100, 60), at(80, 80), at(-80, -80), at(30, 200)])(
  "puts the base of a forecast's arrowhead to %o on its curve",
  (end) => {
    const [tip, ...corners] = arrowHeadPath([at(0, 0), end], 2);
    const base = midpoint(corners[0], corners[1]);
    expect(between(tip, base)).toBeCloseTo(12);
    // The curve is a quarter of an ellipse around (0, end.y), running from the origin to the end.
    // On it this length is 1.
    expect(Math.hypot(base.x / end.x, (base.y - end.y) / end.y)).toBeCloseTo(1);
    // The full ellipse has a second point as far from the tip, beyond the end; this rules it out.
    expect(Math.abs(base.y)).toBeLessThan(Math.abs(end.y));
  },
);
