/*
 * Wraps the 2D context of a canvas so that the drawing code can work with paints and paths. The
 * draw methods that take a paint apply it first, then build or place their shape and finish it in
 * the paint's style. The lower-level calls use whatever colours, font, alpha and path the context
 * has at that moment, so their order matters. Without a context drawing does nothing, measuring
 * gives 0 and hit tests give false. Saves are counted, which lets isolate undo those that a failed
 * drawing left open.
 */
import { traceDashes } from './dash';
import type { Rect } from './geometry';
import { PaintStyle, type Paint } from './paint';
import type { Path } from './path';

const FULL_CIRCLE = 2 * Math.PI;
/** How far the handles of a Bézier curve reach that stands for a quarter of an ellipse. */
const QUARTER_ELLIPSE = 0.55228475;

export function createCanvas(width: number, height: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  return canvas;
}

/**
 * Draws with paints onto a canvas; coordinates are device pixels. A page that gives no drawing context gets no
 * picture, and no failure either. The set of operations is whole, so a new layer may be the first to need one.
 */
export class DrawingCanvas {
  private readonly context: CanvasRenderingContext2D | null;
  private openSaves = 0;

  constructor(
    private readonly canvas: HTMLCanvasElement,
    options?: CanvasRenderingContext2DSettings,
  ) {
    this.context = canvas.getContext('2d', options);
  }

  getContext(): CanvasRenderingContext2D | null {
    return this.context;
  }

  get width(): number {
    return this.canvas.width;
  }

  get height(): number {
    return this.canvas.height;
  }

  /**
   * Assigning a width wipes the picture and resets the context's state, even when the value is the
   * same. The height does likewise.
   */
  setWidth(width: number): void {
    this.canvas.width = width;
  }

  setHeight(height: number): void {
    this.canvas.height = height;
  }

  save(): void {
    this.openSaves++;
    this.context?.save();
  }

  restore(): void {
    // A restore without a save does nothing to the context, so the count must not fall below 0
    // either.
    this.openSaves = Math.max(this.openSaves - 1, 0);
    this.context?.restore();
  }

  /** Leaves the canvas as it was, also when drawing fails half-way. */
  isolate(draw: () => void): void {
    const { openSaves } = this;
    // Covers the transform, the clip and the styles. Pixels already drawn and the current path are
    // not brought back.
    this.save();
    try {
      draw();
    } finally {
      // Undoes its own save and those that draw left open: begun at 2, with 5 open when it fails,
      // it restores three times.
      while (this.openSaves > openSaves) this.restore();
    }
  }

  translate(dx: number, dy: number): void {
    this.context?.translate(dx, dy);
  }

  /**
   * The last translate acts on the coordinates first: it moves (x, y) to the origin, so that point
   * stays in place while the rest turns. The rotation lasts until a restore.
   */
  rotateAbout(angle: number, x: number, y: number): void {
    this.context?.translate(x, y);
    this.context?.rotate(angle);
    this.context?.translate(-x, -y);
  }

  beginPath(): void {
    this.context?.beginPath();
  }

  closePath(): void {
    this.context?.closePath();
  }

  moveTo(x: number, y: number): void {
    this.context?.moveTo(x, y);
  }

  lineTo(x: number, y: number): void {
    this.context?.lineTo(x, y);
  }

  quadTo(x1: number, y1: number, x2: number, y2: number): void {
    this.context?.quadraticCurveTo(x1, y1, x2, y2);
  }

  bezierTo(x1: number, y1: number, x2: number, y2: number, x3: number, y3: number): void {
    this.context?.bezierCurveTo(x1, y1, x2, y2, x3, y3);
  }

  /** From (x1, y1), where the path stands, to (x2, y2); it sets out horizontally. */
  quarterEllipseTo(x1: number, y1: number, x2: number, y2: number): void {
    // The first handle leaves level, the second arrives upright. From (0, 0) to (10, 20) they are
    // about (5.52, 0) and (10, 8.95).
    const k = QUARTER_ELLIPSE;
    this.bezierTo(x1 + (x2 - x1) * k, y1, x2, y2 - (y2 - y1) * k, x2, y2);
  }

  rectPath(left: number, top: number, width: number, height: number): void {
    this.context?.rect(left, top, width, height);
  }

  /** Clockwise. */
  circlePath(x: number, y: number, radius: number, start = 0, end = FULL_CIRCLE): void {
    this.context?.arc(x, y, radius, start, end);
  }

