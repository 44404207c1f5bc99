import { DrawUtils } from '../../ground/draw/constants';
import { ChartDash, dashForIndex } from '../../ground/draw/dash';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { Point, Rect } from '../../ground/draw/geometry';
import { FONT_FAMILY, Paint, PaintStyle } from '../../ground/draw/paint';
import type { LineStyle } from '../layers/line-style';
import { rounded, type Segment } from './figures';

export interface Fill {
  readonly color: string;
  readonly alpha: number;
}

type Font = Partial<
  Pick<Paint, 'fontSize' | 'fontFamily' | 'bold' | 'italic' | 'textAlign' | 'textBaseline'>
>;

const PLAIN: Required<Omit<Font, 'fontSize'>> = {
  fontFamily: FONT_FAMILY,
  bold: false,
  italic: false,
  textAlign: 'left',
  textBaseline: 'alphabetic',
};

export const solid = (color: string, width = 1): LineStyle => ({ color, width, dash: [] });

/** The looks of a line that only shows how a drawing is laid out. */
export const dashed = (style: LineStyle): LineStyle => ({
  ...style,
  dash: dashForIndex(ChartDash.CHART_DASH_3),
});

/**
 * What the tools draw with. The canvas is moved by half a pixel, so that a thin line between whole numbers is crisp.
 * Strokes and fills go without a paint, which would set the font each time. Lengths that the tools write as plain
 * numbers are device pixels at every ratio.
 */
export class Pen {
  private readonly paint = Object.assign(new Paint(), { style: PaintStyle.FILL });

  constructor(
    readonly canvas: DrawingCanvas,
    readonly plot: Rect,
  ) {}

  /** Takes the half pixel back, for the rest of this drawing. */
  alignToPixels(): void {
    this.canvas.translate(-DrawUtils.HALF_PIXEL_X, -DrawUtils.HALF_PIXEL_Y);
  }

  /** Between whole pixels. */
  line([from, to]: Segment, style: LineStyle): void {
    this.trace([rounded(from), rounded(to)]).stroke(style);
  }

  /** Fills the room between two lines that run the same way. */
  band([a, b]: Segment, [c, d]: Segment, fill: Fill): void {
    this.polygon([a, b, d, c].map(rounded)).fill(fill);
  }

  /** Begins a path through the points. */
  trace(points: readonly Point[]): this {
    this.canvas.beginPath();
    for (const { x, y } of points) this.canvas.lineTo(x, y);
    return this;
  }

  polygon(corners: readonly Point[]): this {
    this.trace(corners).canvas.closePath();
    return this;
  }

  stroke({ color, width, dash }: LineStyle, alpha = 1): this {
    const { canvas } = this;
    canvas.beginShapes(alpha, width);
    if (dash.length) canvas.setLineDash(dash);
    canvas.setStrokeColor(color);
    canvas.stroke();
    return this;
  }

  fill(fill: Fill | null): this {
    if (!fill?.alpha) return this;
    this.canvas.setAlpha(fill.alpha);
    this.canvas.setFillColor(fill.color);
    this.canvas.fill();
    return this;
  }

  /** A white dot; its filling covers the inner half of the ring. */
  ring(centre: Point, radius: number, style: LineStyle): void {
    const { x, y } = rounded(centre);
    this.canvas.beginPath();
    this.canvas.circlePath(x, y, radius);
    this.stroke(style).fill({ color: '#ffffff', alpha: 1 });
  }

  /** For the texts that follow, and for measuring them. */
  font(font: Font = {}): this {
    this.canvas.applyPaint(Object.assign(this.paint, PLAIN, { fontSize: DrawUtils.FONT_SIZE }, font));
    return this;
  }

  measure(text: string): number {
    return this.canvas.measureText(text);
  }

  write(text: string, x: number, y: number, color: string): void {
    this.canvas.setAlpha(1);
    this.canvas.setFillColor(color);
    this.canvas.fillText(text, x, y);
  }

  /** Turned clockwise about the point, and `ahead` pixels further in the direction in which it is read. */
  writeTurned(text: string, { x, y }: Point, angle: number, color: string, ahead = 0): void {
    if (!angle) return this.write(text, x + ahead, y, color);
    this.canvas.save();
    this.canvas.rotateAbout(angle, x, y);
    this.write(text, x + ahead, y, color);
    this.canvas.restore();
  }
}
