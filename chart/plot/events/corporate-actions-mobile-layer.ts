/*
 * Draws the touch version of the event markers: a coloured shape with a letter in it, and a
 * vertical line above the hovered one. The base class places the markers, tests hits against
 * `size`, and calls `drawMarker` and `onEventClick` when needed. Both find their `Look` through
 * `lookOf`, so the kind that is drawn is also the kind that the page is told of.
 */
import type { ShownEvent } from '../../api';
import { px } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import { HistoryTableItemType, type CorporateEventTableItem } from '../../model/corporate-events';
import { EventMarkersLayer, type EventMarker } from './event-markers-layer';

interface Look {
  /** As the page knows it. */
  readonly type: ShownEvent['type'];
  readonly label: 'dividendLabel' | 'splitLabel' | 'earningsLabel';
  readonly color: string;
  readonly hoveredColor: string;
  /** Draws the shape around its middle. */
  fill(canvas: DrawingCanvas, x: number, y: number, color: string): void;
}

/** From the middle, in CSS pixels. */
const OCTAGON = [
  [-3, 10],
  [3, 10],
  [10, 3],
  [10, -3],
  [3, -10],
  [-3, -10],
  [-10, -3],
  [-10, 3],
] as const;

const dividend: Look = {
  type: 'dividends',
  label: 'dividendLabel',
  color: 'rgb(55,127,236)',
  hoveredColor: 'rgb(50,114,212)',
  fill(canvas, x, y, color) {
    canvas.setFillColor(color);
    canvas.beginPath();
    canvas.circlePath(x, y, px(10));
    canvas.fill();
  },
};

const split: Look = {
  type: 'splits',
  label: 'splitLabel',
  color: 'rgb(236,191,55)',
  hoveredColor: 'rgb(212,172,50)',
  fill(canvas, x, y, color) {
    canvas.setFillColor(color);
    canvas.beginPath();
    for (const [dx, dy] of OCTAGON) canvas.lineTo(x + px(dx), y + px(dy));
    canvas.fill();
  },
};

const earnings: Look = {
  type: 'earnings',
  label: 'earningsLabel',
  color: 'rgb(67,167,15)',
  hoveredColor: 'rgb(60,150,14)',
  fill: (canvas, x, y, color) => canvas.drawRoundedRect(x - px(9), y - px(9), px(18), px(18), 5, color),
};

const text = Object.assign(new Paint(), {
  style: PaintStyle.FILL,
  fillColor: 'white',
  fontFamily: 'Arial',
  textAlign: 'center',
});

/**
 * Whatever is neither a dividend nor a split counts as earnings, so a new kind would silently get
 * that look.
 */
function lookOf({ kind }: CorporateEventTableItem): Look {
  if (kind === HistoryTableItemType.Dividend) return dividend;
  return kind === HistoryTableItemType.Split ? split : earnings;
}

/** Markers for fingers, with the page's own letters. The page hears of a tap and tells more. */
export class CorporateActionsMobileLayer extends EventMarkersLayer {
  /**
   * The base class stacks by `step` and hits by both. A shape reaches from 2 to 22 above its
   * baseline, and the next baseline is 22 higher, so stacked shapes keep a gap of 2.
   */
  protected get size() {
    return { step: px(22), reach: px(10) };
  }

  protected drawMarker(canvas: DrawingCanvas, { item, x, baseline }: EventMarker, isHovered: boolean): void {
    const look = lookOf(item);
    const middle = baseline - px(12);
    // Stops at 11 above the middle, just clear of shapes that reach 10, and keeps the normal
    // colour while the shape darkens.
    if (isHovered) this.drawColumn(canvas, x, middle - px(11), look.color);
    canvas.beginShapes();
    look.fill(canvas, x, middle, isHovered ? look.hoveredColor : look.color);
    text.fontSize = px(14);
    canvas.drawText(this.chart.events.current[look.label], x, middle + px(5), text, px(17));
  }

  protected onEventClick(item: CorporateEventTableItem): void {
    const { type } = lookOf(item);
    this.chart.events.show({ id: item.id ?? '', type });
  }
}
