import { Rect, type Point } from '../../../ground/draw/geometry';

/** Where something points, as a step on the screen. Settings hold the name. */
export const Direction = {
  ToUp: { x: 0, y: -1 },
  ToDown: { x: 0, y: 1 },
  ToLeft: { x: -1, y: 0 },
  ToRight: { x: 1, y: 0 },
} satisfies Record<string, Point>;

/** Lays out points that are given as so far ahead in the direction, and so far to its side. */
export function pointing(origin: Point, { x, y }: Point, outline: readonly (readonly number[])[]): Point[] {
  return outline.map(([ahead, aside]) => ({
    x: origin.x + ahead * x - aside * y,
    y: origin.y + ahead * y + aside * x,
  }));
}

export const CALLOUT_PADDING = 3;
const POINTER_LENGTH = 6;
const POINTER_HALF_WIDTH = 3;

export interface Callout {
  /** Around the text. */
  readonly box: Rect;
  /** With the pointer, from its tip on. */
  readonly outline: Point[];
}

/** A box for a text of this size, with a pointer that reaches the tip in the direction. */
export function calloutAt(tip: Point, direction: Point, textWidth: number, textHeight: number): Callout {
  const [width, height] = [textWidth + 2 * CALLOUT_PADDING, textHeight + 2 * CALLOUT_PADDING];
  const [depth, half] = direction.x ? [width, height / 2] : [height, width / 2];
  const [near, far] = [-POINTER_LENGTH, -POINTER_LENGTH - depth];
  const outline = pointing(tip, direction, [
    [0, 0],
    [near, POINTER_HALF_WIDTH],
    [near, half],
    [far, half],
    [far, -half],
    [near, -half],
    [near, -POINTER_HALF_WIDTH],
  ]);
  const [corner, opposite] = [outline[2], outline[4]];
  const box = new Rect().setSize(
    Math.min(corner.x, opposite.x),
    Math.min(corner.y, opposite.y),
    width,
    height,
  );
  return { box, outline };
}

/** Half of an even width is whole, so that the sides of a box around a whole pixel are crisp. */
export const evenWidth = (width: number) => 2 * Math.ceil(width / 2);
