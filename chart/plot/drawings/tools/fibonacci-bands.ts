import { DrawUtils } from '../../../ground/draw/constants';
import type { Point } from '../../../ground/draw/geometry';
import type { TAAnchor } from '../anchors';
import { angleOf, distanceToLine, nearest, pointAt, RAY, rounded, SEGMENT, type Segment } from '../figures';
import { dashed, type Pen } from '../pen';
import { TAFibonacciBase } from './fibonacci-levels';

/** From a level's line up to its labels. */
const LABEL_DY = 4;

/** Parallel levels with a filled band between each two, the price at their left end and the percent at the right. */
abstract class TAFibonacciBands extends TAFibonacciBase {
  override isVisible(firstBar: number, lastBar: number): boolean {
    return this.extendRight || this.spans(firstBar, lastBar);
  }

  /** From its left end to its right one, as far as the anchors reach. */
  protected abstract levelLine(value: number): Segment;
  /** The part of a level's line that is drawn; none when it lies beside the plot. */
  protected abstract shownLine(line: Segment, pen: Pen): Segment | null;

  protected get extendRight(): boolean {
    return this.node.flag('n4.m2');
  }

  protected drawLevels(pen: Pen): void {
    const { node, pane, style, visibleLevels } = this;
    const alpha = node.number('f4.q4') ?? 0;
    const labelDx = 0.75 * DrawUtils.GAP;
    const lines = visibleLevels.map(({ value }) => this.shownLine(this.levelLine(value), pen));
    pen.font();
    visibleLevels.forEach(({ color, percent }, i) => {
      const [line, next] = [lines[i], lines.at(i + 1)];
      if (!line) return;
      const [left, right] = line;
      // a band has the colour of the higher of its two levels
      if (next) pen.band(line, next, { color: visibleLevels[i + 1].color, alpha });
      pen.line(line, { ...style, color });
      const label = (text: string, x: number, y: number, ahead?: number) =>
        pen.writeTurned(text, rounded({ x, y: y - LABEL_DY }), angleOf(line), style.color, ahead);
      if (node.flag('n4.x2'))
        label(pane.formatValue(pane.priceAxis.yToValue(right.y)), left.x + labelDx, left.y);
      if (node.flag('n4.m4')) label(percent, right.x - 2 * labelDx, right.y, -pen.measure(percent));
    });
  }
}

/** The retracement: level 0 lies at anchor 1 and level 1 at anchor 0, unless it is reversed. */
export class TAFibonacci extends TAFibonacciBands {
  protected levelLine(value: number): Segment {
    const [base, far] = this.node.flag('n4.r4') ? this.segment(0, 1) : this.segment(1, 0);
    const y = base.y + value * (far.y - base.y);
    return [
      { x: Math.min(base.x, far.x), y },
      { x: Math.max(base.x, far.x), y },
    ];
  }

  /** It ends at the edges of the plot, so that its labels stay in view. */
  protected shownLine([{ x, y }, end]: Segment, { plot }: Pen): Segment | null {
    const left = Math.max(x, plot.left);
    const right = this.extendRight ? plot.right : Math.min(end.x, plot.right);
    if (left > right) return null;
    return [
      { x: left, y },
      { x: right, y },
    ];
  }

  protected drawObject(pen: Pen): void {
    try {
      this.drawLevels(pen);
    } catch (failure) {
      this.site.chart.environment.getLogger().error('TAFibonaccii drawObject: ', failure);
    }
    pen.line(this.segment(), dashed(this.style));
    this.drawAnchors(pen);
  }

  protected hitDistance(point: Point): number {
    const toLevels = this.visibleLevels.map(({ value }) => {
      const [left, right] = this.levelLine(value);
      if (!this.extendRight) return distanceToLine(point, [left, right]);
      return distanceToLine(point, [left, { x: left.x + 1, y: left.y }], RAY);
    });
    return nearest([...toLevels, distanceToLine(point, this.segment())]);
  }
}

/** Level 1 runs through anchors 0 and 1, and this one through anchor 2. */
const THIRD_ANCHOR_LEVEL = 0.618;

/** Anchors 1 and 2 share a bar. */
export class TAFibonacciChannel extends TAFibonacciBands {
  /** From the price of anchor 1 to that of anchor 2. */
  private offset = 0;

  override onAnchorMoved(anchor: TAAnchor): void {
    const [, end, third] = this.anchors;
    if (anchor === end) third.place(end.getBar(), end.getPrice() + this.offset);
    if (anchor === third) end.setBar(third.getBar());
    this.takeOffset();
  }

  protected override loadOptions(): void {
    super.loadOptions();
    this.takeOffset();
  }

  protected levelLine(value: number): Segment {
    const [start, end, third] = this.points;
    const dy = ((1 - value) * (third.y - end.y)) / (1 - THIRD_ANCHOR_LEVEL);
    const [left, right] = start.x < end.x ? [start, end] : [end, start];
    return [
      { x: left.x, y: left.y + dy },
      { x: right.x, y: right.y + dy },
    ];
  }

  protected shownLine(line: Segment, { plot }: Pen): Segment | null {
    const [left, right] = line;
    if (!this.extendRight || left.x === right.x) return line;
    return left.x < plot.right ? [left, pointAt(plot.right, line)] : null;
  }

  protected drawObject(pen: Pen): void {
    this.drawLevels(pen);
    this.drawAnchors(pen);
  }

  protected hitDistance(point: Point): number {
    const extension = this.extendRight ? RAY : SEGMENT;
    return nearest(
      this.visibleLevels.map(({ value }) => distanceToLine(point, this.levelLine(value), extension)),
    );
  }

  private takeOffset(): void {
    this.offset = this.anchors[2].getPrice() - this.anchors[1].getPrice();
  }
}
