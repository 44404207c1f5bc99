/*
 * Draws ideas as coloured squares beside their bars and reacts to the pointer on them. `marksAt`
 * works out the squares of one bar from the axes at that moment, and both `draw` and `hitTest` use
 * it, so what is seen and what is hit stay in line. `hitTest` keeps the idea under the pointer:
 * `draw` reads it for the outline, and the object that `hitTest` answers with shows its preview or
 * opens it.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { containsPoint, type Point } from '../../ground/draw/geometry';
import { thrownValue } from '../../ground/log/stack-trace';
import type { PriceAxis } from '../../model/axes/price-axis';
import type { TimeAxis } from '../../model/axes/time-axis';
import type { HLOCDataSource } from '../../model/data/price-store';
import { IdeaType, type Idea } from '../../model/ideas';
import type { HoveredObject } from '../hovered-object';
import type { LayerDrawingContext } from '../layers/drawing-context';
import type { PlotChart } from '../plot-chart';

interface IdeasPane {
  readonly priceAxis: PriceAxis;
  readonly timeAxis: TimeAxis;
  readonly store: HLOCDataSource;
}

/** An idea with the middle of its square, in device pixels. */
interface IdeaMark {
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
  /**
   * Replaced at each hit test, so its position is that of the latest one; the preview is placed by
   * it.
   */
  private hovered: IdeaMark | null = null;
  /** The same for as long as the pointer stays on one idea. */
  private hoveredObject: HoveredObject | null = null;

  /** `ideas` are kept by the time of their bar, in seconds. */
  constructor(
    private readonly pane: IdeasPane,
    private readonly chart: PlotChart,
    private readonly ideas: ReadonlyMap<number, readonly Idea[]>,
  ) {}

  draw(canvas: DrawingCanvas, { firstBar, lastBar }: LayerDrawingContext): void {
    const size = this.squareSize;
    canvas.save();
    for (let bar = lastBar; bar >= firstBar; bar--) {
      for (const { idea, x, y } of this.marksAt(bar)) {
        const [fill, outline] = COLORS[idea.type];
        canvas.setFillColor(fill);
        canvas.setStrokeColor(idea === this.hovered?.idea ? outline : fill);
        canvas.fillRect(x - size / 2, y - size / 2, size, size);
        canvas.strokeRect(x - size / 2, y - size / 2, size, size);
      }
    }
    canvas.restore();
  }

  hitTest(bar: number, x: number, y: number): HoveredObject | null {
    // The target is a pixel larger on each side than the square.
    const reach = this.squareSize / 2 + 1;
    const hit = this.marksAt(bar).find((mark) =>
      containsPoint(x, y, mark.x - reach, mark.y - reach, mark.x + reach, mark.y + reach),
    );
    // Ideas are compared and not marks, because `marksAt` makes new marks at every call. Only a
    // change asks for a new picture and a new object.
    if (hit?.idea !== this.hovered?.idea) {
      this.hoveredObject = hit
        ? { onEnter: (toPage) => this.showIdeaPreview(toPage), onClick: () => this.open(hit.idea) }
        : null;
      this.chart.picture.invalidate();
    }
    this.hovered = hit ?? null;
    return this.hoveredObject;
  }

  private showIdeaPreview(toPage: (point: Point) => Point): void {
    const { environment } = this.chart;
    if (!this.hovered) return;
    const { x, y } = toPage(this.hovered);
    // A preview that fails is only logged, so it does not break the handling of the pointer.
    try {
      environment.showIdea(this.hovered.idea, x, y);
    } catch (failure) {
      environment.getLogger().debug(`showIdeaPreviewHover: ${thrownValue(failure).message}`);
    }
  }

  private open(idea: Idea): void {
    this.chart.environment.openIdea(idea);
    this.chart.environment.trackEvent('CalculatedIdea click');
  }

  private get squareSize(): number {
    // Squares keep a size of 2 when the bars are narrower than that.
    return Math.max(this.pane.timeAxis.segmentWidth.segment, 2);
  }

  private marksAt(bar: number): IdeaMark[] {
    const { priceAxis, store, timeAxis } = this.pane;
    const size = this.squareSize;
    const distance = Math.max(size, 8) + size / 2;
    // Rows grow downwards. At size 4 the distance is 8 + 2 = 10, so for a low at row 200 the buys
    // stand at 210, 218 and 226, with the size of one square free between them.
    let below = priceAxis.valueToY(store.lowData[bar]) + distance;
    let above = priceAxis.valueToY(store.highData[bar]) - distance;
    // A bar whose time has no entry in the map gets no marks.
    return (this.ideas.get(timeAxis.getBarTime(bar)) ?? []).map((idea) => {
      const isBelow = idea.type === IdeaType.Long;
      const mark = { idea, x: timeAxis.barToX(bar), y: isBelow ? below : above };
      if (isBelow) below += 2 * size;
      else above -= 2 * size;
      return mark;
    });
  }
}
