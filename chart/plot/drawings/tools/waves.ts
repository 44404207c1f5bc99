/*
 * Draws zigzag patterns with labelled vertices: Elliott waves, and head and shoulders. TAWave
 * joins neighbouring anchors by legs, which serve both the drawing and the hit test, and writes
 * the labels its subclasses supply. The Elliott classes add only a choice of labels by degree,
 * while head and shoulders puts a filled area and a neckline under the zigzag. During placement
 * the remaining vertices share one position, so labels and the pattern wait until their vertices
 * have left the drawing mode.
 */
import { Color } from '../../../ground/draw/color';
import { isOnSegment, lineIntersection, Rect, type Point } from '../../../ground/draw/geometry';
import type { TAAnchor } from '../anchors';
import { cornersOf, distanceToLine, isInPolygon, nearest, pointAt, rounded, type Segment } from '../figures';
import { solid, type Pen } from '../pen';
import type { LineKeys } from '../stored-drawing';
import { TAMode } from '../ta-mode';
import { TAObject } from '../ta-object';

const VERTEX_RADIUS = 3;

/** At half the intensity. */
function darker(color: string): string {
  // A colour that cannot be parsed counts as black. The shift halves and drops the remainder, so
  // 255 becomes 127.
  const { red, green, blue } = Color.parse(color) ?? new Color(0, 0, 0);
  return `rgb(${red >> 1},${green >> 1},${blue >> 1})`;
}

/** A zigzag through its anchors. */
abstract class TAWave extends TAObject {
  /** From the second vertex on; an empty one is none. */
  protected abstract readonly labels: readonly string[];

  override isVisible(firstBar: number, lastBar: number): boolean {
    return this.spans(firstBar, lastBar);
  }

  /** The vertices that are still to be placed sit on the one whose turn it is. */
  override onAnchorMoved(anchor: TAAnchor): void {
    // Dragging a vertex that is already placed must leave the others where they are.
    if (anchor.mode !== TAMode.DRAWING) return;
    const later = this.anchors.slice(this.anchors.indexOf(anchor));
    for (const vertex of later) vertex.place(anchor.getBar(), anchor.getPrice());
  }

  protected drawObject(pen: Pen): void {
    const { anchors, style } = this;
    this.legs.forEach((leg, i) => {
      pen.line(leg, style);
      this.drawMeasureLabel(pen, anchors[i], anchors[i + 1]);
    });
    this.drawAnchors(pen);
    this.drawLabels(pen);
    if (this.mode !== TAMode.IDLE) return;
    for (const vertex of this.points) pen.ring(vertex, VERTEX_RADIUS, solid(style.color));
  }

  protected hitDistance(point: Point): number {
    return nearest(this.legs.map((leg) => distanceToLine(point, leg)));
  }

  private get legs(): Segment[] {
    // The slice only sets the count, and `i` starts at 0 again: four anchors give the legs 0-1,
    // 1-2 and 2-3.
    return this.anchors.slice(1).map((_, i) => this.segment(i, i + 1));
  }

  /** Below a trough, above any other vertex. */
  private drawLabels(pen: Pen): void {
    const { anchors } = this;
    const { color } = this.style;
    const textColor = darker(color);
    pen.font({ fontSize: 12, textAlign: 'center' });
    this.labels.forEach((label, i) => {
      // Label `i` belongs to vertex `i + 1`, so anchor 0 has none and a wave needs at least one
      // anchor more than it has labels. The last vertex may have no neighbour after it.
      const [before, vertex, after] = [anchors[i], anchors[i + 1], anchors.at(i + 2)];
      if (!label || vertex.mode === TAMode.DRAWING) return;
      // A missing neighbour counts as infinitely high, which leaves the decision to the one
      // before. Prices 10, 7, 9 make a trough at 7; an equal neighbour does not. On the screen y
      // grows downwards, so 18 lies below the vertex and -9 above.
      const isTrough = vertex.getPrice() < Math.min(before.getPrice(), after?.getPrice() ?? Infinity);
      const { x, y } = rounded({ x: vertex.getX(), y: vertex.getY() + (isTrough ? 18 : -9) });
      const half = pen.measure(label) / 2 + (i ? 2 : 4);
      const box = new Rect().setEdges(x - half, y - 11, x + half, y + 4);
      pen.polygon(cornersOf(box)).fill({ color, alpha: 0.5 }).stroke(solid(color), 0.5);
      pen.write(label, x, y, textColor);
    });
  }
}

/** An Elliott wave, whose degree chooses its labels. */
abstract class TAElliottWave extends TAWave {
  protected abstract readonly degrees: Readonly<Record<string, readonly string[]>>;

  protected get labels(): readonly string[] {
    return this.node.choice('y3', this.degrees);
  }

