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
  onClick?(x: number, y: number): void;
  readonly dragHandler?: DragHandler;
}

/** Carries the drag of something hovered. */
export interface DragHandler {
  /** False when it can't be dragged from there. */
  startDrag(x: number, y: number): boolean;
  drag(x: number, y: number): 'HORIZONTAL' | 'VERTICAL' | null;
}
