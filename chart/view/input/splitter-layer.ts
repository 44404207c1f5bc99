import { px } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { containsPoint, type Rect } from '../../ground/draw/geometry';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import { Path } from '../../ground/draw/path';
import { ChartMode } from '../../ground/enums';
import type { MotionEvent, MotionPointer } from '../../ground/motion-event';
import { chartSetting } from '../../model/settings/chart-setting';
import type { PropertiesStore } from '../../model/settings/properties-store';
import type { Panes } from '../panes/layout';
import type { XYChart } from '../panes/xy-chart';
import type { Redraw } from '../picture';

export interface SplitterChart extends Panes {
  readonly settings: PropertiesStore;
  readonly mode: ChartMode;
  readonly picture: Redraw;
  /** The panes have other shares of the height. */
  keepHeights(): void;
}

/** A boundary that a pointer holds: the upper one of the pane with this index. */
interface Held {
  readonly pane: number;
  y: number;
}

/** Panes never get closer than this to one another. */
const leastHeight = () => px(32);

const paint = new Paint();

/** The boundaries above the panes of indicators, which can be dragged. The panes follow when they are released. */
export class SplitterLayer {
  /** By the number of the pointer that holds it. */
  private readonly held = new Map<number, Held>();

  constructor(private readonly chart: SplitterChart) {}

  /** Whether a pointer is on a boundary. Where they are to be dragged, that includes their handles. */
  hitTest({ pointers, isTouch }: MotionEvent): boolean {
    const reach = px(28);
    const hasHandles = this.chart.mode === ChartMode.CHART_MODE_SPLITTER;
    return pointers.some((pointer) =>
      this.chart.panes.some(({ plotRect }) => {
        const { left, top, width } = plotRect;
        const [above, height] = isTouch ? [reach >> 1, reach] : [0, px(2)];
        return (
          containsPoint(pointer.x, pointer.y, left, top - above, left + width, top - above + height) ||
          (hasHandles && isOnHandle(pointer, plotRect, reach + px(1)))
        );
      }),
    );
  }

  start({ pointers, isTouch }: MotionEvent): void {
    for (const pointer of pointers) {
      const index = this.chart.panes.findIndex(({ plotRect }) => {
        const { left, top, right } = plotRect;
        const isOnLine = containsPoint(pointer.x, pointer.y, left, top - px(6), right, top + px(6));
        return isOnHandle(pointer, plotRect, px(28) - px(1)) || (!isTouch && isOnLine);
      });
      const isFree = [...this.held.values()].every(({ pane }) => pane !== index);
      if (index < 0 || !isFree) continue;
      this.held.set(pointer.id, { pane: index, y: Math.round(this.chart.panes[index].plotRect.top) });
    }
    this.chart.picture.requestRedraw();
  }

  /** A boundary stops short of its neighbours. */
  move({ pointers }: MotionEvent): void {
    const { mainPane, panes } = this.chart;
    for (const { id, y } of pointers) {
      const held = this.held.get(id);
      if (!held) continue;
      const highest = (this.topOf(held.pane - 1) ?? mainPane?.plotRect.top ?? 0) + leastHeight();
      const lowest = (this.topOf(held.pane + 1) ?? panes[held.pane].plotRect.bottom) - leastHeight();
      if (highest <= lowest) held.y = Math.max(Math.min(y, lowest), highest);
    }
    this.chart.picture.requestRedraw();
  }

  /** Gives the panes on both sides their new shares of the height. */
  end({ pointers }: MotionEvent): void {
    const { panes } = this.chart;
    const released = pointers.filter(({ id }) => this.held.has(id));
    for (const { id } of released) {
      const { pane, y } = this.held.get(id)!;
      this.held.delete(id);
      const up = panes[pane].plotRect.top - y;
      panes[pane].heightFraction *= 1 + up / panes[pane].plotRect.height;
      if (pane > 0) panes[pane - 1].heightFraction *= 1 - up / panes[pane - 1].rect.height;
    }
    if (released.length) this.chart.keepHeights();
  }

  /** The boundaries stay where they were. */
  cancel(): void {
    this.held.clear();
    this.chart.picture.requestRedraw();
  }

  /** Fingers get handles to see; the mouse finds the boundary without. */
  draw(canvas: DrawingCanvas, forTouch: boolean): void {
    const { panes, settings } = this.chart;
    if (forTouch) for (const { rect } of panes) this.drawHandle(canvas, rect);
    paint.style = PaintStyle.FILL;
    paint.setColor(settings.getSettingColor(chartSetting.text));
    for (const { y } of this.held.values()) canvas.drawRect(0, y, canvas.width, y + px(2), paint);
  }

  private topOf(index: number): number | undefined {
    const held = [...this.held.values()].find(({ pane }) => pane === index);
    return held?.y ?? (this.chart.panes[index] as XYChart | undefined)?.plotRect.top;
  }

  private drawHandle(canvas: DrawingCanvas, rect: Rect): void {
    const { settings } = this.chart;
    const size = px(14);
    const x = rect.left + (rect.width - px(66)) / 2;
    const top = rect.top - size - px(1);
    const radius = (5 * size) / 4;
    const row = (twelfths: number) => Math.round(top + (twelfths * size) / 12);
    const arrow = (tip: number, base: number) =>
      new Path()
        .moveTo(x, row(tip))
        .lineTo(x + size / 3, row(base))
        .lineTo(x - size / 3, row(base));

    const color = settings.getSettingColor(chartSetting.axis);
    Object.assign(paint, { style: PaintStyle.FILL_AND_STROKE, strokeColor: color });
    paint.fillColor = settings.getSettingColor(chartSetting.margin);
    canvas.drawEllipse(x - radius, top, 2 * radius, 2 * radius, paint);
    Object.assign(paint, { style: PaintStyle.FILL, fillColor: color });
    canvas.drawPath(arrow(6, 11), paint);
    canvas.drawPath(arrow(23, 18), paint);
  }
}

/** The square around the middle of the boundary, which begins so far above it. */
function isOnHandle({ x, y }: MotionPointer, { left, top, width }: Rect, above: number): boolean {
  const size = px(28);
  const start = left + Math.trunc((width - px(66) - size) / 2);
  return containsPoint(x, y, start, top - above, start + 2 * size, top - above + 2 * size);
}
