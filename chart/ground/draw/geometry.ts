export interface Point {
  x: number;
  y: number;
}

/** A rectangle that is set anew in every frame, so that drawing allocates nothing. */
export class Rect {
  left = 0;
  top = 0;
  right = 0;
  bottom = 0;

  get width(): number {
    return this.right - this.left;
  }

  get height(): number {
    return this.bottom - this.top;
  }

  setEdges(left: number, top: number, right: number, bottom: number): this {
    this.left = left;
    this.top = top;
    this.right = right;
    this.bottom = bottom;
    return this;
  }

  setSize(left: number, top: number, width: number, height: number): this {
    return this.setEdges(left, top, left + width, top + height);
  }

  copy({ left, top, right, bottom }: Rect): this {
    return this.setEdges(left, top, right, bottom);
  }

  /** The right and the bottom edge are outside. */
  contains(x: number, y: number): boolean {
    return containsPoint(x, y, this.left, this.top, this.right, this.bottom);
  }

  /** The point itself when it is inside. */
  nearest({ x, y }: Point): Point {
    const { left, top, right, bottom } = this;
    return { x: Math.max(Math.min(x, right - 1), left), y: Math.max(Math.min(y, bottom - 1), top) };
  }

  /** For fingers, `widen` adds 15 px above and below. */
  containsWithMargin(x: number, y: number, widen: boolean): boolean {
    const margin = widen && this.top < this.bottom ? 15 : 0;
    return containsPoint(x, y, this.left, this.top - margin, this.right, this.bottom + margin);
  }
}

export function containsPoint(
  x: number,
  y: number,
  left: number,
  top: number,
  right: number,
  bottom: number,
): boolean {
  return left < right && top < bottom && left <= x && x < right && top <= y && y < bottom;
}

export function distance(x1: number, y1: number, x2: number, y2: number): number {
  return Math.hypot(x2 - x1, y2 - y1);
}

/** How far the first two fingers are apart, in CSS pixels. */
export function touchDistance(touches: ArrayLike<{ clientX: number; clientY: number }>): number {
  const [first, second] = [touches[0], touches[1]];
  return distance(first.clientX, first.clientY, second.clientX, second.clientY);
}

/** Where the line through points 1 and 2 meets the line through 3 and 4; NaN for parallel lines. */
export function lineIntersection(
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  x3: number,
  y3: number,
  x4: number,
  y4: number,
): Point {
  const determinant = (x1 - x2) * (y3 - y4) - (y1 - y2) * (x3 - x4);
  if (determinant === 0) return { x: NaN, y: NaN };
  const first = x1 * y2 - y1 * x2;
  const second = x3 * y4 - y3 * x4;
  return {
    x: (first * (x3 - x4) - (x1 - x2) * second) / determinant,
    y: (first * (y3 - y4) - (y1 - y2) * second) / determinant,
  };
}

export function yOnLine(x: number, x1: number, y1: number, x2: number, y2: number): number {
  const slope = (y1 - y2) / (x1 - x2);
  return slope * x + (y1 - slope * x1 + (y2 - slope * x2)) / 2;
}

/** Whether the point is on the way from 1 to 2; a detour of less than `tolerance` counts. */
export function isOnSegment(
  x: number,
  y: number,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  tolerance = 1,
): boolean {
  const detour = distance(x1, y1, x, y) + distance(x2, y2, x, y) - distance(x1, y1, x2, y2);
  return Math.abs(detour) < tolerance;
}

/** The sign tells the side of the line on which the point lies. */
export function signedDistanceToLine(
  x: number,
  y: number,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
): number {
  return ((y1 - y) * (x2 - x1) - (x1 - x) * (y2 - y1)) / distance(x1, y1, x2, y2);
}

/** Puts a line of 1 px onto the pixel that holds the coordinate. */
export function pixelCentre(coordinate: number): number {
  return Math.trunc(coordinate) - 0.5;
}
