import type { DrawingCanvas } from '../draw/drawing-canvas';
import type { XYChart } from '../panes/xy-chart';

/** The distance between two points of a pane. */
export class RulerOverlay {
  constructor(protected readonly pane: XYChart) {}

  setPoint(_index: 0 | 1, _x: number, _y: number, _activePane: XYChart): void {}

  reset(): void {}

  draw(_canvas: DrawingCanvas): void {}
}