  protected override loadOptions(): void {
    // Looks the degree up once while loading and drops the result; the `labels` getter looks it up
    // again.
    this.node.choice('y3', this.degrees);
  }
}

/**
 * A depth of 2 turns 'i ii' into '((i))' and '((ii))'; a depth of 0 leaves the labels bare.
 */
const bracketed = (labels: string, depth: number) =>
  labels.split(' ').map((label) => '('.repeat(depth) + label + ')'.repeat(depth));

/**
 * The keys are matched against the stored `y3`, so renaming one would cut off the drawings saved
 * with it.
 */
const SEQUENCE_DEGREES = {
  Subminuette: bracketed('i ii iii iv v', 0),
  Minuette: bracketed('i ii iii iv v', 1),
  Minute: bracketed('i ii iii iv v', 2),
  Minor: bracketed('1 2 3 4 5', 0),
  Intermediate: bracketed('1 2 3 4 5', 1),
  Primary: bracketed('1 2 3 4 5', 2),
  Cycle: bracketed('I II III IV V', 0),
  Super_Cycle: bracketed('I II III IV V', 1),
  Grand_Super_Cycle: bracketed('I II III IV V', 2),
};

export class TAWaveSequence extends TAElliottWave {
  protected readonly degrees = SEQUENCE_DEGREES;
}

export class TAWaveCorrection extends TAElliottWave {
  protected readonly degrees = { Minor: ['a', 'b', 'c'], Major: ['A', 'B', 'C'] };
}

const NECKLINE: LineKeys = ['c6.i1', 'c6.j1', 'c6.k1'];
/** How far the neckline goes on past a right shoulder. */
const NECKLINE_EXTENSION = 20;

/** Where the neckline crosses the leg; none when it passes by. */
function crossing([a, b]: Segment, [from, to]: Segment): Point | null {
  // Only the leg limits the result: the neckline counts as endless, and may be met beyond `a` and
  // `b`.
  const point = lineIntersection(a.x, a.y, b.x, b.y, from.x, from.y, to.x, to.y);
  return isOnSegment(point.x, point.y, from.x, from.y, to.x, to.y) ? point : null;
}

/** The neckline runs through the vertices on both sides of the head. */
export class TAHeadAndShoulders extends TAWave {
  /**
   * The empty entries keep the places: 'S1', 'H' and 'S2' fall on anchors 1, 3 and 5.
   */
  protected readonly labels = ['S1', '', 'H', '', 'S2'];

  protected override drawObject(pen: Pen): void {
    // The pattern needs the right shoulder, anchor 5, in its place. It is drawn first, so that the
    // zigzag and its labels lie over it.
    if (this.anchors[5].mode !== TAMode.DRAWING) this.drawPattern(pen);
    super.drawObject(pen);
  }

  protected override hitDistance(point: Point): number {
    const [, shoulder1, neck1, head, neck2, shoulder2] = this.points;
    const [left, right] = this.crossings;
    // A shoulder counts here whenever the neckline crosses its outer leg, whatever its height,
    // which is less strict than the filling in drawPattern.
    const area = [
      ...(left ? [left, shoulder1] : []),
      neck1,
      head,
      neck2,
      ...(right ? [shoulder2, right] : []),
    ];
    return isInPolygon(point, area) ? 0 : super.hitDistance(point);
  }

  private get crossings(): (Point | null)[] {
    return [this.segment(0, 1), this.segment(5, 6)].map((leg) => crossing(this.segment(2, 4), leg));
  }

  /** A shoulder is filled only where it stands above one of its neighbours. */
  private drawPattern(pen: Pen): void {
    const { node } = this;
    const [start, shoulder1, neck1, head, neck2, shoulder2, end] = this.points;
    const neckline: Segment = [neck1, neck2];
    const [left, right] = this.crossings;
    const area = [head, neck2];
    if (!left) area.unshift(neck1);
    else if (shoulder1.y < Math.max(neck1.y, start.y)) area.unshift(left, shoulder1, neck1);
    // The neckline ends where it crosses the last leg, or at the column of the last vertex when it
    // misses that leg. Past a filled shoulder it goes on: a crossing at x 300 gives 320.
    let lastColumn = (right ?? end).x;
    // A smaller y is higher, so the shoulder has to stand above the lower of its two neighbours: y
    // 100 between 90 and 140 passes.
    if (right && shoulder2.y < Math.max(neck2.y, end.y)) {
      area.push(shoulder2, right);
      lastColumn += NECKLINE_EXTENSION;
    }
    pen.polygon(area).fill({ color: node.color('c6.u3'), alpha: node.number('c6.q4') ?? 0 });
    pen.line([left ?? pointAt(start.x, neckline), pointAt(lastColumn, neckline)], node.line(NECKLINE));
  }
}
