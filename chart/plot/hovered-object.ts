import type { Point } from '../ground/draw/geometry';

/** The parts of the main series' settings; each has a page of its own in the chart's dialog. */
export enum ChartPropertiesTab {
  Annotations,
  Chart,
  Volume,
  Candles,
  Bar,
  Line,
  Area,
}

/** What is under the pointer, as whoever drew it describes it. */
export interface HoveredObject {
  readonly mainSeries?: ChartPropertiesTab;
  /** The additional instrument whose series it is. */
  readonly additionalSymbol?: string;
  readonly indicatorKey?: string;
  /** An order or a deal. */
  readonly isTradingObject?: boolean;
  /** The mouse came onto it. `toPage` tells where a point of the chart is on the page, in CSS pixels. */
  onEnter?(toPage: (point: Point) => Point): void;
  onClick?(x: number, y: number): void;
  readonly dragHandler?: DragHandler;
}

/** Carries the drag of something hovered. */
export interface DragHandler {
  /** Whether the mouse is where it can be taken hold of. */
  contains(x: number, y: number): boolean;
  /** False when it can't be dragged from there. */
  startDrag(x: number, y: number): boolean;
  drag(x: number, y: number): 'HORIZONTAL' | 'VERTICAL' | null;
}

/** Whoever carries drags hears of the release of each pointer that moved, also when it held nothing. */
export interface PointerRelease {
  onPointerUp(x: number, y: number): void;
  /** The system took the pointer away: what it held goes back, and nobody is told. */
  onPointerCancel(): void;
}