  /**
   * Begins a path of its own, unlike rectPath and circlePath, which add to the current one.
   */
  ellipse(left: number, top: number, width: number, height: number): void {
    const [rx, ry] = [width / 2, height / 2];
    this.context?.beginPath();
    // A negative radius would throw. The centre keeps the sign: left 10 and width -4 give centre 8
    // and radius 2.
    this.context?.ellipse(left + rx, top + ry, Math.abs(rx), Math.abs(ry), 0, 0, FULL_CIRCLE);
    this.context?.closePath();
  }

  appendPath(path: Path): void {
    path.replay(this);
  }

  isPointInPath(x: number, y: number): boolean {
    return this.context?.isPointInPath(x, y) ?? false;
  }

  fill(): void {
    this.context?.fill();
  }

  stroke(): void {
    this.context?.stroke();
  }

  fillAndStroke(): void {
    this.fill();
    this.stroke();
  }

  /**
   * A style that is neither FILL nor STROKE does both, with the stroke on top of the fill.
   */
  finishPath({ style }: Paint): void {
    if (style !== PaintStyle.STROKE) this.fill();
    if (style !== PaintStyle.FILL) this.stroke();
  }

  applyPaint(paint: Paint): void {
    const { context } = this;
    if (!context) return;
    // A gradient wins over the colour. A stroke paint leaves the earlier fill colour in place, and
    // a fill paint the earlier stroke colour.
    if (paint.style !== PaintStyle.STROKE) context.fillStyle = paint.gradient ?? paint.fillColor;
    if (paint.style !== PaintStyle.FILL) context.strokeStyle = paint.gradient ?? paint.strokeColor;
    context.lineWidth = paint.lineWidth;
    context.globalAlpha = paint.alpha;
    context.font = paint.font;
    context.textAlign = paint.textAlign;
    context.textBaseline = paint.textBaseline;
    this.setLineDash(paint.dash);
  }

  /** For crisp shapes, which set no more than their colours; much quicker than a paint. */
  beginShapes(alpha = 1, lineWidth = 1): void {
    if (!this.context) return;
    this.context.globalAlpha = alpha;
    this.context.lineWidth = lineWidth;
    // A dash set by an earlier paint would otherwise carry over to the outlines of the shapes.
    this.setLineDash([]);
  }

  setAlpha(alpha: number): void {
    if (this.context) this.context.globalAlpha = alpha;
  }

  setFillColor(color: string): void {
    if (this.context) this.context.fillStyle = color;
  }

  setStrokeColor(color: string): void {
    if (this.context) this.context.strokeStyle = color;
  }

  setLineDash(dash: number[]): void {
    // The second check is for contexts without dashes, where the call is skipped and drawLine
    // traces the dashes itself.
    this.context?.setLineDash?.(dash);
  }

  drawLine(x1: number, y1: number, x2: number, y2: number, paint: Paint): void {
    this.applyPaint(paint);
    this.beginPath();
    // At least two lengths are needed, since traceDashes takes a line and a gap. This canvas can
    // serve as its path because it has moveTo and lineTo.
    if (paint.dash.length > 1 && this.context && !('setLineDash' in this.context)) {
      traceDashes(this, x1, y1, x2, y2, paint.dash);
    } else {
      this.moveTo(x1, y1);
      this.lineTo(x2, y2);
    }
    this.finishPath(paint);
  }

  /**
   * Takes the right and bottom edges, where rectPath and fillRect take a width and a height.
   */
  drawRect(left: number, top: number, right: number, bottom: number, paint: Paint): void {
    this.applyPaint(paint);
    this.beginPath();
    this.rectPath(left, top, right - left, bottom - top);
    this.finishPath(paint);
  }

  /**
   * Applies no paint, so the alpha set last still counts. The radius should be at most half the
   * shorter side, or the straight edges run back over themselves.
   */
  drawRoundedRect(
    left: number,
    top: number,
    width: number,
    height: number,
    radius: number,
    color: string,
  ): void {
    const [right, bottom] = [left + width, top + height];
    this.beginPath();
    this.moveTo(left + radius, top);
    this.lineTo(right - radius, top);
    this.quadTo(right, top, right, top + radius);
    this.lineTo(right, bottom - radius);
    this.quadTo(right, bottom, right - radius, bottom);
    this.lineTo(left + radius, bottom);
    this.quadTo(left, bottom, left, bottom - radius);
    this.lineTo(left, top + radius);
    this.quadTo(left, top, left + radius, top);
    this.closePath();
    this.setFillColor(color);
    this.setStrokeColor(color);
    this.fill();
  }

  drawEllipse(left: number, top: number, width: number, height: number, paint: Paint): void {
    this.applyPaint(paint);
    this.ellipse(left, top, width, height);
    this.finishPath(paint);
  }

