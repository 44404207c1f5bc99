import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { HoveredObject } from '../hovered-object';
import type { Legend } from '../legends/legend';
import type { LayerDrawingContext } from './drawing-context';

/** An anchor of a drawing tool, which may be drawn onto the price it comes close to. */
export interface SnappingAnchor {
  getBar(): number;
  getX(): number;
  getY(): number;
  setPrice(price: number): void;
}

/** Something that a pane draws from data: it has a share in the pane's scale, its legend and its cursor. */
export abstract class DataLayer {
  /** None when the layer's values show nowhere. */
  legend: Legend | null = null;

  /** `key` is the indicator's, or the name of the settings group. */
  constructor(readonly key: string) {}

  abstract draw(canvas: DrawingCanvas, context: LayerDrawingContext): void;

  /** The pointer went down somewhere on the chart. */
  onPointerDown(): void {}

  /** The side of the price axis that the layer is drawn against. */
  abstract getAxisIndex(): number;
  /** NaN when there is no value in so many bars from `first` on, or none that should be in view. */
  abstract minValue(first: number, count: number): number;
  abstract maxValue(first: number, count: number): number;
  /** `leftBar` and `rightBar` are the neighbours that the pointer stands between. */
  abstract hitTest(
    bar: number,
    leftBar: number,
    rightBar: number,
    x: number,
    y: number,
  ): HoveredObject | null;
  /** -1 is no bar. */
  abstract updateLegendValue(bar: number): void;
  abstract setPlaceholderCount(count: number): void;
  /** Whether the anchor was close enough. */
  abstract snapAnchor(anchor: SnappingAnchor): boolean;
  /** Live prices changed the last bar or opened a new one. */
  abstract recompute(): void;
}
