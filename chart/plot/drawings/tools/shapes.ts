import type { Point } from '../../../ground/draw/geometry';
import { TAGuideAnchor, type TAAnchor } from '../anchors';
import {
  angleOf,
  between,
  boxOf,
  cornersOf,
  distanceToBox,
  midpoint,
  nearest,
  pointFrom,
  rounded,
  sideOf,
} from '../figures';
import type { Pen } from '../pen';
import { TAMode } from '../ta-mode';
import { TAObject } from '../ta-object';

export class TARect extends TAObject {
  protected get corners(): Point[] {
    return cornersOf(boxOf(this.segment())).map(rounded);
  }

  protected drawObject(pen: Pen): void {
    const { corners } = this;
    pen.polygon(corners).stroke(this.style);
    this.drawAnchors(pen);
    pen.polygon(corners).fill(this.readFill());
  }

  protected hitDistance(point: Point): number {
    return distanceToBox(point, this.segment());
  }
}

/** From the edge between `a` and `b`. Only what lies between the medians from its ends, and on its side of `c`, counts. */
export function edgeDistance(point: Point, [a, b, c]: readonly Point[], lineWidth: number): number {
  const isBetween = sideOf(point, [a, midpoint(b, c)]) * sideOf(point, [b, midpoint(a, c)]) < 0;
  const height = sideOf(point, [a, b]);
  if (!isBetween || height / sideOf(c, [a, b]) >= 1) return Infinity;
  return Math.max(Math.abs(height) - Math.max(lineWidth / 2, 1), 0);
}

export class TATriangle extends TAObject {
  override isVisible(firstBar: number, lastBar: number): boolean {
    return this.spans(firstBar, lastBar);
  }

  protected drawObject(pen: Pen): void {
    for (const from of [0, 1, 2]) pen.line(this.segment(from, (from + 1) % 3), this.style);
    pen.polygon(this.points).fill(this.readFill());
    this.drawAnchors(pen);
  }

  protected hitDistance(point: Point): number {
    const [a, b, c] = this.points;
    const edges = [
      [a, b, c],
      [a, c, b],
      [c, b, a],
    ];
    return nearest(edges.map((corners) => edgeDistance(point, corners, this.style.width)));
  }
}

/** A curve over the chord between anchors 0 and 1, as high as anchor 2 is from it. */
abstract class TACurve extends TAObject {
  protected override createAnchor(index: number): TAAnchor {
    const [from, to] = this.anchors;
    return index < 2 ? super.createAnchor(index) : new TAGuideAnchor(this.pane, from, to);
  }

  /** `height` is positive above a chord that runs rightwards, and no number while its ends coincide. */
  protected get chord(): { centre: Point; angle: number; half: number; height: number } {
    const ends = this.segment();
    const height = sideOf(this.anchors[2].point, ends);
    return { centre: midpoint(...ends), angle: angleOf(ends), half: between(...ends) / 2, height };
  }
}

export class TAEllipse extends TACurve {
  /** It has no width until anchor 2 is placed. */
  override onAnchorMoved(anchor: TAAnchor): void {
    const guide = this.anchors[2];
    if (anchor !== guide && guide.mode === TAMode.DRAWING) guide.moveTo(this.chord.centre);
    this.deriveAnchors();
  }

  /** Anchor 2 slides along the chord to the end of the other axis, which leaves the shape as it is at every zoom. */
  protected override deriveAnchors(): void {
    const { centre, angle, height } = this.chord;
    if (!Number.isFinite(height)) return;
    this.anchors[2].moveTo(pointFrom(centre, angle, 0, -height));
    this.anchors[3].moveTo(pointFrom(centre, angle, 0, height));
  }

  protected drawObject(pen: Pen): void {
    const { canvas } = pen;
    const { centre, angle, half, height } = this.chord;
    canvas.isolate(() => {
      canvas.rotateAbout(angle, centre.x, centre.y);
      canvas.ellipse(centre.x - half, centre.y - height, 2 * half, 2 * height);
      pen.fill(this.readFill()).stroke(this.style);
    });
    this.drawAnchors(pen);
  }

  /** To where the ray from the centre through the point meets it, along the axis on which that is farther. */
  protected hitDistance(point: Point): number {
    const { centre, angle, half, height } = this.chord;
    const own = pointFrom({ x: 0, y: 0 }, -angle, point.x - centre.x, point.y - centre.y);
    const [x, y, other] = [own.x, own.y, height].map(Math.abs);
    const phase = Math.atan2(half * y, other * x);
    const gaps = [half * Math.cos(phase) - x, other * Math.sin(phase) - y];
    return Math.max(...gaps.map((gap) => Math.abs(Math.abs(gap) - this.style.width)));
  }
}

const ARC_PIECES = 20;

/** A parabola. */
export class TAArc extends TACurve {
  protected drawObject(pen: Pen): void {
    pen.trace(this.curve).fill(this.readFill()).stroke(this.style);
    this.drawAnchors(pen);
  }

  /** To the piece that lies in the point's direction from the middle of the chord. */
  protected hitDistance(point: Point): number {
    const { chord, curve } = this;
    const toPieces = curve.slice(1).map((to, i) => {
      const from = curve[i];
      const isInside = (end: Point) =>
        sideOf(point, [chord.centre, end]) * sideOf(midpoint(from, to), [chord.centre, end]) >= 0;
      return isInside(from) && isInside(to) ? Math.abs(sideOf(point, [from, to])) : Infinity;
    });
    return chord.height ? nearest(toPieces) : Infinity;
  }

  private get curve(): Point[] {
    const { centre, angle, half, height } = this.chord;
    if (Number.isNaN(height)) return [];
    return Array.from({ length: ARC_PIECES + 1 }, (_, i) => {
      const share = (2 * i) / ARC_PIECES - 1;
      return pointFrom(centre, angle, share * half, (share ** 2 - 1) * height);
    });
  }
}