  /** Clockwise. */
  drawArc(x: number, y: number, radius: number, start: number, end: number, paint: Paint): void {
    this.applyPaint(paint);
    this.beginPath();
    // The path stays open: a stroke draws the arc alone, while a fill closes it with a straight
    // line between its ends.
    this.context?.arc(x, y, radius, start, end);
    this.finishPath(paint);
  }

  /** The circle that touches the middle of the top edge and passes through both bottom corners. */
  drawCircleThroughRect(rect: Rect, paint: Paint): void {
    // For width 8 and height 2 the radius is 1 + 64 / 16 = 5. The bottom corners then lie 4 across
    // and 3 up from the centre, and 4² + 3² = 5². The height must be above 0.
    const radius = rect.height / 2 + rect.width ** 2 / (8 * rect.height);
    this.applyPaint(paint);
    this.beginPath();
    this.circlePath(rect.left + rect.width / 2, rect.top + radius, radius);
    this.closePath();
    this.finishPath(paint);
  }

  drawPath(path: Path, paint: Paint): void {
    this.applyPaint(paint);
    this.beginPath();
    this.appendPath(path);
    this.finishPath(paint);
  }

  drawText(text: string, x: number, y: number, paint: Paint, maxWidth?: number): void {
    this.applyPaint(paint);
    // Each style other than FILL draws only the outlines of the letters, with no fill beneath.
    if (paint.style === PaintStyle.FILL) this.fillText(text, x, y, maxWidth);
    else this.context?.strokeText(text, x, y, maxWidth);
  }

  /** In the font of the last paint. */
  fillText(text: string, x: number, y: number, maxWidth?: number): void {
    // A text wider than maxWidth is squeezed to fit; undefined sets no limit.
    this.context?.fillText(text, x, y, maxWidth);
  }

  /**
   * Depends on the font in force, so the paint has to be applied before measuring.
   */
  measureText(text: string): number {
    return this.context?.measureText(text).width ?? 0;
  }

  drawImage(
    image: CanvasImageSource,
    x: number,
    y: number,
    paint: Paint,
    size?: { width: number; height: number },
  ): void {
    // For a picture, what matters in the paint is its alpha; its colours remain set afterwards.
    this.applyPaint(paint);
    if (size) this.context?.drawImage(image, x, y, size.width, size.height);
    else this.context?.drawImage(image, x, y);
  }

  /** Skips a picture that is still on its way. */
  drawImageIfLoaded(image: HTMLImageElement, x: number): void {
    // The top is at 0. No paint is applied, so the current alpha counts.
    if (image.width > 0 && image.height > 0) this.context?.drawImage(image, x, 0);
  }

  fillCanvas(color: string): void {
    // The rectangle goes through the current transform and clip, so it covers the whole canvas
    // only when neither is in force. The same holds for clear.
    this.fillRectWithColor(color, 0, 0, this.canvas.width, this.canvas.height);
  }

  fillRectWithColor(color: string, left: number, top: number, width: number, height: number): void {
    this.setFillColor(color);
    this.fillRect(left, top, width, height);
  }

  fillRect(left: number, top: number, width: number, height: number): void {
    this.context?.fillRect(left, top, width, height);
  }

  strokeRect(left: number, top: number, width: number, height: number): void {
    this.context?.strokeRect(left, top, width, height);
  }

  clear(): void {
    this.clearRect(0, 0, this.canvas.width, this.canvas.height);
  }

  clearRect(left: number, top: number, width: number, height: number): void {
    this.context?.clearRect(left, top, width, height);
  }

  /** To the path that is being built. */
  clip(rule: CanvasFillRule = 'nonzero'): void {
    this.context?.clip(rule);
  }

  /**
   * Replaces the current path. A further clip can only narrow the area, so callers that need the
   * full canvas again should wrap this in isolate or in save and restore.
   */
  clipPath(path: Path): void {
    this.beginPath();
    this.appendPath(path);
    this.clip();
  }

  clipRect(left: number, top: number, width: number, height: number): void {
    this.beginPath();
    this.rectPath(left, top, width, height);
    this.clip();
  }

  clipCircle(rect: Rect): void {
    // The height sets the diameter, and rounding down keeps the offsets whole: 21 by 11 gives
    // radius 5 and a centre 10 across and 5 down.
    const radius = Math.floor(rect.height / 2);
    this.beginPath();
    this.circlePath(rect.left + Math.floor(rect.width / 2), rect.top + radius, radius);
    this.clip();
  }

  /**
   * Runs from y = 0 down to the height, in the coordinates in force when it is used, and paints
   * nothing until it has colour stops. For a null gradient applyPaint falls back to the paint's
   * colour.
   */
  createVerticalGradient(height: number): CanvasGradient | null {
    return this.context?.createLinearGradient(0, 0, 0, height) ?? null;
  }
}
