import { distance, Rect, signedDistanceToLine, yOnLine, type Point } from '../../ground/draw/geometry';

// Lines and boxes in pixels, as the tools draw and hit them. A distance that is no number is a miss.

export type Segment = readonly [from: Point, to: Point];

/** Whether a line goes on past its first point, and past its second. */
export type Extension = readonly [first: boolean, second: boolean];

export const SEGMENT: Extension = [false, false];
export const RAY: Extension = [false, true];
export const ENDLESS: Extension = [true, true];

export const rounded = ({ x, y }: Point): Point => ({ x: Math.round(x), y: Math.round(y) });
export const midpoint = (a: Point, b: Point): Point => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });
export const between = (a: Point, b: Point) => distance(a.x, a.y, b.x, b.y);
export const angleOf = ([a, b]: Segment) => Math.atan2(b.y - a.y, b.x - a.x);

/** Positive above a line that runs rightwards. */
export function sideOf({ x, y }: Point, [a, b]: Segment): number {
  return signedDistanceToLine(x, y, a.x, a.y, b.x, b.y);
}

/** The line's point in that column. */
export function pointAt(x: number, [a, b]: Segment): Point {
  return { x, y: yOnLine(x, a.x, a.y, b.x, b.y) };
}

/** So far from the origin in the direction of the angle, and so far to the right of that direction. */
export function pointFrom(origin: Point, angle: number, along: number, across = 0): Point {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  return { x: origin.x + along * cos - across * sin, y: origin.y + along * sin + across * cos };
}

/** The ends of a line that goes on to the edges of the plot. */
export function continued([a, b]: Segment, [first, second]: Extension, plot: Rect): Segment {
  if (first && second && a.x === b.x && a.y === b.y) return verticalAt(a.x, plot);
  return [first ? edgeBeyond([b, a], plot) : a, second ? edgeBeyond([a, b], plot) : b];
}

export function verticalAt(x: number, { top, bottom }: Rect): Segment {
  return [
    { x, y: top },
    { x, y: bottom },
  ];
}

/** Where the line leaves the plot past its second point, or that point when it lies outside already. */
function edgeBeyond(line: Segment, { left, top, right, bottom }: Rect): Point {
  const [from, to] = line;
  if (to.x > from.x) return pointAt(Math.max(right, to.x), line);
  if (to.x < from.x) return pointAt(Math.min(left - 1, to.x), line);
  if (to.y === from.y) return to;
  return { x: to.x, y: to.y > from.y ? Math.max(bottom, to.y) : Math.min(top - 1, to.y) };
}

/** A ray whose points coincide goes upwards. */
export function rayThrough(start: Point, through: Point): Segment {
  return [start, between(start, through) ? through : { x: start.x, y: start.y - 1 }];
}

export function distanceToLine(point: Point, line: Segment, [first, second] = SEGMENT): number {
  const [a, b] = line;
  const isPast = (end: Point, other: Point) =>
    (point.x - end.x) * (other.x - end.x) + (point.y - end.y) * (other.y - end.y) < 0;
  if (!first && isPast(a, b)) return between(point, a);
  if (!second && isPast(b, a)) return between(point, b);
  return Math.abs(sideOf(point, line));
}

export function nearest(distances: readonly number[]): number {
  return distances.reduce((least, other) => (other < least ? other : least), Infinity);
}

export function boxOf([a, b]: Segment): Rect {
  return new Rect().setEdges(Math.min(a.x, b.x), Math.min(a.y, b.y), Math.max(a.x, b.x), Math.max(a.y, b.y));
}

export function cornersOf({ left, top, right, bottom }: Rect): Point[] {
  return [
    { x: left, y: top },
    { x: right, y: top },
    { x: right, y: bottom },
    { x: left, y: bottom },
  ];
}

/** To the two upright sides of the box between the corners, or to the line that joins their middles. */
export function distanceToBox({ x, y }: Point, corners: Segment): number {
  const { left, top, right, bottom } = boxOf(corners);
  if (y < top || y > bottom || top === bottom) return Infinity;
  const toSides = Math.min(Math.abs(x - left), Math.abs(x - right));
  return x < left || x > right ? toSides : Math.min(toSides, Math.abs(y - (top + bottom) / 2));
}

/** As a canvas fills it. */
export function isInPolygon(point: Point, corners: readonly Point[]): boolean {
  let turns = 0;
  corners.forEach((from, i) => {
    const to = corners[(i + 1) % corners.length];
    const crossing = Number(to.y > point.y) - Number(from.y > point.y);
    if (crossing * sideOf(point, [from, to]) < 0) turns += crossing;
  });
  return turns !== 0;
}
