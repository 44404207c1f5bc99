import type { DrawingCanvas } from '../draw/drawing-canvas';
import type { XYChart } from '../panes/xy-chart';

/** Where the cursor stands on a layer: the column, and the bar as a place after the first one in view. */
interface ChartCursor {
  readonly name: string;
  x: number;
  offset: number;
}

/** The crosshair of a pane. */
export class CursorOverlay {
  shown = false;
  cursorX = 0;
  cursorY = 0;
  /** The column that was drawn last; the data box shows its bar. */
  crosshairX = 0;
  private readonly cursors: ChartCursor[] = [];

  constructor(protected readonly pane: XYChart) {}

  addCursor(name: string): void {
    if (name) this.cursors.push({ name, x: 0, offset: 0 });
  }

  setCursorByName(name: string, x: number, offset: number): void {
    for (const cursor of this.cursors) if (cursor.name === name) Object.assign(cursor, { x, offset });
  }

  setCursorX(x: number): void {
    this.cursorX = x;
    const [first] = this.cursors;
    if (!first) return;
    first.x = x;
    first.offset = this.pane.timeAxis.barUnderX(x) - this.pane.firstBar;
  }

  setCursorY(y: number): void {
    this.cursorY = y;
  }

  draw(_canvas: DrawingCanvas): void {}
}
