/*
 * Writes two centered lines of text that meet at the middle of the plot, each in a font sized by
 * the plot's height and shrunk if the text is too wide. The sizes are kept between draws, because
 * finding them takes a measurement for each line.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { Rect } from '../../ground/draw/geometry';
import { Paint, PaintStyle } from '../../ground/draw/paint';

/** The instrument above the middle, its description below, both no wider than most of the plot. */
export class Watermark {
  private readonly lines: { text: string; share: number; baseline: CanvasTextBaseline; fontSize: number }[];
  private fittedTo = 0;
  private readonly paint = Object.assign(new Paint(), { style: PaintStyle.FILL, textAlign: 'center' });

  constructor(instrument: string, description: string) {
    this.lines = [
      { text: instrument, share: 0.15, baseline: 'bottom', fontSize: 0 },
      { text: description, share: 0.08, baseline: 'top', fontSize: 0 },
    ];
  }

  draw(canvas: DrawingCanvas, { left, top, width, height }: Rect, color: string): void {
    const { paint } = this;
    paint.fillColor = color;
    for (const line of this.lines) {
      paint.textBaseline = line.baseline;
      if (this.fittedTo !== width * height)
        line.fontSize = this.fit(canvas, line.text, height * line.share, width);
      paint.fontSize = line.fontSize;
      canvas.applyPaint(paint);
      canvas.fillText(line.text, left + width / 2, top + height / 2);
    }
    // Set after the loop: inside it, the second line would count as fitted and keep its size of 0.
    this.fittedTo = width * height;
  }

  private fit(canvas: DrawingCanvas, text: string, fontSize: number, width: number): number {
    this.paint.fontSize = fontSize;
    canvas.applyPaint(this.paint);
    // In a plot 600 wide, a text that measures 800 at size 60 shrinks to 60 * 480 / 800 = 36. A
    // narrow one keeps its size.
    return fontSize * Math.min(1, (0.8 * width) / canvas.measureText(text));
  }
}
