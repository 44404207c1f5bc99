/*
 * Draws the ideas of the visible bars as coloured squares and finds the one under the pointer.
 * Painting and hit testing both take their places from `marksAt`, so the pointer meets what was
 * painted. `hitTest` remembers the idea that it found, and the next `draw` gives that one its
 * darker outline.
 */
import type { DrawingCanvas } from '../draw/drawing-canvas';
import { containsPoint } from '../draw/geometry';
import type { LayerDrawingContext } from '../layers/drawing-context';
import type { XYChart } from '../panes/xy-chart';

export enum IdeaType {
  Long,
  Short,
  Flat,
}

export interface Idea {
  readonly type: IdeaType;
}

/** An idea with the middle of its square, in device pixels. */
export interface IdeaMark {
  readonly idea: Idea;
  readonly x: number;
  readonly y: number;
}

/** Fill, and the outline under the pointer. */
const COLORS: Record<IdeaType, [string, string]> = {
  [IdeaType.Long]: ['#379343', 'rgb(65,111,72)'],
  [IdeaType.Short]: ['#F25958', 'rgb(140,54,54)'],
  [IdeaType.Flat]: ['#FFAB24', 'rgb(255,172,33)'],
};

/** Ideas of other traders, as squares below a bar's low when they buy and above its high otherwise. */
export class IdeasLayer {
  private hovered: Idea | null = null;

  /** `ideas` are kept by the time of their bar, in seconds. */
  constructor(
    private readonly pane: XYChart,
    private readonly ideas: ReadonlyMap<number, readonly Idea[]>,
  ) {}

  draw(canvas: DrawingCanvas, { firstBar, lastBar }: LayerDrawingContext): void {
    const size = this.squareSize;
    canvas.save();
    for (let bar = lastBar; bar >= firstBar; bar--) {
      for (const { idea, x, y } of this.marksAt(bar)) {
        const [fill, outline] = COLORS[idea.type];
        canvas.setFillColor(fill);
        canvas.setStrokeColor(idea === this.hovered ? outline : fill);
        canvas.fillRect(x - size / 2, y - size / 2, size, size);
        canvas.strokeRect(x - size / 2, y - size / 2, size, size);
      }
    }
    canvas.restore();
  }

  hitTest(bar: number, x: number, y: number): IdeaMark | null {
    // The square reacts one pixel beyond its edges.
    const reach = this.squareSize / 2 + 1;
    const hit = this.marksAt(bar).find((mark) =>
      containsPoint(x, y, mark.x - reach, mark.y - reach, mark.x + reach, mark.y + reach),
    );
    // Ideas are compared by identity, so moving within one square asks for no repaint. This must
    // come before the new idea is stored, or no change would be seen.
    if (this.hovered !== (hit?.idea ?? null)) this.pane.chart.invalidate();
    this.hovered = hit?.idea ?? null;
    return hit ?? null;
  }

  private get squareSize(): number {
    return Math.max(this.pane.segmentWidth.segment, 2);
  }

  private marksAt(bar: number): IdeaMark[] {
    const { chart, priceAxis, store, timeAxis } = this.pane;
    const size = this.squareSize;
    // Measured to the middle of the square, so at least 8 pixels stay free beside the bar: size 4
    // gives 8 + 2 = 10, size 20 gives 20 + 10 = 30.
    const distance = Math.max(size, 8) + size / 2;
    let below = priceAxis.valueToY(store.lowData[bar]) + distance;
    let above = priceAxis.valueToY(store.highData[bar]) - distance;
    // Several ideas of one bar are stacked away from it, with a gap of one square between them.
    // `Short` and `Flat` share the stack above.
    return (this.ideas.get(chart.getBarTime(bar)) ?? []).map((idea) => {
      const isBelow = idea.type === IdeaType.Long;
      const mark = { idea, x: timeAxis.barToX(bar), y: isBelow ? below : above };
      if (isBelow) below += 2 * size;
      else above -= 2 * size;
      return mark;
    });
  }
}
